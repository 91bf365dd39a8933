// A booster that takes part in whatever its car picks up.
#pragma once

#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Handle.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

enum class EBoosterType : int;
class CarActor;
class CarTriggerForCollectables;

/// Unlike nitro and shield it doesn't end with the level by itself. For the player's car each Remove raises
/// PlayerBoosterEffectEnded, also when it wasn't active.
class CollectorBooster : public engine::Object, public IBoosterImplementation, public IObjectCollector {
 public:
  void ActivateBooster(int) override;
  void ExtendByCharges(int) override {}
  void ExtendByTime(float) override {}
  void Remove() override;
  bool IsBoosterActivated() const final { return isActivated_; }
  float Radius() const final { return radius_; }

 protected:
  /// `effect` may be unset.
  CollectorBooster(engine::Ref<CarActor> car, engine::AssetRef<engine::SceneObject> effect, EBoosterType type,
                   float radiusMultiplier);
  const engine::Ref<CarActor> _carActor;

 private:
  const engine::Ref<CarTriggerForCollectables> _carTriggerForCollectables;
  const engine::AssetRef<engine::SceneObject> _vfxPrefab;
  const EBoosterType type_;
  const float radius_;
  engine::Handle<engine::SceneObject> vfx_;
  bool isActivated_ = false;
};

}  // namespace Ortavia::Velodash
