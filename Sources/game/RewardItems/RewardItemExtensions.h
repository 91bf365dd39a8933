// The one way by which the player gets a reward.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Values/CurrencySources.h"

namespace Ortavia::Velodash {

/// Who gives a reward, in the words of each balance and record that it may touch.
struct RewardItemSourcesData {
  ECurrencyIncomeSource CurrencyIncomeSource;
  EPremiumCurrencyIncomeSource PremiumCurrencyIncomeSource;
  EUnlockSource ItemUnlockSource;
  EItemUnlockCurrencySource ItemUnlockCurrencySource;
  EBoosterUnlockCurrencySource BoosterUnlockCurrencySource;
  EAdsSkipTicketIncomeSource AdsSkipTicketIncomeSource;
  EMonthlyEventCurrencyIncomeSource MonthlyEventCurrencySource;
  bool operator==(const RewardItemSourcesData&) const = default;
};

struct RewardItemExtensions {
  static const RewardItemSourcesData& GetRewardGivingSourcesData(ERewardItemSource rewardItemSource);
  /// `multiplier` is only told to who listens: the amount contains it. False for an item that the player has.
  static bool TryGiveReward(const RewardItem& rewardItem, ERewardItemSource rewardItemSource, int multiplier);
  static bool TryGiveReward(const RewardItem& rewardItem, const RewardItemSourcesData& sources,
                            int multiplier);
};

}  // namespace Ortavia::Velodash
