// Where in the game an ad can be watched for a reward.
#pragma once

#include <optional>
#include <string>

namespace Ortavia::Velodash {

enum class EAdPlacementType : int {
  Shop = 0,
  CurrencyIncrease = 1,
  ClaimReward = 2,
  Chests = 3,
  CarUpgradeScreen = 4,
  CarsOfferScreen = 5,
  BossSkip = 6,
  BossRewardIncrease = 7,
  StartBossByReward = 8,
  NitroBooster = 9,
  ShieldBooster = 10,
  SpecialLevelRewardChest_2 = 11,
  SpecialLevelRewardChest_3 = 12,
  NitroBoosterActivationButton = 13,
  SpecialLevelRetry = 14,
  SpecialLevelsTimerReducer = 15,
  DailyQuestsResetTimer = 16,
  DailyDiscountsFreeOffer = 17,
  GarageCustomization = 18,
  GarageScreenRewarded = 19,
  NotEnoughMoneyRewarded = 20,
  CustomizationPaint = 21,
  CustomizationNeon = 22,
  CustomizationWheels = 23,
  GarageCar = 24,
  CarUpgradeSpec = 25,
  SecretBoxRewardDoubled = 26,
  LevelCompleteDoubleReward = 27,
  DailyChallenge2x = 28,
  ThursdayJackpotGetMoney = 29,
  LeaderboardRewardDoubled = 30,
  MonthlyEventX2 = 31,
  MonthlyEventCurrencyOffer = 32,
  MonthlyEventLimitedDeal = 33,
  MonthlyEventNoSeasonCurrency = 34,
  MonthlyEventStepRewardX2 = 35,
  MoneyOfferLootbox = 36,
  RewardedRaceResultsBonusMeter = 37,
};

/// Where an interstitial interrupts the player.
inline constexpr const char* interstitialOnLevelsPlacement = "ad_interstitial_levels";
inline constexpr const char* interstitialOnCrashPlacement = "ad_interstitial_on_car_crush";

/// As the networks and the reports know it; empty for none.
std::string ToPlacementName(std::optional<EAdPlacementType> adPlacementType);

}  // namespace Ortavia::Velodash
