/*
 * Plays a particle effect on the car when something happens to its weapons. One alarm listens to
 * the target selectors and plays for each target found; the other listens to the weapons and plays
 * only when none has a round left.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAlarms.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponAlarmBase) {
  BASE(Component);
  FIELD(alarmTurretVFX);
}
REFLECT(CarTurretAlarm) {
  BASE(CarWeaponAlarmBase);
  FIELD(carWeaponTargetQueueHandlers);
}
REFLECT(CarWeaponAlarmAllWeaponsOutOfAmmo) {
  BASE(CarWeaponAlarmBase);
  FIELD(carWeaponShootings);
}

void CarWeaponAlarmBase::ShowAlarm() { alarmTurretVFX->Play(); }
void CarWeaponAlarmBase::HideAlarm() { alarmTurretVFX->Stop(true, true); }

void CarTurretAlarm::OnCreate() {
  for (const auto& selector : carWeaponTargetQueueHandlers)
    listens_.To<&CarTurretAlarm::OnTargetIsSet>(selector->TargetIsSet, this);
}

void CarWeaponAlarmAllWeaponsOutOfAmmo::OnCreate() {
  for (const auto& weapon : carWeaponShootings)
    listens_.To<&CarWeaponAlarmAllWeaponsOutOfAmmo::OnRanOutOfAmmo>(weapon->RanOutOfAmmo, this);
}
// Runs each time one weapon runs dry. The weapon has lowered its amount before it raises the
// event, so the count read here is current.
void CarWeaponAlarmAllWeaponsOutOfAmmo::OnRanOutOfAmmo() {
  // With weapons at 0 and 5 rounds there is no alarm yet; it comes when the second reaches 0 too.
  const bool isAnyLoaded = std::ranges::any_of(
      carWeaponShootings, [](const auto& weapon) { return weapon->CurrentAmmunitionAmount() >= 1; });
  if (!isAnyLoaded) ShowAlarm();
}

}  // namespace Ortavia::Velodash
