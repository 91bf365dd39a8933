/*
 * Keeps the ammunition of a weapon within its limits and tells listeners when it changes or runs
 * out. It also fills up from collected boxes and remembers how much damage this weapon has sent to
 * each target, so that no more shots need go to one that is already covered.
 */
#include "Sources/game/SpecialLevels/Weapons/CarWeaponBase.h"

#include <algorithm>

#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/Weapons/CarWeaponAmmunition.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarWeaponBase) {
  BASE(Component);
  FIELD(maxAmmunitionAmount);
  FIELD(m_CurrentAmmunitionAmount);
  FIELD(shootSound);
}

void CarWeaponBase::OnCreate() {
  listens_.To<&CarWeaponBase::OnAmmunitionBoxCollected>(
      The::RaceEvents()->MilitaryBaseModeAmmunitionCollected, this);
}
void CarWeaponBase::OnDestroy() { listens_.Clear(); }

void CarWeaponBase::SetCurrentAmmunitionAmount(int amount) {
  m_CurrentAmmunitionAmount = std::clamp(amount, 0, maxAmmunitionAmount);
  // Raised even if clamping left the amount as it was.
  CurrentAmmunitionAmountChanged();
}
bool CarWeaponBase::AddAmmunition(int amount) {
  SetCurrentAmmunitionAmount(m_CurrentAmmunitionAmount + amount);
  return true;
}
void CarWeaponBase::SpendAmmunition(int amount) {
  SetCurrentAmmunitionAmount(m_CurrentAmmunitionAmount - amount);
  // Comes after the change event, with the amount already at 0.
  if (m_CurrentAmmunitionAmount == 0) RanOutOfAmmo();
}

bool CarWeaponBase::IsTargetCanBeStillAlive(const Ref<ICarWeaponTargetable>& target) {
  // With 100 HP in total and 30 a shot, three shots leave 10 and a fourth is allowed; after it the
  // sum is 120 and the answer is no.
  return target->TotalHP() - damageDealedToTargetMap[target] > 0;
}

void CarWeaponBase::OnAmmunitionBoxCollected(const Ref<CarWeaponAmmunitionBox>& box) {
  if (!box->IsPossibleToCollect(carWeaponType_)) return;
  // Collect marks the share as taken before there is a check for room, so what doesn't fit is
  // lost.
  if (AddAmmunition(box->Collect(carWeaponType_))) AmmunitionCollected();
}

}  // namespace Ortavia::Velodash
