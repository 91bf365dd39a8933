// Makes every coin count twice.
#pragma once

#include "Sources/game/Boosters/CollectorBooster.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

// Uses a radius multiplier of 1, so the car's reach stays as it was.
class CurrencyX2BoosterImplementation : public CollectorBooster {
 public:
  explicit CurrencyX2BoosterImplementation(engine::Ref<CarActor> car,
                                           engine::AssetRef<engine::SceneObject> effect = {});
  float Delay() const override { return 0; }
  // Accepts only the Currency category and returns false for the rest. True means accepted, not
  // yet collected.
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>& onCollected,
                  float delay) override;

 private:
  // Takes its arguments by value, because it goes on after the caller's references may have ended.
  engine::Task<> CollectTwice(engine::Ref<ICollectablePhysical> collectable, engine::Action<> onCollected,
                              float delay);
};

/// A bot's.
class CurrencyX2BoosterImplementationWithDuration final : public CurrencyX2BoosterImplementation {
 public:
  CurrencyX2BoosterImplementationWithDuration(engine::Ref<CarActor> car, float seconds);
  void ActivateBooster(int numberOfCharges) override;
  void ExtendByTime(float seconds) override;
  // Also what the timer calls when it runs out.
  void Remove() override;

 private:
  void StartTimer(float seconds);
  const engine::Ref<BaseTimer> _boosterTimer;
  // The length of a fresh activation; ExtendByTime brings its own seconds.
  const float _boosterTimeDurationSeconds;
};

}  // namespace Ortavia::Velodash
