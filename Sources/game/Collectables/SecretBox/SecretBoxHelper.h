// Makes rewards of secret boxes, gives them, and puts them into words for developers.
#pragma once

#include <string>

#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

enum class ECurrencyIncomeSource : int;

struct SecretBoxHelper {
  static RewardItem CreateCurrencyReward(int amount);
  static RewardItem CreateBoosterReward(EBoosterType boosterType, int amount);
  static RewardItem CreateCarDetailReward(int carDetailId, int amount);
  static RewardItem CreateRandomCarDetailReward(ERarity rarity, int amount);
  static RewardBundle CreateBundle(std::string bundleName, std::vector<RewardItem> rewards, float weight);
  /// Only of what there is more than none.
  static RewardBundle CreateTypicalBundle(std::string bundleName, int currencyAmount, int nitroAmount,
                                          int shieldAmount, float weight);
  static RewardBundle CreateCarPartsBundle(std::string bundleName, ERarity rarity, int amount, float weight);

  static std::string GetRewardDescription(const RewardItem& reward);
  static std::string GetBundleDescription(const RewardBundle& bundle);

  static void ApplyReward(const RewardItem& reward, ECurrencyIncomeSource currencyIncomeSource);
  static void ApplyBundle(const RewardBundle& bundle, ECurrencyIncomeSource currencyIncomeSource);
};

}  // namespace Ortavia::Velodash
