// Pulls what can be picked up to its car, from further away.
#pragma once

#include "Sources/game/Boosters/CollectorBooster.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

/// Also a silent part of other boosters, as which it reports the type None.
class MagnetBoosterImplementation : public CollectorBooster {
 public:
  MagnetBoosterImplementation(engine::Ref<CarActor> car, engine::AssetRef<engine::SceneObject> effect,
                              EBoosterType generalBoosterType, float radiusMultiplier);
  float Delay() const override { return delay_; }
  bool TryCollect(const engine::Ref<ICollectablePhysical>& collectable, const engine::Action<>& onCollected,
                  float delay) override;

 private:
  const float delay_;
};

/// A bot's. Another magnet gives it its full time again.
class MagnetBoosterImplementationWithDuration final : public MagnetBoosterImplementation {
 public:
  MagnetBoosterImplementationWithDuration(engine::Ref<CarActor> car,
                                          engine::AssetRef<engine::SceneObject> effect,
                                          EBoosterType generalBoosterType, float radiusMultiplier,
                                          float seconds);
  void ActivateBooster(int numberOfCharges) override;
  void ExtendByTime(float) override;
  void Remove() override;

 private:
  void StartTimer();
  const engine::Ref<BaseTimer> _boosterTimer;
  const float _boosterTimeDurationSeconds;
};

}  // namespace Ortavia::Velodash
