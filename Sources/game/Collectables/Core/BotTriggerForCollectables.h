// A smaller reach for bots that shall leave more to the player.
#pragma once

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// On or below a bot's car. Collects at once, whatever the car does.
class BotTriggerForCollectables final : public engine::Component, public IObjectCollector {
 public:
  float RadiusOriginal() const { return radiusOriginal_; }  // metres, of the car
  float Radius() const override { return 0.7f * radiusOriginal_; }
  float Delay() const override { return 0; }
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>& onCollected,
                  float delay) override;

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::SceneObject> _botCarGameObject;
  float radiusOriginal_ = 0.5f;
  REFLECTED(BotTriggerForCollectables);
};

}  // namespace Ortavia::Velodash
