// The events of the game: every subsystem raises and hears them here.
#pragma once

#include <string>
#include <vector>

#include "Sources/Common/Events/EventBus.h"
#include "Sources/Common/Singleton/Singleton.h"
#include "Sources/game/Services/IEventManagerLiveOps.h"
#include "engine/core/DateTime.h"
#include "engine/core/Maths.h"

namespace engine {
template <class K, class V>
class Map;
namespace json {
class Value;
}
namespace sdk {
struct SoldProduct;
}
}  // namespace engine

namespace RiruzuraVozav::Bundles {
struct BundleLoadError;
}
namespace Ortavia::Velodash::LiveOpsEvents {
class ILiveOpsEvent;
}
namespace Ortavia::Velodash::MonthlyEvent {
class MonthlyEvent;
}

namespace Ortavia::Velodash {

// Whoever raises or hears an event includes what it carries.
enum class AdFinishResult : int;
enum class EAchievementType : int;
enum class EAdPlacementType : int;
enum class EAdType : int;
enum class EAdsSkipTicketIncomeSource : int;
enum class EAdsSkipTicketOutcomeSource : int;
enum class EBattlePassExpIncomeSource : int;
enum class EBoosterType : int;
enum class EBoosterUnlockCurrencySource : int;
enum class ECurrencyIncomeSource : int;
enum class ECurrencyOutcomeSource : int;
enum class ECurrencyType : int;
enum class EGraphicsTierType : int;
enum class EItemUnlockCurrencySource : int;
enum class ELeaderboardLeague : int;
enum class EMonthlyEventCurrencyIncomeSource : int;
enum class EMonthlyEventCurrencyOutcomeSource : int;
enum class EPopupShowingContexts : int;
enum class EPremiumCurrencyIncomeSource : int;
enum class EPremiumCurrencyOutcomeSource : int;
enum class ESpec : int;
enum class ESpecialOfferEndReason : int;
enum class ESpecialOfferPopupCloseStatus : int;
enum class EUnlockSource : int;
enum class EUnlockableItemType : int;
enum class SoftNotificationRequestSource : int;
enum class SoftNotificationTriggerType : int;
class AICarActor;
class CarActor;
class CarWeaponAmmunitionBox;
class IAPProductDefinition;
class ICollectable;
class IPlayerProfileLiveOps;
class IRepulsionActor;
class Obstacle;
class ObstacleInfo;
class UIWindowBase;
class WordRallyCollectable;
struct ActiveQuestData;
struct AdRevenue;
struct BattlePassPrizeSettings;
struct CarCrashData;
struct LadderModel;
struct RewardItem;
struct StartingLevelInfo;
struct UIWindowData;

/// Reached as The::EventManager(). Incoming and Outcoming events of a balance come before it changes, its
/// AmountChanged event after.
class EventManager : public Singleton<EventManager>, public IEventManagerLiveOps {
 public:
  EventManager();

  template <class... Args>
  using GameEvent = Events::GameEvent<Args...>;
  template <class... Args>
  using IGameEvent = Events::IGameEvent<Args...>;

  /// For events that are a record of their own.
  Events::EventBus& Bus() { return _bus; }

  // ---- Start-up, application flow and settings ----
  GameEvent<> GameRestarted;
  GameEvent<> GameLoadingEnd;
  GameEvent<> GameMusicPlayerReady;
  GameEvent<bool> GamePauseStateChanged;
  GameEvent<> StartScreenShowing;
  GameEvent<> StartGameClicked;
  GameEvent<> LoadingScreenStart;
  GameEvent<> MainSceneLoadStart;
  GameEvent<> MainSceneLoadEnd;
  GameEvent<> ATTPopupShow;
  GameEvent<> ATTPopupHide;
  GameEvent<> RateTheGameShow;
  GameEvent<int> GraphicsQualityChanged;                          // level
  GameEvent<bool, EGraphicsTierType> GraphicsParametersResolved;  // qualityDetermined, tierType

