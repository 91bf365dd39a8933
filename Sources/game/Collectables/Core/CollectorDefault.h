// Pulls things to a car that is about to collect them.
#pragma once

#include "Sources/game/Collectables/Core/ICollectable.h"

namespace Ortavia::Velodash {

class CarActor;

/// One can be added to a car's trigger.
class CollectorDefault final : public engine::Object, public IObjectCollector {
 public:
  explicit CollectorDefault(engine::Ref<CarActor> carActor) : _carActor(std::move(carActor)) {}
  /// The thing flies to the car's middle, and is destroyed a while later.
  static void PullIn(ICollectablePhysical& collectable, const CarActor& car, float seconds);

  float Delay() const override { return delay_; }
  void SetDelay(float seconds) { delay_ = seconds; }
  float Radius() const override { return 0; }  // the car's own
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>&,
                  float) override {
    PullIn(*collectable, *_carActor, delay_);
    return false;
  }

 private:
  const engine::Ref<CarActor> _carActor;
  float delay_ = 0.05f;
};

}  // namespace Ortavia::Velodash
