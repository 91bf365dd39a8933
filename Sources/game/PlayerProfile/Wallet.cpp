/*
 * Changes the player's balances, saves them and tells listeners. Adding and spending go through
 * two shared templates, which check the amount, announce it with the balance from before, change
 * the field, save, and then announce the new balance. The public methods pick the field and the
 * events. The setters turn a wanted balance into a difference and call those methods, so they
 * raise the same events. Only the two resets write a balance themselves. Sources and multipliers
 * are passed on to listeners and don't affect the sum.
 */
#include "Sources/game/PlayerProfile/Wallet.h"

#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Values/Saturating.h"

namespace Ortavia::Velodash {

// The order matters: incoming runs while the field still holds the old balance, and changed runs
// after Save with the new one. A sum beyond the range of int stops at its top: 2147483600 plus 100
// gives 2147483647.
template <class Incoming, class Changed>
bool Wallet::Add(int& balance, int amount, Incoming incoming, const Changed& changed) {
  if (amount <= 0) return false;
  incoming(balance);
  balance = SaturatingSum(balance, amount);
  Save();
  changed.Invoke(balance);
  return true;
}
// Refuses before any listener hears of it. With a balance of 50, a price of 50 leaves 0, while 51
// returns false and nothing is saved. The amount is a copy, so it may come from the very field
// that balance refers to.
template <class Outcoming, class Changed>
bool Wallet::Spend(int& balance, int amount, Outcoming outcoming, const Changed& changed) {
  if (amount <= 0 || amount > balance) return false;
  outcoming(balance);
  balance -= amount;
  Save();
  changed.Invoke(balance);
  return true;
}

bool Wallet::AddCurrency(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  // The lambda captures this local by reference, which works because Add calls it before returning
  // and doesn't keep it.
  return Add(
      m_CurrencyAmount, amount,
      [&](int before) {
        events->PlayerCurrencyIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->PlayerCurrencyAmountChanged);
}
bool Wallet::TrySpendCurrency(int amount, ECurrencyOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      m_CurrencyAmount, amount,
      [&](int before) { events->PlayerCurrencyOutcoming.Invoke(before, amount, source); },
      events->PlayerCurrencyAmountChanged);
}
bool Wallet::AddPremiumCurrency(int amount, EPremiumCurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      m_PremiumCurrencyAmount, amount,
      [&](int before) { events->PremiumCurrencyIncoming.Invoke(before, amount, source); },
      events->PlayerPremiumCurrencyAmountChanged);
}
bool Wallet::TrySpendPremiumCurrency(int amount, EPremiumCurrencyOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      m_PremiumCurrencyAmount, amount,
      [&](int before) { events->PremiumCurrencyOutcoming.Invoke(before, amount, source); },
      events->PlayerPremiumCurrencyAmountChanged);
}
bool Wallet::AddAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      adsSkipTicketAmount, amount,
      [&](int before) { events->PlayerAdsSkipTicketIncoming.Invoke(before, amount, source); },
      events->PlayerAdsSkipTicketAmountChanged);
}
bool Wallet::TrySpendAdsSkipTicket(int amount, EAdsSkipTicketOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      adsSkipTicketAmount, amount,
      [&](int before) { events->PlayerAdsSkipTicketOutcoming.Invoke(before, amount, source); },
      events->PlayerAdsSkipTicketAmountChanged);
}
// These events belong to LiveEvents and not to CurrencyEvents, so whoever follows all balances has
// to subscribe to both.
bool Wallet::AddMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource source, int multiplier) {
  engine::Ref<LiveEvents> events = The::LiveEvents();
  return Add(
      monthlyEventCurrency, amount,
      [&](int before) { events->MonthlyEventCurrencyIncoming.Invoke(before, amount, source, multiplier); },
      events->MonthlyEventCurrencyAmountChanged);
}
bool Wallet::TrySpendMonthlyEventCurrency(int amount, EMonthlyEventCurrencyOutcomeSource source) {
  engine::Ref<LiveEvents> events = The::LiveEvents();
  return Spend(
      monthlyEventCurrency, amount,
      [&](int before) { events->MonthlyEventCurrencyOutcoming.Invoke(before, amount, source); },
      events->MonthlyEventCurrencyAmountChanged);
}
bool Wallet::DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource source) {
  // Spends exactly what is there: 30 of 30 passes the check and leaves 0. With an empty balance
  // the amount is 0, so the result is false and no event is raised.
  return TrySpendMonthlyEventCurrency(monthlyEventCurrency, source);
}
bool Wallet::AddDailyChallengeStars(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      dailyChallengeStarAmount, amount,
      [&](int before) {
        events->DailyChallengeStarsIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->DailyChallengeStarsAmountChanged);
}
bool Wallet::AddDailyChallengeCoins(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      dailyChallengeCoinsAmount, amount,
      [&](int before) {
        events->DailyChallengeCoinsIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->DailyChallengeCoinsAmountChanged);
}
// Can't go through Add, which refuses an amount of 0. It therefore repeats the same order by hand:
// event, field, Save, event. A balance that is already 0 is saved and announced too.
void Wallet::ResetDailyChallengeStars(ECurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  // Has to come before the assignment, since it reports the balance that is about to be lost. The
  // amount is 0, and -1 stands in the place of the multiplier.
  events->DailyChallengeStarsIncoming.Invoke(dailyChallengeStarAmount, 0, source, -1);
  dailyChallengeStarAmount = 0;
  Save();
  events->DailyChallengeStarsAmountChanged.Invoke(0);
}
// The same steps as for the stars, but on a field and events of its own, so resetting one leaves
// the other alone.
void Wallet::ResetDailyChallengeCoins(ECurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  events->DailyChallengeCoinsIncoming.Invoke(dailyChallengeCoinsAmount, 0, source, -1);
  dailyChallengeCoinsAmount = 0;
  Save();
  events->DailyChallengeCoinsAmountChanged.Invoke(0);
}
/// What is missing to the wanted balance is added, what is too much is spent.
static bool SetBalance(int balance, int wanted, auto add, auto spend) {
  if (wanted < 0) return false;
  // Going from 120 to 100 spends 20, and from 100 to 120 adds 20. A balance that is already right
  // becomes an add of 0, so the result is false and no event is raised.
  return wanted < balance ? spend(balance - wanted) : add(SaturatingSum(wanted, -int64_t(balance)));
}
// Takes a source for each direction, because only the comparison in SetBalance decides which of
// the two is used.
bool Wallet::TrySetCurrency(int amount, ECurrencyIncomeSource income, ECurrencyOutcomeSource outcome) {
  return SetBalance(
      m_CurrencyAmount, amount, [&](int more) { return AddCurrency(more, income, -1); },
      [&](int less) { return TrySpendCurrency(less, outcome); });
}
bool Wallet::TrySetPremiumCurrency(int amount, EPremiumCurrencyIncomeSource income,
                                   EPremiumCurrencyOutcomeSource outcome) {
  return SetBalance(
      m_PremiumCurrencyAmount, amount, [&](int more) { return AddPremiumCurrency(more, income); },
      [&](int less) { return TrySpendPremiumCurrency(less, outcome); });
}
bool Wallet::TrySetAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource income,
                                 EAdsSkipTicketOutcomeSource outcome) {
  return SetBalance(
      adsSkipTicketAmount, amount, [&](int more) { return AddAdsSkipTicket(more, income); },
      [&](int less) { return TrySpendAdsSkipTicket(less, outcome); });
}
bool Wallet::TrySetMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource income,
                                        EMonthlyEventCurrencyOutcomeSource outcome) {
  return SetBalance(
      monthlyEventCurrency, amount, [&](int more) { return AddMonthlyEventCurrency(more, income, -1); },
      [&](int less) { return TrySpendMonthlyEventCurrency(less, outcome); });
}

}  // namespace Ortavia::Velodash
