// What the profile keeps for the features of the game. Each feature has its own rules for it.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>
#include "Sources/game/Rewards/RewardItem.h"
#include "Sources/game/Services/Store/EProductName.h"

namespace Ortavia::Velodash {

// Defines the records that features keep in the player's profile, from booster charges to quests,
// offers and seasons. They are mostly plain fields whose defaults describe a player who hasn't met
// the feature yet, and each is open to reflection. Few carry behaviour: booster charges change
// through methods that raise events, the boss index is brought into range, and the daily lists can
// be emptied together with their time stamp.
struct BoosterChargesAmountData {
  int chargesAmount = 0;
  EBoosterType m_BoosterType = EBoosterType::Shield;

  REFLECTED(BoosterChargesAmountData);
};

/// The charges of the boosters. Who changes them needn't save: the profile hears of it.
struct BoostersChargesGameData {
  // Holds one entry for each booster type that was ever given. Lookups stop at the first match, so
  // a second entry of a type would never be read. Writing here directly raises no event.
  std::vector<BoosterChargesAmountData> boostersChargesAmountData;
  bool m_GotFreeNitroBooster = false;

  int GetBoosterChargesAmount(EBoosterType type) const;
  // False means that nothing changed and no event was raised; the same holds for
  // SpendBoosterCharges.
  bool AddBoosterCharges(EBoosterType type, int amount, EBoosterUnlockCurrencySource source);
  bool SpendBoosterCharges(EBoosterType type, int amount);
  void SetBoosterCharges(EBoosterType type, int amount, EBoosterUnlockCurrencySource source);

 private:
  // Adds an entry with 0 charges if the type has none. Writing through the result raises no event,
  // so the caller has to.
  BoosterChargesAmountData& Charges(EBoosterType type);

  REFLECTED(BoostersChargesGameData);
};

struct SecretBoxRewardsStateData {
  bool IsFirstRewardGiven = false;
  std::vector<int> AvailableRewardIndices;

  REFLECTED(SecretBoxRewardsStateData);
};

struct BossGameData {
  bool IsBossLevel = false;  // the next level
  int CupsAmount = 0;
  int TotalBossPassedCount = 0;
  int CurrentBossIndex = 0;
  int CurrentAttemptCount = 0;
  bool CupRewardAlreadyReceivedOnCurrentLevel = false;

  // Brings a saved index into the range of the bosses there are now. With a maximum of 4, a saved
  // 7 becomes 4 and -2 becomes 0.
  void ValidateOnLoad(int maxBossIndex) {
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // doesn't allow. A maximum of -1 therefore gives index 0, which doesn't prove that there is a
    // boss.
    CurrentBossIndex = std::clamp(CurrentBossIndex, 0, std::max(maxBossIndex, 0));
  }

  REFLECTED(BossGameData);
};

struct SpecialLevelAvailabilityData {
  int m_LevelID = 0;
  bool m_IsLevelAvailable = false;
  bool m_IsLevelFinished = false;
  bool m_WasViewed = false;

  REFLECTED(SpecialLevelAvailabilityData);
};

// Starts at 1, so the value-initialised gameModeType of a new SpecialLevelRewardData is 0 and
// matches no mode until it is set.
enum class EGameModeType : int { Zombies = 1, MilitaryBase = 2 };

struct SpecialLevelRewardData {
  EGameModeType gameModeType{};
  int watchedRewardedAdCount = 0;
  std::vector<int> chestRewardIndexes;
  ERewardItemType mainRewardType = ERewardItemType::Currency;
  std::string mainRewardDataJson;

  REFLECTED(SpecialLevelRewardData);
};

struct SpecialLevelsPlayerData {
  std::vector<SpecialLevelAvailabilityData> levelsAvailabilityData;
  std::vector<SpecialLevelRewardData> levelRewardByGameModeData;
  bool announceWasPresented = false;
  int64_t m_TimeOfLastAvailableLevelsWasReset = 0;

  REFLECTED(SpecialLevelsPlayerData);
};

/// How often a popup was shown, and when.
struct ViewProcessorStateStorageData {
  std::string ViewTypeName;
  int ShowCount = 0;
  // -1 keeps a popup that was never shown apart from one shown at level 0.
  int LastShowLevel = -1;
  // A date in year 1 makes a popup that was never shown look as if it was last shown very long
  // ago, so a reader needs no special case for an empty text.
  std::string LastShowTimeString = "01/01/0001 00:00:00";

  REFLECTED(ViewProcessorStateStorageData);
};

struct StoreProductsPlayerData {
  std::vector<EProductName> purchasedNonConsumable;

