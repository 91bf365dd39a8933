/*
 * Hands out the ammunition of a box by kind of weapon, each kind once. The trigger on the car
 * doesn't take anything itself: it announces the box through the race events, and the weapons that
 * listen ask the box for their own share.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAmmunition.h"

#include <algorithm>

#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponAmmunitionBox::CarWeaponAmmunition) {
  FIELD(amount);
  FIELD(m_CarWeaponType);
}
REFLECT(CarWeaponAmmunitionBox) {
  BASE(Component);
  FIELD(carWeaponAmmunitions);
}
REFLECT(CarWeaponCollectAmmunitionTrigger) {
  BASE(Component);
  FIELD(collectSound);
}

void CarWeaponAmmunitionBox::OnCreate() {
  for (const CarWeaponAmmunition& ammunition : carWeaponAmmunitions) {
    // The lookup gives the first entry of a kind, so an entry that doesn't find itself is a
    // repeat. With kinds A, B, A the third finds the first and is logged.
    if (&ammunition != GetCarWeaponAmmunitionByCarWeaponType(ammunition.m_CarWeaponType))
      LogError(
          Format("Same CarWeaponAmmunition CarWeaponType in array: {0}", NameOf(ammunition.m_CarWeaponType)));
  }
}

CarWeaponAmmunitionBox::CarWeaponAmmunition* CarWeaponAmmunitionBox::GetCarWeaponAmmunitionByCarWeaponType(
    CarWeaponType type) {
  auto found = std::ranges::find(carWeaponAmmunitions, type, &CarWeaponAmmunition::m_CarWeaponType);
  // Points into the vector, so it holds only until entries are added or removed.
  return found == carWeaponAmmunitions.end() ? nullptr : &*found;
}
bool CarWeaponAmmunitionBox::IsPossibleToCollect(CarWeaponType type) {
  const CarWeaponAmmunition* ammunition = GetCarWeaponAmmunitionByCarWeaponType(type);
  // False both for a kind that the box lacks and for one already taken.
  return ammunition && !ammunition->Collected;
}
int CarWeaponAmmunitionBox::Collect(CarWeaponType type) {
  CarWeaponAmmunition* ammunition = GetCarWeaponAmmunitionByCarWeaponType(type);
  // A second call for the same kind gives 0, as does a kind without an entry.
  return ammunition ? ammunition->Collect() : 0;
}

void CarWeaponCollectAmmunitionTrigger::OnTriggerEnter(Collider& other) {
  auto box = other.Get<CarWeaponAmmunitionBox>();
  // Whatever else the car touches is passed over.
  if (!box) return;
  The::RaceEvents()->MilitaryBaseModeAmmunitionCollected.Invoke(box);
  collectSound.Play(&sceneObject());
}

}  // namespace Ortavia::Velodash
