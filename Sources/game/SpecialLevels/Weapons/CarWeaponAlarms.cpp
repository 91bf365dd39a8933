#include "Sources/game/SpecialLevels/Weapons/CarWeaponAlarms.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTurretAlarm) {
  BASE(Component);
  FIELD(carWeaponTargetQueueHandlers);
  FIELD(alarmTurretVFX);
}
REFLECT(CarWeaponAlarmAllWeaponsOutOfAmmo) {
  BASE(Component);
  FIELD(carWeaponShootings);
  FIELD(alarmTurretVFX);
}

void CarTurretAlarm::ShowAlarm() { alarmTurretVFX->Play(); }
void CarTurretAlarm::HideAlarm() { alarmTurretVFX->Stop(true, true); }
void CarTurretAlarm::OnCreate() {
  for (const auto& selector : carWeaponTargetQueueHandlers) {
    selector->TargetIsSet.Subscribe<&CarTurretAlarm::OnTargetIsSet>(this);
  }
}
void CarTurretAlarm::OnDestroy() {
  for (const auto& selector : carWeaponTargetQueueHandlers) {
    if (selector) selector->TargetIsSet.Unsubscribe<&CarTurretAlarm::OnTargetIsSet>(this);
  }
}

void CarWeaponAlarmAllWeaponsOutOfAmmo::ShowAlarm() { alarmTurretVFX->Play(); }
void CarWeaponAlarmAllWeaponsOutOfAmmo::HideAlarm() { alarmTurretVFX->Stop(true, true); }
void CarWeaponAlarmAllWeaponsOutOfAmmo::OnCreate() {
  for (const auto& weapon : carWeaponShootings) {
    weapon->RanOutOfAmmo.Subscribe<&CarWeaponAlarmAllWeaponsOutOfAmmo::OnRanOutOfAmmo>(this);
  }
}
void CarWeaponAlarmAllWeaponsOutOfAmmo::OnDestroy() {
  for (const auto& weapon : carWeaponShootings) {
    if (weapon) weapon->RanOutOfAmmo.Unsubscribe<&CarWeaponAlarmAllWeaponsOutOfAmmo::OnRanOutOfAmmo>(this);
  }
}
void CarWeaponAlarmAllWeaponsOutOfAmmo::OnRanOutOfAmmo() {
  const bool isAnyLoaded = std::ranges::any_of(
      carWeaponShootings, [](const auto& weapon) { return weapon->CurrentAmmunitionAmount() >= 1; });
  if (!isAnyLoaded) ShowAlarm();
}

}  // namespace Ortavia::Velodash