  // ---- Server, account, leaderboards and cloud saves ----
  GameEvent<> ServerConnected;
  GameEvent<> ServerDisconnected;
  GameEvent<> RemoteProfileChanged;
  GameEvent<int64_t> PingUpdated;                           // roundtripTime
  GameEvent<const LadderModel&> LeaderboardUpdated;         // ladder
  GameEvent<ELeaderboardLeague> LeaderboardLeagueChanged;   // newLeague
  GameEvent<const std::string&> LeaderboardRewardsClaimed;  // leaderboardId
  GameEvent<int, int, ECurrencyIncomeSource, int>
      LeaderboardsScoreAmountIncreased;  // balanceBeforeIncome, amount, incomeSource, multiplier
  GameEvent<EAchievementType> LeaderboardsAchievementUnlocked;  // achievementType
  GameEvent<> PlayerProfileSetFromCloud;
  GameEvent<const std::string&> CloudSaveStatusChanged;  // status

  // ---- Content downloads ----
  GameEvent<const std::string&> DownloadAddressablesStarted;         // asset
  GameEvent<const std::string&, bool> DownloadAddressablesFinished;  // asset, status
  GameEvent<const std::string&> LevelContentDownloadStarting;        // levelName
  GameEvent<const std::string&> LevelContentDownloadCompleted;
  GameEvent<const std::string&, const RiruzuraVozav::Bundles::BundleLoadError&>
      LevelContentDownloadFailed;                             // levelName, error
  GameEvent<const std::string&> LevelContentBecameAvailable;  // levelName

  // ---- Levels and level flow ----
  GameEvent<const StartingLevelInfo&> LevelStarting;             // info
  GameEvent<const StartingLevelInfo&> SpecialLevelStarting;      // info
  GameEvent<int> SpecialLevelBecameAvailable;                    // levelID
  GameEvent<int, const RewardItem&> SpecialLevelRewardReceived;  // levelID, reward
  GameEvent<bool> LevelCompleted;                                // isSuccessfully
  GameEvent<> LevelCompleteRewardCalculated;
  GameEvent<int, bool>
      NumberOfCompletedRegularLevelsHasChanged;          // completedLevelsNumber, isOnMainLevelCounter
  GameEvent<int> NumberOfCompletedBossLevelsHasChanged;  // completedLevelsNumber
  GameEvent<> LevelCleared;
  GameEvent<> LevelTransitionStarting;
  GameEvent<> LevelTransitionStarted;
  GameEvent<> LevelTransitionCompleted;
  GameEvent<> BossLevelSkipped;
  GameEvent<bool> BossFailedAction;  // retry
  GameEvent<> SpecialLevelsScreenOpened;
  GameEvent<> PitStopStarted;
  GameEvent<> PitStopFinished;
  GameEvent<float> LevelCompletedBonusMeterClicked;  // multiplier

  // ---- Windows and screens ----
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowShowing;            // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowShown;              // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowTabSelected;        // window
  GameEvent<const std::string&> UIWindowShowingCustom;                    // name
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowHiding;             // window
  GameEvent<const engine::Ref<UIWindowBase>&> UIWindowHidden;             // window
  GameEvent<const UIWindowData&> UIWindowUnavailableToShowFromBackstack;  // data
  GameEvent<> CarDetailsTabOnUpgradeScreenIsDisplayed;
  GameEvent<const std::vector<int>&, const std::string&> CarOfferScreenShown;  // carIds, trigger
  GameEvent<bool> CarOfferScreenHidden;                                        // purchased

