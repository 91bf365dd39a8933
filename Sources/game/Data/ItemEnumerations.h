// The kinds of things that the player collects, and how they are got. Saves know the numbers.
#pragma once

namespace Ortavia::Velodash {

// The numbers 4 to 9 are unnamed between the car parts and the profile items. Renumbering a kind
// would change what existing saves mean.
enum class EUnlockableItemType : int {
  Car = 0,
  Tire = 1,
  Skin = 2,
  Neon = 3,
  ProfileAvatar = 10,
  ProfileFrame = 11
};

// CarDetailsBank accepts an import only if at least one detail of each of these three remains. A
// further rarity would have to be added to its check by hand.
enum class ERarity : int { Common = 0, Rare = 1, Legendary = 2 };
enum class ECarType : int { Sport = 0, Classic = 1, Street = 2, Muscle = 3 };
enum class ESpec : int { Handling = 0, TopSpeed = 1, Acceleration = 2 };

/// How an item is got.
enum class EUnlockSource : int {
  // The default source of cosmetics and car details.
  Shop = 0,
  Progress = 1,
  Chest = 2,
  CarsOfferScreen = 3,
  BattlePass = 4,
  SpecialOffer = 5,
  SpecialLevelChestReward = 6,
  DailyQuestReward = 7,
  DailyDiscountsReward = 8,
  LeaderboardReward = 9,
  LiveOpsTreasureMondayChest = 10,
  QuizWeekend = 11,
  // A second range starts at 100, away from the sources above. Within it 111, 119 and 120 have no
  // name, so the values can't be walked by counting up.
  Unavailable = 100,
  Debug = 101,
  UnlockedFromStart = 102,
  MonthlyEvent = 103,
  MonthlyEventX2 = 104,
  // The doubled boxes lie three above the single ones: S is 105 and Sx2 is 108. The other
  // enumerations here that list these boxes keep the same distance from different starting
  // numbers.
  MonthlyEventLootboxS = 105,
  MonthlyEventLootboxM = 106,
  MonthlyEventLootboxL = 107,
  MonthlyEventLootboxSx2 = 108,
  MonthlyEventLootboxMx2 = 109,
  MonthlyEventLootboxLx2 = 110,
  MonthlyEventSpecialOffer = 112,
  GarageMonthlyEvent = 113,
  SupplyIap = 114,
  MonthlyEventGarageSoft = 115,
  MonthlyEventGarageMthCurrency = 116,
  SupplyTimelimit = 117,
  SupplyTimelimitRewarded = 118,
  Supply = 121,
};

/// What paid for it.
enum class EItemUnlockCurrencySource : int {
  // Counting starts at 1, so a zeroed value matches no name here. The numbers also differ from
  // those of EUnlockSource: BattlePass is 4 there and 5 here, so convert by name and never by
  // cast.
  Free = 1,
  Ads = 2,
  SoftCurrency = 3,
  HardCurrency = 4,
  BattlePass = 5,
  SpecialOffer = 6,
  SpecialLevelReward = 7,
  DailyQuestReward = 8,
  DailyDiscountsReward = 9,
  LeaderboardReward = 10,
  LiveOpsTreasureMondayChest = 11,
  QuizWeekend = 12,
  MonthlyEvent = 13,
  MonthlyEventX2 = 14,
  MonthlyEventLootboxS = 15,
  MonthlyEventLootboxM = 16,
  MonthlyEventLootboxL = 17,
  MonthlyEventLootboxSx2 = 18,
  MonthlyEventLootboxMx2 = 19,
  MonthlyEventLootboxLx2 = 20,
  MonthlyEventOffers = 21,
  SupplyIap = 22,
  SupplyTimelimit = 23,
  SupplyTimelimitRewarded = 24,
  Supply = 25,
};

/// What paid for the charges of a booster.
enum class EBoosterUnlockCurrencySource : int {
  // Shares many names with EItemUnlockCurrencySource but not their numbers: BattlePass is 5 there
  // and 6 here, and MonthlyEvent is 13 there and 102 here.
  Free = 1,
  Ads = 2,
  SofCurrency = 3,
  HardCurrency = 4,
  IAP = 5,
  BattlePass = 6,
  SpecialLevelReward = 7,
  SpecialOffer = 8,
  DailyQuestReward = 9,
  DailyDiscountsReward = 10,
  LeaderboardReward = 11,
  LiveOpsTreasureMondayChest = 12,
  QuizWeekend = 13,
  NotUsedChargesReturn = 100,
  DebugMenu = 101,
  MonthlyEvent = 102,
  MonthlyEventX2 = 103,
  MonthlyEventLootboxS = 104,
  MonthlyEventLootboxM = 105,
  MonthlyEventLootboxL = 106,
  MonthlyEventLootboxSx2 = 107,
  MonthlyEventLootboxMx2 = 108,
  MonthlyEventLootboxLx2 = 109,
  MonthlyEventOffers = 110,
  SupplyIap = 111,
  SupplyTimelimit = 112,
  SupplyTimelimitRewarded = 113,
  Supply = 114,
};

/// Who gives a reward.
enum class ERewardItemSource : int {
  // Counting starts at 0 here, so a zeroed value means SpecialOffer, unlike in the two
  // enumerations above.
  SpecialOffer = 0,
  SpecialLevel = 1,
  DailyQuest = 2,
  DailyDiscounts = 3,
  LiveOpsTreasureMondayChest = 4,
  QuizWeekend = 5,
  RecordOfTheDay = 6,
  Leaderboard = 7,
  MonthlyEvent = 8,
  MonthlyEventX2 = 9,
  MonthlyEventLootboxS = 10,
  MonthlyEventLootboxM = 11,
  MonthlyEventLootboxL = 12,
  MonthlyEventLootboxSx2 = 13,
  MonthlyEventLootboxMx2 = 14,
  MonthlyEventLootboxLx2 = 15,
  SupplyIap = 16,
  SupplyTimelimin = 17,
  SupplyTimelimitRewarded = 18,
  Supply = 19,
  EventCurrencyLootbox = 20,
  MoneyOfferLootbox = 21,
};

// None is 2, not 0. A zeroed value therefore means Shield, and code that wants no booster has to
// say None.
enum class EBoosterType : int {
  Shield = 0,
  Nitro = 1,
  None = 2,
  CollectableMagnet = 3,
  CollectableCurrencyX2 = 4,
  CollectableNitro = 5,
  CollectableShield = 6,
  CrashNitro = 7,
};

}  // namespace Ortavia::Velodash