  REFLECTED(StoreProductsPlayerData);
};

struct SpecialOfferData {
  int offerID = 0;
  int64_t startTime = 0;
  bool isOffertWasPresented = false;
  int64_t lastSetEndTime = 0;
  int skippedOfferCount = 0;
  bool offerStarted = false;
  bool offerBought = false;
  bool notViewedInStore = false;
  int64_t activationTime = 0;  // these three of older saves
  bool offerActivated = false;
  bool offerTimeStarted = false;

  REFLECTED(SpecialOfferData);
};

struct SpecialOffersPlayerData {
  std::vector<SpecialOfferData> specialOffersPlayerData;

  REFLECTED(SpecialOffersPlayerData);
};

// The explicit numbers keep each step's value when another is inserted or the order changes. Code
// that compares or stores them depends on that.
enum class NoAdsFlowStep : int { Step1 = 0, Step2 = 1, Step3 = 2, NoAdsPurchased = 3 };

struct NoAdsFlowPlayerData {
  NoAdsFlowStep currentStep = NoAdsFlowStep::Step1;
  int stepTwoImpressionsCount = 0;

  REFLECTED(NoAdsFlowPlayerData);
};

enum class SoftNotificationTriggerType : int {
  first_launch = 0,
  after_any_purchase = 1,
  daily_tasks_cooldown = 2,
  level_progress = 3,
  live_ops_final_reward = 4,
  special_mission_cooldown = 5,
  ads_feature_cooldown = 6,
};

struct SoftNotificationsData {
  bool isFirstRequestWasShown = false;
  int64_t lastShownTime = 0;  // in ticks
  int showCount = 0;
  std::vector<SoftNotificationTriggerType> usedTriggers;

  REFLECTED(SoftNotificationsData);
};

struct BattlePassGameData {
  int64_t seasonEndTime = 0;
  // -1 tells a profile that has not entered a season from one in season 0.
  int currentSeason = -1;
  int currentExperience = 0;
  std::vector<int> claimedFreeStages;
  // Starts as true, unlike the announcement flags of the other records: a new profile counts as
  // having seen the tutorial until something sets this to false.
  bool tutorialWasPresented = true;
  std::vector<int> seasonsStarted;
  std::vector<int> claimedPremiumStages;

  REFLECTED(BattlePassGameData);
};

// The fixed underlying type makes this a complete type without its list of values, so
// ActiveQuestData can hold one directly. The values themselves aren't needed here.
enum class EDailyQuestRarity : int;

struct ActiveQuestData {
  int questID = 0;
  EDailyQuestRarity questRarity{};
  RewardItem reward;
  float progress = 0;
  bool isCollected = false;

  REFLECTED(ActiveQuestData);
};

struct DailyQuestsPlayerData {
  std::vector<ActiveQuestData> activeQuestsData;
  bool announceWasPresented = false;
  int64_t timeOfLastAvailableQuestsWasReset = 0;
  int questPoints = 0;
  bool isDailyChestCollected = false;
  bool isAnyNotViewedQuest = false;
  int64_t timeOfLastQuestsListReset = 0;

  // Quest points, the collected chest and the flag for unseen quests outlive this call. A caller
  // that starts a new day has to reset them itself.
  void ResetActiveQuests(int64_t time) {
    activeQuestsData.clear();
    // Of the two time stamps only this one moves; timeOfLastQuestsListReset is left to the caller.
    timeOfLastAvailableQuestsWasReset = time;
  }

  REFLECTED(DailyQuestsPlayerData);
};

struct ActiveOfferData {
  int offerID = 0;
  std::vector<RewardItem> rewards;
  bool isCollected = false;

  REFLECTED(ActiveOfferData);
};

struct DailyDiscountsPlayerData {
  std::vector<ActiveOfferData> activeOffersData;
  bool mainPrizeWasPresented = false;
  int64_t lastTimeOffersWereReset = 0;
  bool isOffersWereViewedToday = false;
  int totalDaysPurchased = 0;
  bool isOfferWasPurchasedToday = false;
  std::vector<RewardItem> dailyPurchaseRewards;

  // Starts a new set of offers by dropping the old ones with their collected marks. The count of
  // purchase days and the purchase rewards carry over, and isOffersWereViewedToday isn't touched
  // either.
  void ResetActiveOffers(int64_t time) {
    activeOffersData.clear();
    lastTimeOffersWereReset = time;
    // Belongs to the offers just cleared; left true, it would report a purchase for a set from
    // which nothing was bought.
    isOfferWasPurchasedToday = false;
  }

  REFLECTED(DailyDiscountsPlayerData);
};

struct LiveOpsEventSnapshot {
  std::string Id;
  std::string EventId;
  // Both times are text here, while the other records mostly use 64-bit numbers. They have to be
  // parsed before they are compared with those.
  std::string _startTime;
  std::string _endTime;

  REFLECTED(LiveOpsEventSnapshot);
};

}  // namespace Ortavia::Velodash