  // ---- Currencies, items and car upgrades ----
  GameEvent<ECurrencyOutcomeSource, ECurrencyType, int>
      PurchaseFailed;  // currencyOutcomeSource, currencyType, purchaseCost
  GameEvent<ECurrencyOutcomeSource, ECurrencyType, int>
      PurchaseFailedWithoutNotEnoughMoneyPopup;     // currencyOutcomeSource, currencyType, purchaseCost
  GameEvent<int> PlayerAdsSkipTicketAmountChanged;  // newAmount
  GameEvent<int> PlayerCurrencyAmountChanged;       // newAmount
  GameEvent<int> PlayerPremiumCurrencyAmountChanged;
  GameEvent<int> BattlePassExperienceAmountChanged;           // exp
  GameEvent<EBoosterType, int> BoostersChargesAmountChanged;  // boosterType, amount
  GameEvent<int> DailyChallengeStarsAmountChanged;            // amount
  GameEvent<int> DailyChallengeCoinsAmountChanged;            // amount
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
  GameEvent<int, int, EBattlePassExpIncomeSource>
      BattlePassExperienceIncoming;  // amountBeforeIncome, incomeAmount, incomeSource
  GameEvent<int, int, ECurrencyIncomeSource, int>
      DailyChallengeStarsIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource,
                                    // carBonusMultiplierApplied
  GameEvent<int, int, ECurrencyIncomeSource, int>
      DailyChallengeCoinsIncoming;  // currencyAmountBeforeIncome, incomeAmount, incomeSource,
                                    // carBonusMultiplierApplied
  GameEvent<int, EUnlockableItemType> ItemUnlocked;  // itemId, type
  GameEvent<int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource>
      ItemReceived;  // itemID, itemType, unlockSource, itemUnlockCurrencySource
  GameEvent<int, EUnlockableItemType, EUnlockSource, EItemUnlockCurrencySource>
      ItemLost;  // itemID, itemType, unlockSource, itemUnlockCurrencySource
  GameEvent<int, EUnlockableItemType> ItemSelected;  // itemId, itemType
  GameEvent<int, EUnlockableItemType> ItemViewed;    // itemId, itemType
  GameEvent<EBoosterType, int, int, EBoosterUnlockCurrencySource>
      BoosterChargesIncoming;  // boosterType, amountBeforeIncome, incomeAmount, unlockCurrencySource
  GameEvent<EBoosterType, int, int> BoosterChargesSpent;  // boosterType, amountBeforeOutcome, outcomeAmount
  GameEvent<int, int, EUnlockSource, EItemUnlockCurrencySource>
      CarDetailsReceived;                      // detailID, amount, unlockSource, unlockCurrencySource
  GameEvent<int> CarUnlocked;                  // carID
  GameEvent<int, int> CarTierLevelUpgraded;    // carId, tier
  GameEvent<int, ESpec, int> CarSpecUpgraded;  // carId, spec, level
  GameEvent<int, int> CarDetailApplied;        // carId, detailId
  GameEvent<int, int, EMonthlyEventCurrencyOutcomeSource>
      MonthlyEventCurrencyOutcoming;  // beforeOutcome, outcomeAmount, source
  GameEvent<int, int, EMonthlyEventCurrencyIncomeSource, int>
      MonthlyEventCurrencyIncoming;  // beforeIncome, incomeAmount, source
  GameEvent<int> MonthlyEventCurrencyAmountChanged;

  // ---- Store, offers and ads ----
  GameEvent<int, EPopupShowingContexts, bool> SpecialOfferPopupShown;     // id, context, manual
  GameEvent<int, ESpecialOfferPopupCloseStatus> SpecialOfferPopupHidden;  // offerId, status
  GameEvent<int> SpecialOfferStarted;                                     // specialOfferID
  GameEvent<int, ESpecialOfferEndReason> SpecialOfferEnded;          // specialOfferID, specialOfferEndReason
  GameEvent<const engine::sdk::SoldProduct&> StoreProductPurchased;  // product
  GameEvent<const engine::sdk::SoldProduct&> StoreProductPurchaseFailed;        // product
  GameEvent<const engine::Ref<IAPProductDefinition>&> StoreProductPrePurchase;  // productDefinition
  GameEvent<> NoRewardAdsDisabled;
  GameEvent<> BattlePassPremiumPurchased;
  GameEvent<EAdPlacementType> RewardedAdOfferWatched;  // placement
  GameEvent<EAdType, const std::string&> AdPlacementView;
  GameEvent<EAdPlacementType> RewardedAdOfferPresented;  // placementType
  GameEvent<> BannerShow;
  GameEvent<> BannerHide;
  GameEvent<> TryInterstitialShow;
  GameEvent<EAdType, const std::string&> AdStarted;
  GameEvent<EAdType, AdFinishResult, const AdRevenue&> AdClosed;  // type, finishResult, revenue
  GameEvent<EAdType, const AdRevenue&> AdClicked;                 // type, revenue
  GameEvent<EAdType, const AdRevenue&> AdRevenue;                 // type, revenue
  GameEvent<EAdType> AdFetchStart;                                // type
  GameEvent<EAdType, const std::string&> AdFetchEnd;
  GameEvent<EAdType, const std::string&> AdFetchError;  // type, error

