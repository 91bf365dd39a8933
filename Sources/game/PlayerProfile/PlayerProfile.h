// The one record of the player that is kept.
#pragma once

#include <string>
#include <vector>
#include "Sources/game/PlayerProfile/CarUpgradeData.h"
#include "Sources/game/PlayerProfile/OldRecords.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/PlayerProfile/UnlockPriorities.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/IPlayerProfileLiveOps.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"
#include "engine/reflection/Part.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

// Only declared here, as the profile holds these through engine::Part or a std::vector. Code that
// looks into one of them, such as BossData(), has to include that type's own header.
class PlayerAccount;
class SpecialOffersPlayerData;
class StoreProductsPlayerData;
struct BattlePassGameData;
struct BoostersChargesGameData;
struct BossGameData;
struct DailyDiscountsPlayerData;
struct DailyQuestsPlayerData;
struct NoAdsFlowPlayerData;
struct SecretBoxRewardsStateData;
struct SocialNetworksPlayerData;
struct SoftNotificationsData;
struct SpecialLevelsPlayerData;
struct ViewProcessorStateStorageData;

/// A cloud save may replace it at any time: ask for it anew, and keep neither it nor a part of it. Every
/// change ends with Save(), which costs nothing: it is written once a frame.
class PlayerProfile final : public engine::Object,
                            public IPlayerProfileLiveOps,
                            public Wallet,
                            public PlayedLevels {
 public:
  // A new profile starts with the same number in savedDataVersion, so it passes the check in
  // EnsureAllDataInitialized() and isn't patched. Raise both together: if only this one grew, each
  // new profile would go through Patch().
  static constexpr int CurrentVersion = 30626;
  using ILogger = RiruzuraVozav::Base::ILogger;
  using IUpdateSender = RiruzuraVozav::Base::IUpdateSender;

  // Constructor and destructor are defined out of line because the vector of
  // ViewProcessorStateStorageData has an element type that is only declared above. Building or
  // destroying it needs the full type.
  PlayerProfile();
  ~PlayerProfile() override;
  // An empty Ref until Load() or Set() has put a profile there. Ask IsLoaded() first where the
  // call may come earlier.
  static engine::Ref<PlayerProfile> Current() { return *current_; }
  static bool IsLoaded() { return bool(*current_); }
  /// The stored one, or a new one. Nothing when there is one already. What can't be read is put aside, and
  /// its copy taken.
  static void Load(engine::Ref<ILogger> logger, engine::Ref<IUpdateSender> updateSender,
                   const std::string& specialSaveSuffix = {});
  /// Takes the place of the current one, and is stored.
  static void Set(engine::Ref<PlayerProfile> playerProfile, engine::Ref<ILogger> logger,
                  engine::Ref<IUpdateSender> updateSender, const std::string& specialSaveSuffix = {});
  // Marks the profile as changed; the writing follows in HandleOnUpdate(). Without an update
  // sender nothing would follow, so it is then written within the call. Does nothing after
  // Dispose().
  void Save() override;
  /// In this moment, for what must not be lost. False while nothing can be written: it is tried again later.
  bool SaveNow();
  /// Nothing that is done to it later reaches the store.
  void Dispose();
  std::string ToJson() const;
  // Throws when the text can't be read, and Load() counts on that to turn to the copy. The result
  // isn't current yet and listens to nothing: Set() does both.
  static engine::Ref<PlayerProfile> FromJson(std::string_view text);

  /// Mends what the catalogues no longer have.
  void ValidateSaveData();

  // The base must be named: a plain CurrentLevel() would find this method again and call itself
  // without end.
  int CurrentLevel() const override { return PlayedLevels::CurrentLevel(); }
  void OnLevelCompleted(const PlayedLevelInfo& playedLevelInfo);
  void OnTutorialShowed(ETutorialType tutorialType);
  /// False, and nothing happens, for 0 or less.
  bool AddLeaderboardsScore(int amount, ECurrencyIncomeSource source, int multiplier);

  // ---- Items ----
  UnlockedItemData& GetUnlockedItemData(EUnlockableItemType type);
  int SelectedCarID() const { return carDatas.SelectedId(); }
  /// Nobody has played on it yet.
  bool IsEmpty() const { return CompletedRegularAndBossLevelsCount() == 0 && carDatas.ReceivedCount() == 1; }
  bool IsAnyNotViewedItemInGarage();
  /// Since he was last in the garage.
  void SetHasNewCarDetails(bool hasNew) { Change(hasNewCarDetails, hasNew); }

  // ---- Marks ----
  bool AdsDisabledPermanently() const { return m_AdsDisabledPermanently; }
  // Saved only when the mark really changes, as Change() compares the old value with the new one.
  void SetAdsDisabledPermanently(bool disabled) { Change(m_AdsDisabledPermanently, disabled); }
  int LastLevelIndexWhereBoostersScreenWasShown() const {
    return m_LastLevelIndexWhereBoostersScreenWasShown;
  }
  // Goes through Store(), so it is saved even when the level is the one already held.
  void SetLastLevelIndexWhereBoostersScreenWasShown(int level) {
    Store(m_LastLevelIndexWhereBoostersScreenWasShown, level);
  }
  int PlayerSkillCoefficient() const { return m_PlayerSkillCoefficient; }
  void SetPlayerSkillCoefficient(int coefficient) { Store(m_PlayerSkillCoefficient, coefficient); }
  bool IsRateAppPopupWasShown() const { return isRateAppPopupWasShown; }
  void SetIsRateAppPopupWasShown(bool shown) { Store(isRateAppPopupWasShown, shown); }
  /// Ads without a reward are gone for this player.
  bool HideNoRewardAds() const { return m_IsPremium; }
  void SetHideNoRewardAds(bool hide);
  // The opposite of HideNoRewardAds(), taken from the same mark, so the two can't disagree.
  bool ShowNoRewardAds() const { return !m_IsPremium; }
  /// Once only.
  void SetAbPersistentGroup(int group);
  // Replaces whatever group is there, where SetAbPersistentGroup() sets it once only.
  void ForceSetAbPersistentGroup(int group) { Store(abPersistentGroup, group); }
  const std::vector<ETutorialType>& CompletedTutorials() const { return completedTutorials; }

  // ---- Its parts ----
  Velodash::CurrenciesData& CurrencyData() { return currenciesData; }
  // These accessors hand out the part itself, not a copy. A change made through one isn't noticed
  // here, so either the part saves, as BattlePassGameData does, or the caller does. The Velodash::
  // in front of the types is needed because the methods bear the same names and hide them inside
  // the class.
  Velodash::FinishChestsPlayerData& FinishChestsPlayerData() { return finishChestsPlayerData; }
  int64_t TimeOfGameFirstLaunch() const { return timeOfGameFirstLaunch; }
  const std::string& FirstLaunchAppVersion() const { return firstLaunchAppVersion; }
  Velodash::DailyQuestsPlayerData& DailyQuestsPlayerData() { return *dailyQuestsPlayerData; }
  Velodash::DailyDiscountsPlayerData& DailyDiscountsPlayerData() { return *dailyDiscountsPlayerData; }
  Velodash::SpecialOffersPlayerData& SpecialOfferPlayerData() { return *specialOfferPlayerData; }
  Velodash::NoAdsFlowPlayerData& NoAdsFlowPlayerData() { return *noAdsFlowPlayerData; }
  Velodash::SpecialLevelsPlayerData& SpecialLevelsPlayerData() { return *specialLevelsPlayerData; }
  Velodash::StoreProductsPlayerData& StoreProductsPlayerData() { return *storeProductsPlayerData; }
  // The selected id in each of these six may be replaced while a profile is loaded or set, when
  // its bank is there and no longer has the item.
  UnlockedItemData& CarDatas() { return carDatas; }
  UnlockedItemData& CarTireDatas() { return carTireDatas; }
  UnlockedItemData& CarSkinDatas() { return carSkinDatas; }
  UnlockedItemData& CarNeonDatas() { return carNeonDatas; }
  UnlockedItemData& ProfileAvatarData() { return profileAvatarData; }
  UnlockedItemData& ProfileFrameData() { return profileFrameData; }
  Velodash::UnlockableItemsUnlockPriorityOverridesData& UnlockableItemsUnlockPriorityOverridesData() {
    return unlockableItemsUnlockPriorityOverridesData;
  }
  Velodash::CarUpgradeGameData& CarUpgradeData() { return carUpgradeData; }
  Velodash::CarDetailsGameData& ReceivedCarDetailsData() { return receivedCarDetailsData; }
  Velodash::ProgressUnlockGameData& UnlockProgress() { return unlockProgress; }
  Velodash::ChestUnlockGameData& UnlockChest() { return unlockChest; }
  Velodash::BossGameData& BossData() { return *bossData; }
  Velodash::BattlePassGameData& BattlePassData() { return *battlePassData; }
  Velodash::PlayerAccount& PlayerAccount() { return *playerAccount; }
  Velodash::SoftNotificationsData& SoftNotificationsData() { return *softNotificationsData; }
  Velodash::SocialNetworksPlayerData& SocialNetworksPlayerData() { return *socialNetworksPlayerData; }
  int AbPersistentGroup() const { return abPersistentGroup; }
  Velodash::BoostersChargesGameData& BoostersChargesData() { return *m_BoostersChargesData; }
  Snapshots& LiveOpsEventsSnapshots() override { return _liveOpsEventsSnapshots; }
  Velodash::SecretBoxRewardsStateData& SecretBoxRewardsStateData() { return *_secretBoxRewardsStateData; }
  std::vector<ViewProcessorStateStorageData>& ViewProcessorStateStorageDatas() {
    return _viewProcessorStateStorageDatas;
  }

 private:
  // Patches change private members directly, so renaming or removing one here concerns them too.
  friend struct ProfilePatches;

  // std::exchange puts the new value in and returns the old one, so the member is already right
  // when Save() runs. From false to true saves; from true to true doesn't. T comes from both
  // arguments, so they must have exactly the same type.
  template <class T>
  void Change(T& member, T value) {
    if (std::exchange(member, value) != value) Save();
  }
  // Saves without comparing, so setting an equal value still marks the profile for writing.
  template <class T>
  void Store(T& member, T value) {
    member = value;
    Save();
  }

  static void Put(engine::Ref<PlayerProfile> profile);
  // Shared by Load() and Set(): connects the profile to its services, patches and mends it, and
  // fixes the key it is stored under. It may run again on the same object, as it first drops the
  // old subscriptions.
  void EnsureAllDataInitialized(engine::Ref<ILogger> logger, engine::Ref<IUpdateSender> updateSender,
                                const std::string& playerPrefsKey);
  void Patch();
  void TryInitializePlayerAccount();
  void ValidateUnlockableItemsData();
  void ValidateCarUpgradesData();
  void ValidatePlayerAccountData();
  // The booster type and the amount aren't needed: the profile is stored as a whole, so it is
  // enough to mark it.
  void OnBoosterChargesAmountChanged(EBoosterType, int) { Save(); }
  void HandleOnUpdate(float);
  // Asks the preferences to save, which leads back to OnSaving(), where the text is made. So the
  // profile is written along with all other preferences, whoever began the save.
  bool Write();
  void OnSaving();

  // The one current profile. Set() disposes of the old one before it puts another here.
  inline static engine::Static<engine::Ref<PlayerProfile>> current_;

  int m_AdSkipTicketsCurrencyAmount = 0;
  Velodash::CarCardsGameData carCardsData;
  Velodash::CurrenciesData currenciesData;
  Velodash::UnlockableItemsUnlockOrderOverridesData itemsUnlockOrderOverridesData;
  Velodash::FinishChestsPlayerData finishChestsPlayerData;
  Velodash::CarsSelectedCustomizationData carsSelectedCustomizationData;
  Velodash::TutorialsProgressPlayerData tutorialsProgressPlayerData;
  int64_t m_AdFreeModeEndTime = 0;
  bool m_AdsDisabledPermanently = false;
  bool m_TrialAdSkipTicketsHaveBeenReceived = false;
  int m_LastLevelWhereFinishChestForAdWasOffered = 0;
  int m_PlayedBossLevelsCount = 0;
  Velodash::PlayerProfileInfo playerProfileInfo;
  Velodash::TournamentsPlayerData tournamentsPlayerData;
  // The numbers are the same as the fallback ids in ValidateUnlockableItemsData(): 0 for avatars,
  // 1 for the other five. If a first item changes, change both places. IsEmpty() also rests on
  // carDatas, as it expects exactly one received car.
  UnlockedItemData carDatas{1};
  UnlockedItemData carTireDatas{1};
  UnlockedItemData carSkinDatas{1};
  UnlockedItemData carNeonDatas{1};
  UnlockedItemData profileAvatarData{0};
  UnlockedItemData profileFrameData{1};
  Velodash::UnlockableItemsUnlockPriorityOverridesData unlockableItemsUnlockPriorityOverridesData;
  Velodash::CarUpgradeGameData carUpgradeData;
  Velodash::CarDetailsGameData receivedCarDetailsData;
  bool hasNewCarDetails = false;
  Velodash::ProgressUnlockGameData unlockProgress;
  Velodash::ChestUnlockGameData unlockChest;
  engine::Part<Velodash::BossGameData> bossData;
  engine::Part<Velodash::BattlePassGameData> battlePassData;
  engine::Part<Velodash::SpecialLevelsPlayerData> specialLevelsPlayerData;
  engine::Part<Velodash::DailyQuestsPlayerData> dailyQuestsPlayerData;
  engine::Part<Velodash::DailyDiscountsPlayerData> dailyDiscountsPlayerData;
  engine::Part<Velodash::SpecialOffersPlayerData> specialOfferPlayerData;
  engine::Part<Velodash::NoAdsFlowPlayerData> noAdsFlowPlayerData;
  engine::Part<Velodash::StoreProductsPlayerData> storeProductsPlayerData;
  engine::Part<Velodash::BoostersChargesGameData> m_BoostersChargesData;
  engine::Part<Velodash::PlayerAccount> playerAccount;
  std::vector<ETutorialType> completedTutorials;
  // Starts below index 0, so a profile where the screen was never shown differs from one where it
  // was shown at level 0.
  int m_LastLevelIndexWhereBoostersScreenWasShown = -1;
  // The version this data was last brought to. Any value other than CurrentVersion, higher or
  // lower, leads to Patch() on loading.
  int savedDataVersion = 30626;
  // 0 means not known yet. EnsureAllDataInitialized() then asks the server, and does so at each
  // load until a time has been stored.
  int64_t timeOfGameFirstLaunch = 0;
  // The app's version on this device, taken as long as the time above is 0. A save that has a time
  // but no version gets a fixed old version instead.
  std::string firstLaunchAppVersion;
  int abPersistentGroup = 0;
  // Read only as "no ads without a reward" by the two getters above, which return it and its
  // opposite.
  bool m_IsPremium = false;
  std::string premiumActivationVersion;
  bool isRateAppPopupWasShown = false;
  int m_PlayerSkillCoefficient = 0;
  Snapshots _liveOpsEventsSnapshots;
  engine::Part<Velodash::SecretBoxRewardsStateData> _secretBoxRewardsStateData;
  std::vector<ViewProcessorStateStorageData> _viewProcessorStateStorageDatas;
  engine::Part<Velodash::SoftNotificationsData> softNotificationsData;
  engine::Part<Velodash::SocialNetworksPlayerData> socialNetworksPlayerData;

  // Not stored.
  std::string _playerPrefsKey = "PlayerProfile";
  std::string _readFrom;  // for the patches; older forms hold more than fits in here
  engine::Ref<ILogger> _logger;
  // May be null. Save() then writes at once instead of waiting for the late update.
  engine::Ref<IUpdateSender> _updateSender;
  // Declared after the sender and therefore destroyed before it. Clearing it is what cuts a
  // disposed profile off from updates and from saves of the preferences.
  engine::Subscriptions listens_;
  // _needSave is set by Save() and Write() and taken back in OnSaving(). _isDisposed stops Save()
  // and SaveNow(), and is lifted again if the same profile is passed to Set().
  bool _needSave = false, _isDisposed = false;

  REFLECTED(PlayerProfile);
};

namespace The {
// The word class is needed because this function has the type's own name: it makes the look-up
// pass over functions.
engine::Ref<class PlayerProfile> PlayerProfile();
}

}  // namespace Ortavia::Velodash
