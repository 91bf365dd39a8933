// What the player can spend.
#pragma once

#include "Sources/game/Values/CurrencySources.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

/// A part of the PlayerProfile, as The::Wallet(). An operation is false, and nothing happens, for an amount
/// of 0 or less, or more than there is.
class Wallet {
 public:
  // Within an incoming or outcoming event this is still the balance from before the change.
  int CurrencyAmount() const { return m_CurrencyAmount; }
  bool AddCurrency(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied);
  // The result has to be checked before the goods are handed over, since false means that nothing
  // was taken.
  bool TrySpendCurrency(int amount, ECurrencyOutcomeSource source);
  int PremiumCurrencyAmount() const { return m_PremiumCurrencyAmount; }
  bool AddPremiumCurrency(int amount, EPremiumCurrencyIncomeSource source);
  bool TrySpendPremiumCurrency(int amount, EPremiumCurrencyOutcomeSource source);
  int AdsSkipTicketAmount() const { return adsSkipTicketAmount; }
  bool AddAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource source);
  bool TrySpendAdsSkipTicket(int amount, EAdsSkipTicketOutcomeSource source);
  int MonthlyEventCurrency() const { return monthlyEventCurrency; }
  // The multiplier is reported and not applied: an amount of 10 with a multiplier of 3 adds 10.
  bool AddMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource source, int multiplier);
  bool TrySpendMonthlyEventCurrency(int amount, EMonthlyEventCurrencyOutcomeSource source);
  bool DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource source);
  int DailyChallengeStarAmount() const { return dailyChallengeStarAmount; }
  bool AddDailyChallengeStars(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied);
  // Has no result, because it goes through at a balance of 0 as well.
  void ResetDailyChallengeStars(ECurrencyIncomeSource source);
  int DailyChallengeCoinsAmount() const { return dailyChallengeCoinsAmount; }
  bool AddDailyChallengeCoins(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied);
  void ResetDailyChallengeCoins(ECurrencyIncomeSource source);

  // To a certain balance, for developers.
  bool TrySetCurrency(int amount, ECurrencyIncomeSource income, ECurrencyOutcomeSource outcome);
  // False also when the balance is already the wanted one.
  bool TrySetPremiumCurrency(int amount, EPremiumCurrencyIncomeSource income,
                             EPremiumCurrencyOutcomeSource outcome);
  bool TrySetAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource income,
                           EAdsSkipTicketOutcomeSource outcome);
  bool TrySetMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource income,
                                  EMonthlyEventCurrencyOutcomeSource outcome);

 protected:
  // Protected and not virtual, so the whole object can't be deleted through a pointer to this part
  // of it.
  ~Wallet() = default;
  // Called for each change that goes through, once the field has its new value and before the
  // event that announces it.
  virtual void Save() = 0;

  // The derived class can reach these fields, but a direct write skips both Save and the events.
  int adsSkipTicketAmount = 0;
  int m_CurrencyAmount = 0;
  int m_PremiumCurrencyAmount = 0;
  int dailyChallengeStarAmount = 0;
  int dailyChallengeCoinsAmount = 0;
  int monthlyEventCurrency = 0;

 private:
  // Both templates are defined in Wallet.cpp and can be used only there. The balance is passed by
  // reference because the result is written back into the field.
  template <class Incoming, class Changed>
  bool Add(int& balance, int amount, Incoming incoming, const Changed& changed);
  template <class Outcoming, class Changed>
  bool Spend(int& balance, int amount, Outcoming outcoming, const Changed& changed);
};

namespace The {
// The word class is needed where this function's own name would hide the type.
engine::Ref<class Wallet> Wallet();
}

}  // namespace Ortavia::Velodash
