// With which a car picks things up.
#pragma once

#include <optional>
#include <vector>

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/scene/Component.h"

namespace engine {
class SphereCollider;
}

namespace Ortavia::Velodash {

class CarActor;

/// A sphere round the car. Boosters join in as collectors: they widen it, and may do the collecting
/// themselves. While the car is on its way back to the road it collects nothing.
class CarTriggerForCollectables final : public engine::Component, public IObjectCollector {
 public:
  /// Without a radius it is as large as the car.
  void SetCar(const engine::Ref<CarActor>& carActor, std::optional<float> collectableTriggerRadius);
  float RadiusOriginal() const { return radiusOriginal_; }

  void AddObjectCollector(const engine::Ref<IObjectCollector>& collector);
  void RemoveObjectCollector(const engine::Ref<IObjectCollector>& collector);

  float Radius() const override;
  float Delay() const override;
  using IObjectCollector::TryCollect;
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>& onCollected,
                  float delay) override;

 protected:
  void OnDestroy() override;

 private:
  void UpdateCollider();

  engine::Ref<engine::SphereCollider> _collider;
  std::vector<engine::Ref<IObjectCollector>> _objectCollectors;
  engine::Ref<CarActor> _carActor;
  float radiusOriginal_ = 0;
  REFLECTED(CarTriggerForCollectables);
};

}  // namespace Ortavia::Velodash
