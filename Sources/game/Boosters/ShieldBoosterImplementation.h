// Lets a car run through so many obstacles that would end its ride.
#pragma once

#include "Sources/game/Boosters/BoosterImplementationBase.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia {
class TimerWithUpdateCallBack;
}

namespace Ortavia::Velodash {

class CarTrigger;
class ObstacleTrigger;
class ShieldBoosterDefinition;
class ShieldBoosterEntity;

/// Only obstacles that can be destroyed count; others end the ride all the same.
class ShieldBoosterImplementation : public BoosterImplementationBase {
 public:
  ShieldBoosterImplementation(engine::Ref<ShieldBoosterDefinition> definition, engine::Ref<CarActor> car);
  EBoosterType BoosterType() const override;
  int BoosterChargesLeft() const { return boosterChargesLeft; }

 protected:
  void OnBoosterApplying() override;
  void OnBoosterRemoving() override;
  virtual void OnBoosterChargeIsUsed() {}

  const engine::Ref<ShieldBoosterDefinition> boosterDefinition;
  engine::Ref<ShieldBoosterEntity> shieldBoosterEntityInstance;
  int boosterChargesLeft = 0;

 private:
  void OnObstacleTriggerTriggered(const engine::Ref<ObstacleTrigger>& trigger);
  engine::Ref<CarTrigger> carTrigger;
  engine::Subscriptions listens_;
};

/// Each hit costs a charge.
class PlayerShieldBoosterImplementation final : public ShieldBoosterImplementation {
 public:
  using ShieldBoosterImplementation::ShieldBoosterImplementation;
  void ExtendByCharges(int numberOfCharges) override;

 protected:
  void OnBoosterChargeIsUsed() override;
};

/// Found on the track: one hit, and only for a while.
class CollectableShieldBoosterImplementation final : public ShieldBoosterImplementation {
 public:
  CollectableShieldBoosterImplementation(engine::Ref<ShieldBoosterDefinition> definition,
                                         engine::Ref<CarActor> car);
  EBoosterType BoosterType() const override;
  void ActivateBooster(int numberOfCharges) override;
  void ExtendByTime(float seconds) override;
  void Remove() override;

 private:
  void StartTimer(float seconds);
  void OnTimerUpdate(float progress);

  const float duration_;
  engine::Ref<TimerWithUpdateCallBack> _boosterTimer;
  engine::Ref<IBoosterImplementation> _magnetBoosterImplementation;
};

}  // namespace Ortavia::Velodash
