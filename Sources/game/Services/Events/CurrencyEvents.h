// What happens to the player's balances.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class EAdsSkipTicketIncomeSource : int;
enum class EAdsSkipTicketOutcomeSource : int;
enum class ECurrencyIncomeSource : int;
enum class ECurrencyOutcomeSource : int;
enum class ECurrencyType : int;
enum class EPremiumCurrencyIncomeSource : int;
enum class EPremiumCurrencyOutcomeSource : int;

/// Incoming and Outcoming come before a balance changes, AmountChanged after.
struct CurrencyEvents {
  GameEvent<ECurrencyOutcomeSource, ECurrencyType, int>
      PurchaseFailed;  // currencyOutcomeSource, currencyType, purchaseCost
  GameEvent<ECurrencyOutcomeSource, ECurrencyType, int>
      PurchaseFailedWithoutNotEnoughMoneyPopup;     // currencyOutcomeSource, currencyType, purchaseCost
  GameEvent<int> PlayerAdsSkipTicketAmountChanged;  // newAmount
  GameEvent<int> PlayerCurrencyAmountChanged;       // newAmount
  GameEvent<int> PlayerPremiumCurrencyAmountChanged;
  GameEvent<int> DailyChallengeStarsAmountChanged;  // amount
  GameEvent<int> DailyChallengeCoinsAmountChanged;  // amount
  GameEvent<int, int, EAdsSkipTicketIncomeSource>
      PlayerAdsSkipTicketIncoming;  // ticketsAmountBeforeIncome, incomeAmount, incomeSource
  GameEvent<int, int, EAdsSkipTicketOutcomeSource>
      PlayerAdsSkipTicketOutcoming;  // ticketsAmountBeforeOutcome, outcomeAmount, outcomeSource
  GameEvent<int, int, ECurrencyIncomeSource, int>
      PlayerCurrencyIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource,
                               // carBonusMultiplierApplied
  GameEvent<int, int, ECurrencyOutcomeSource>
      PlayerCurrencyOutcoming;  // currencyAmountBeforeOutcome, outcomeAmount, outcomeSource
  GameEvent<int, int, EPremiumCurrencyIncomeSource>
      PremiumCurrencyIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource
  GameEvent<int, int, EPremiumCurrencyOutcomeSource>
      PremiumCurrencyOutcoming;  // currencyAmountBeforeOutcome, outcomeAmount, outcomeSource
  GameEvent<int, int, ECurrencyIncomeSource, int>
      DailyChallengeStarsIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource,
                                    // carBonusMultiplierApplied
  GameEvent<int, int, ECurrencyIncomeSource, int>
      DailyChallengeCoinsIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource,
                                    // carBonusMultiplierApplied
};

EVENT_AREA(CurrencyEvents);

}  // namespace Ortavia::Velodash
