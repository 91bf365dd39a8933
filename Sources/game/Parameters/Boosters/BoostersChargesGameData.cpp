/*
 * Keeps the number of charges for each booster type and tells the game of changes through events.
 * Adding and spending do the real work; setting an amount and taking the free nitro go through
 * them, so that listeners hear of those too. A type without an entry counts as 0, and gets its
 * entry with the first change.
 */
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"

#include <algorithm>
#include <utility>

#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash {

REFLECT(BoostersChargesGameData::BoosterChargesAmountData) {
  FIELD(chargesAmount);
  FIELD(m_BoosterType);
}
REFLECT(BoostersChargesGameData) {
  FIELD(boostersChargesAmountData);
  FIELD(m_GotFreeNitroBooster);
}

// Makes an entry with 0 charges when there is none. A new entry may move the others in the vector,
// so don't hold the reference across another call.
BoostersChargesGameData::BoosterChargesAmountData& BoostersChargesGameData::Charges(EBoosterType type) {
  auto found = std::ranges::find(boostersChargesAmountData, type, &BoosterChargesAmountData::m_BoosterType);
  return found == boostersChargesAmountData.end() ? boostersChargesAmountData.emplace_back(0, type) : *found;
}

// Reading never makes an entry, so asking for a type leaves the saved data as it was.
int BoostersChargesGameData::GetBoosterChargesAmount(EBoosterType type) const {
  auto found = std::ranges::find(boostersChargesAmountData, type, &BoosterChargesAmountData::m_BoosterType);
  return found == boostersChargesAmountData.end() ? 0 : found->chargesAmount;
}

// With 3 charges and an amount of 2, listeners first hear of 3 and 2 as incoming, then of the new
// amount 5. An amount of 0 or less changes nothing, sends no event and gives false.
bool BoostersChargesGameData::AddBoosterCharges(EBoosterType type, int amount,
                                                EBoosterUnlockCurrencySource source) {
  if (amount <= 0) return false;
  engine::Ref<ItemEvents> events = The::ItemEvents();
  events->BoosterChargesIncoming.Invoke(type, GetBoosterChargesAmount(type), amount, source);
  // The amount is read anew after the event above, so a change made by one of its listeners isn't
  // lost.
  int now = Charges(type).chargesAmount = SaturatingSum(GetBoosterChargesAmount(type), amount);
  events->BoostersChargesAmountChanged.Invoke(type, now);
  return true;
}

// All or nothing: spending 5 of 3 charges gives false, and the 3 stay. Spending 2 of them stores 1
// first, then reports the new amount, then the spending with the amount before it.
bool BoostersChargesGameData::SpendBoosterCharges(EBoosterType type, int amount) {
  int before = GetBoosterChargesAmount(type);
  if (amount <= 0 || amount > before) return false;
  Charges(type).chargesAmount = before - amount;
  engine::Ref<ItemEvents> events = The::ItemEvents();
  events->BoostersChargesAmountChanged.Invoke(type, before - amount);
  events->BoosterChargesSpent.Invoke(type, before, amount);
  return true;
}

// Turns the goal into a difference: from 2 to 5 adds 3, from 5 to 2 spends 3. When the amount is
// already right, it asks to spend 0, which is refused, so no event goes out. The source matters
// only for adding.
void BoostersChargesGameData::SetBoosterCharges(EBoosterType type, int amount,
                                                EBoosterUnlockCurrencySource source) {
  int now = GetBoosterChargesAmount(type);
  if (now < amount) {
    AddBoosterCharges(type, amount - now, source);
  } else {
    SpendBoosterCharges(type, now - amount);
  }
}

void BoostersChargesGameData::TakeFreeNitro(int amount) {
  // The flag is set before the event and the charges, so a listener that calls this again gets
  // nothing more.
  if (std::exchange(m_GotFreeNitroBooster, true)) return;
  The::RaceEvents()->FreeNitroBoosterAdded.Invoke();
  AddBoosterCharges(EBoosterType::Nitro, amount, EBoosterUnlockCurrencySource::Free);
}

}  // namespace Ortavia::Velodash
