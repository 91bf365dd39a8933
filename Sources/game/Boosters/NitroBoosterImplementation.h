// Makes a car faster for a while, and lets it break through obstacles.
#pragma once

#include <array>

#include "Sources/game/Boosters/BoosterImplementationBase.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

class BoosterTimerInfoProvider;
class CarMovementParameterModifierBase;
class NitroBoosterDefinition;
class NitroBoosterEntity;

class NitroBoosterImplementation : public BoosterImplementationBase {
 public:
  NitroBoosterImplementation(engine::Ref<NitroBoosterDefinition> definition, engine::Ref<CarActor> car);

  /// Good for all its uses.
  const engine::Ref<Velodash::BoosterTimerInfoProvider>& BoosterTimerInfoProvider() const {
    return boosterTimerInfoProvider;
  }
  EBoosterType BoosterType() const override;
  void ActivateBooster(int numberOfCharges) final;
  void Remove() final;

 protected:
  NitroBoosterImplementation(engine::Ref<NitroBoosterDefinition> definition, engine::Ref<CarActor> car,
                             float seconds);
  void OnBoosterApplying() override;
  void OnBoosterRemoving() override;
  void StartTimer(float seconds);
  void Prolong(float seconds);

  const engine::Ref<NitroBoosterDefinition> boosterDefinition;
  const float _boosterTimeDurationSeconds;

 private:
  const engine::Ref<BaseTimer> boosterTimer;
  const engine::Ref<Velodash::BoosterTimerInfoProvider> boosterTimerInfoProvider;
  const std::array<engine::Ref<CarMovementParameterModifierBase>, 3> modifiers_;
  engine::Ref<NitroBoosterEntity> nitroBoosterEntityInstance;
  engine::Ref<IBoosterImplementation> _magnetBoosterImplementation;  // the player's picks up more meanwhile
};

/// Paid with charges. It takes over from one that was found: two at once would end each other's effects.
class PlayerNitroBoosterImplementation final : public NitroBoosterImplementation {
 public:
  using NitroBoosterImplementation::NitroBoosterImplementation;
  void ExtendByTime(float seconds) override { Prolong(seconds); }

 protected:
  void OnBoosterApplying() override;
};

/// Found on the track.
class CollectableNitroBoosterImplementation final : public NitroBoosterImplementation {
 public:
  CollectableNitroBoosterImplementation(const engine::Ref<NitroBoosterDefinition>& definition,
                                        const engine::Ref<CarActor>& car);
  EBoosterType BoosterType() const override;
  void ExtendByCharges(int numberOfCharges) override;
  void ExtendByTime(float seconds) override { Prolong(seconds); }
};

/// A consolation after a crash.
class CrashNitroBoosterImplementation final : public NitroBoosterImplementation {
 public:
  CrashNitroBoosterImplementation(engine::Ref<NitroBoosterDefinition> definition,
                                  engine::Ref<CarActor> playerCar, float seconds)
      : NitroBoosterImplementation(std::move(definition), std::move(playerCar), seconds) {}
  EBoosterType BoosterType() const override;
};

}  // namespace Ortavia::Velodash
