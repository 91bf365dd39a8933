// Effects on the car that tell how its weapons do.
#pragma once

#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetSelector.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class ParticleSystem;
}

namespace Ortavia::Velodash {

class CarWeaponAlarmBase : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> alarmTurretVFX;
  void ShowAlarm();
  void HideAlarm();
  REFLECTED(CarWeaponAlarmBase);
};

/// When a weapon has found a target.
class CarTurretAlarm final : public CarWeaponAlarmBase {
 public:
  std::vector<engine::Ref<CarWeaponTargetSelector>> carWeaponTargetQueueHandlers;

 protected:
  void OnCreate() override;

 private:
  void OnTargetIsSet(const engine::Ref<CarWeaponTargetSelector>&, const engine::Ref<ICarWeaponTargetable>&) {
    ShowAlarm();
  }
  engine::Subscriptions listens_;
  REFLECTED(CarTurretAlarm);
};

/// When the last weapon has run dry.
class CarWeaponAlarmAllWeaponsOutOfAmmo final : public CarWeaponAlarmBase {
 public:
  std::vector<engine::Ref<CarWeaponBase>> carWeaponShootings;

 protected:
  void OnCreate() override;

 private:
  void OnRanOutOfAmmo();
  engine::Subscriptions listens_;
  REFLECTED(CarWeaponAlarmAllWeaponsOutOfAmmo);
};

}  // namespace Ortavia::Velodash