  // ---- Daily quests, daily discounts and battle pass ----
  GameEvent<> DailyQuestsWereReset;
  GameEvent<const ActiveQuestData&> DailyQuestCompleted;        // quest
  GameEvent<int, const RewardItem&> DailyQuestRewardClaimed;    // questID, reward
  GameEvent<const RewardItem&> DailyQuestsChestRewardReceived;  // rewardItem
  GameEvent<const RewardItem&> DailyQuestsDeckRewardReceived;   // rewardItem
  GameEvent<> DailyDiscountsTimeWasSynced;
  GameEvent<> DailyDiscountsOffersWereReset;
  GameEvent<int> DailyDiscountsOfferRewardsClaimed;  // offerID
  GameEvent<> BattlePassTimeWasSynced;
  GameEvent<> BattlePassSeasonHasStarted;
  GameEvent<> BattlePassSeasonHasEnded;
  GameEvent<bool> BattlePassScreenOpened;
  GameEvent<int, bool, EBattlePassExpIncomeSource>
      BattlePassStageCompleted;  // stage, hasPremium, incomeSource
  GameEvent<int, bool, const BattlePassPrizeSettings&> BattlePassRewardCollected;  // stage, hasPremium, prize
  GameEvent<int> BattlePassPremiumPopupOpened;

  // ---- Race ----
  GameEvent<> RaceStarted;
  GameEvent<const engine::Ref<CarActor>&> CarPositionChanged;
  GameEvent<EBoosterType> PlayerBoosterActivated;       // boosterType
  GameEvent<EBoosterType> PlayerBoosterEffectEnded;     // boosterType
  GameEvent<float> LevelProgressChanged;                // levelProgress
  GameEvent<int> PlayerCarPlaceInRaceChanged;           // place
  GameEvent<float, float> PlayerCarSpeedChanged;        // carSpeed, normalizedSpeed
  GameEvent<const engine::Ref<CarActor>&> CarFinished;  // carActor
  GameEvent<const engine::Ref<CarActor>&, int> LapCompletedByCar;
  GameEvent<int> LapCompletedByPlayer;  // lapNumber
  GameEvent<> PlayerFinished;
  GameEvent<const engine::Ref<IRepulsionActor>&, bool> RepulsionEventOccurred;
  GameEvent<const engine::Ref<CarActor>&> CarEnteredSpeedBoostArea;  // carActor
  GameEvent<const engine::Ref<CarActor>&> CarLeftSpeedBoostArea;     // carActor
  GameEvent<EBoosterType> PlayerBoosterCollected;                    // boosterType
  GameEvent<EBoosterType> PlayerBoosterSpawned;                      // boosterType
  GameEvent<EBoosterType, const engine::Ref<AICarActor>&> BotBoosterCollected;
  GameEvent<const std::string&> PlayerCounterChanged;  // counterId
  GameEvent<> SecretBoxCollected;
  GameEvent<> ThursdayJackpotBoxCollected;
  GameEvent<int> WordRallyStepCompleted;  // stepIndex
  GameEvent<const engine::Ref<WordRallyCollectable>&> LetterCollected;
  GameEvent<double> CurrencyCollected;  // amount
  GameEvent<> ZombieKilled;
  GameEvent<> MilitaryBaseModeTargetDestroyed;
  GameEvent<const engine::Ref<CarWeaponAmmunitionBox>&>
      MilitaryBaseModeAmmunitionCollected;  // carWeaponAmmunitionBox
  GameEvent<const engine::Ref<CarActor>&, const engine::Ref<ObstacleInfo>&, bool>
      ObstacleTriggerTriggeredByCar;  // triggeredCar, obstacleInfo, isLethal
  GameEvent<const engine::Ref<CarActor>&, bool> CarCollidedWithObstacle;  // car, isLethalCollision
  GameEvent<const engine::Ref<CarActor>&> CarCollidedWithCar;             // car
  GameEvent<const engine::Ref<CarActor>&, engine::Vec3, float>
      CarCollidedWithOtherCar;  // carActor, collisionDirection, collisionPower
  GameEvent<const engine::Ref<CarActor>&, float> CarFellOnTheGround;        // carActor, fallHeight
  GameEvent<const engine::Ref<CarActor>&> CarRespawned;                     // car
  GameEvent<const engine::Ref<CarActor>&, const CarCrashData&> CarCrashed;  // actor, data
  GameEvent<const engine::Ref<Obstacle>&> ObstacleInteractionTriggered;
  GameEvent<bool> PlayerInputStateChanged;
  GameEvent<float> PlayerInputMove;  // moveValue: metres that the finger moves the car aside in this frame
  GameEvent<> FreeNitroBoosterAdded;

