// Effects on the car that tell how its weapons do.
#pragma once

#include "Sources/game/SpecialLevels/Weapons/CarWeaponTargetSelector.h"

namespace engine {
class ParticleSystem;
}

namespace Ortavia::Velodash {

/// When a weapon has found a target.
class CarTurretAlarm final : public engine::Component {
 public:
  std::vector<engine::Ref<CarWeaponTargetSelector>> carWeaponTargetQueueHandlers;
  engine::Ref<engine::ParticleSystem> alarmTurretVFX;

  void ShowAlarm();
  void HideAlarm();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnTargetIsSet(const engine::Ref<CarWeaponTargetSelector>&, const engine::Ref<ICarWeaponTargetable>&) {
    ShowAlarm();
  }
  REFLECTED(CarTurretAlarm);
};

/// When the last weapon has run dry.
class CarWeaponAlarmAllWeaponsOutOfAmmo final : public engine::Component {
 public:
  std::vector<engine::Ref<CarWeaponBase>> carWeaponShootings;
  engine::Ref<engine::ParticleSystem> alarmTurretVFX;

  void ShowAlarm();
  void HideAlarm();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnRanOutOfAmmo();
  REFLECTED(CarWeaponAlarmAllWeaponsOutOfAmmo);
};

}  // namespace Ortavia::Velodash