  // ---- Live-ops and monthly events ----
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&> LiveOpsEventTriggered;  // liveOpsEvent
  GameEvent<const std::string&> MonthlyEventTokenDealUsed;                            // reason
  GameEvent<const std::string&, int, float>
      LiveOpsEventRecordOfTheDayUnlockStep;  // funnelId, index, timeInSeconds
  GameEvent<> MonthlyEventTokensProgressUpdated;
  GameEvent<const engine::Ref<MonthlyEvent::MonthlyEvent>&, int>
      MonthlyEventStepUnlocked;  // monthlyEvent, index
  GameEvent<int, const std::string&, const std::string&>
      MonthlyEventBoosterActivated;  // activeTimeMinutes, boosterName, source
  GameEvent<int, const std::string&, const std::string&>
      MonthlyEventBoosterDeactivated;  // activeTimeMinutes, boosterName, source
  GameEvent<> MonthlyEventAllRewardsClaimed;
  GameEvent<> MonthlyEventLimitedDealsUpdated;
  GameEvent<int> MonthlyEventLimitedDealViewed;
  GameEvent<> MonthlyEventOffersViewed;

  // ---- Notifications ----
  GameEvent<> NotificationRequestShow;
  GameEvent<bool> NotificationRequestHide;                                        // result
  GameEvent<SoftNotificationTriggerType, int> SoftNotificationRequestShown;       // triggerType, count
  GameEvent<bool, SoftNotificationRequestSource> SoftNotificationPopupAction;     // isAllow, source
  GameEvent<SoftNotificationRequestSource> NotificationSystemPromtShow;           // source
  GameEvent<bool, SoftNotificationRequestSource> NotificationSystemPromptResult;  // isGranted, source
  GameEvent<bool> SettingsNotificationsToggled;                                   // isEnabled

  // ---- Raised through the operations below ----
  IGameEvent<>& EventGameIsReady() override { return _gameIsReady; }
  IGameEvent<>& EventStartScreenShowProcessed() { return _startScreenShowProcessed; }
  IGameEvent<>& EventStartScreenShowing() override { return StartScreenShowing; }
  IGameEvent<>& EventRaceStarted() override { return RaceStarted; }
  IGameEvent<const engine::Ref<IPlayerProfileLiveOps>&>& EventPlayerProfileSetFromCloud() override {
    return _playerProfileSetFromCloud;
  }
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>& EventLiveOpsEventTriggered() override {
    return LiveOpsEventTriggered;
  }
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&>& EventLiveOpsEventUpdated() override {
    return _liveOpsEventUpdated;
  }
  IGameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&, engine::DateTime>& EventLiveOpsEventCompleted()
      override {
    return _liveOpsEventCompleted;
  }
  IGameEvent<const engine::Ref<ICollectable>&, const engine::Map<std::string, engine::json::Value>&>&
  EventCollectableCollected() {
    return _collectableCollected;
  }
  IGameEvent<>& RebuildEvents() override { return _rebuildEvents; }

  void InvokeGameIsReady() { _gameIsReady.Invoke(); }
  void InvokeStartScreenShowed();
  void InvokeCollectableCollected(const engine::Ref<ICollectable>& collectable,
                                  const engine::Map<std::string, engine::json::Value>& extendedData);

 private:
  void OnPlayerProfileSetFromCloud();

  GameEvent<> _gameIsReady;
  GameEvent<> _startScreenShowProcessed;
  GameEvent<const engine::Ref<IPlayerProfileLiveOps>&> _playerProfileSetFromCloud;
  GameEvent<const engine::Ref<ICollectable>&, const engine::Map<std::string, engine::json::Value>&>
      _collectableCollected;  // collectable, extendedData
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&> _liveOpsEventUpdated;  // liveOpsEvent
  GameEvent<const engine::Ref<LiveOpsEvents::ILiveOpsEvent>&, engine::DateTime>
      _liveOpsEventCompleted;  // liveOpsEvent, completedTime
  GameEvent<> _rebuildEvents;
  Events::EventBus _bus;
};

namespace The {
engine::Ref<class EventManager> EventManager();
}

}  // namespace Ortavia::Velodash
