/*
 * Lists the saved fields of the player's profile and carries out the changes that touch several of
 * them. One current profile is shared by the whole game and is also handed out as the wallet and
 * as the played levels, so a change made through one is seen through the others. The methods that
 * record progress change the fields in memory and then call Save(). Some also raise an event,
 * before or after saving, so listeners can't count on the change being stored yet.
 */
#include "Sources/game/PlayerProfile/PlayerProfile.h"

#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/PlayerProfile/Records/SecretBoxRewardsStateData.h"
#include "Sources/game/PlayerProfile/Records/SocialNetworksPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/PlayerProfile/Records/ViewProcessorStateStorageData.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

// Old records such as currenciesData stay listed next to their successors such as
// m_CurrencyAmount, because the patches read them from the loaded profile.
REFLECT(PlayerProfile) {
  FIELD(m_AdSkipTicketsCurrencyAmount);
  FIELD(carCardsData);
  FIELD(currenciesData);
  FIELD(itemsUnlockOrderOverridesData);
  FIELD(finishChestsPlayerData);
  FIELD(carsSelectedCustomizationData);
  FIELD(tutorialsProgressPlayerData);
  FIELD(m_AdFreeModeEndTime);
  FIELD(m_AdsDisabledPermanently);
  FIELD(m_TrialAdSkipTicketsHaveBeenReceived);
  FIELD(m_LastLevelWhereFinishChestForAdWasOffered);
  FIELD(m_PlayedBossLevelsCount);
  FIELD(playerProfileInfo);
  FIELD(tournamentsPlayerData);
  FIELD(carDatas);
  FIELD(carTireDatas);
  FIELD(carSkinDatas);
  FIELD(carNeonDatas);
  FIELD(profileAvatarData);
  FIELD(profileFrameData);
  FIELD(unlockableItemsUnlockPriorityOverridesData);
  FIELD(carUpgradeData);
  FIELD(receivedCarDetailsData);
  FIELD(hasNewCarDetails);
  FIELD(unlockProgress);
  FIELD(unlockChest);
  FIELD(bossData);
  FIELD(battlePassData);
  FIELD(specialLevelsPlayerData);
  FIELD(dailyQuestsPlayerData);
  FIELD(dailyDiscountsPlayerData);
  FIELD(specialOfferPlayerData);
  FIELD(noAdsFlowPlayerData);
  FIELD(storeProductsPlayerData);
  FIELD(m_BoostersChargesData);
  FIELD(playerAccount);
  FIELD(m_CurrentLevelIndex);
  FIELD(m_PlayedLevelsCount);
  FIELD(m_PlayedLevelsMainCount);
  FIELD(m_PlayedLevelsReserveCount);
  FIELD(m_PlayedSpecialLevelsCount);
  FIELD(adsSkipTicketAmount);
  FIELD(m_CurrencyAmount);
  FIELD(m_PremiumCurrencyAmount);
  FIELD(dailyChallengeStarAmount);
  FIELD(dailyChallengeCoinsAmount);
  FIELD(monthlyEventCurrency);
  FIELD(completedTutorials);
  FIELD(m_LastLevelIndexWhereBoostersScreenWasShown);
  FIELD(savedDataVersion);
  FIELD(timeOfGameFirstLaunch);
  FIELD(firstLaunchAppVersion);
  FIELD(abPersistentGroup);
  FIELD(m_IsPremium);
  FIELD(premiumActivationVersion);
  FIELD(isRateAppPopupWasShown);
  FIELD(m_LastRegularPlayedLevelInfo);
  FIELD(m_PlayerSkillCoefficient);
  FIELD(_liveOpsEventsSnapshots);
  FIELD(_secretBoxRewardsStateData);
  FIELD(_viewProcessorStateStorageDatas);
  FIELD(softNotificationsData);
  FIELD(socialNetworksPlayerData);
}

PlayerProfile::PlayerProfile() = default;
PlayerProfile::~PlayerProfile() = default;

void PlayerProfile::Put(engine::Ref<PlayerProfile> profile) {
  // Has to come before the move on the next line, which leaves the parameter empty.
  The::SetPlayerProfileLiveOps(profile);
  *current_ = std::move(profile);
}

// Qualified, since inside this function the bare name means the function itself and not the class.
engine::Ref<PlayerProfile> The::PlayerProfile() { return Velodash::PlayerProfile::Current(); }
// Calls the function above rather than constructing a profile: the result is the current one, seen
// as its Wallet part.
engine::Ref<Wallet> The::Wallet() { return PlayerProfile(); }
engine::Ref<PlayedLevels> The::PlayedLevels() { return PlayerProfile(); }

// The total rises for any type of level. A regular one also raises the main or the reserve
// counter, a special one the special counter, and a boss level nothing more.
void PlayerProfile::OnLevelCompleted(const PlayedLevelInfo& info) {
  engine::Ref<LevelEvents> events = The::LevelEvents();
  m_PlayedLevelsCount = SaturatingSum(m_PlayedLevelsCount, 1);
  if (info.levelType == ELevelType::Regular) {
    // A result without a place leaves the previous regular result standing, though the level is
    // still counted.
    if (info.playerPlaceInRace >= 1) m_LastRegularPlayedLevelInfo = info;
    int& counter = info.isOnMainLevelCounter ? m_PlayedLevelsMainCount : m_PlayedLevelsReserveCount;
    counter = SaturatingSum(counter, 1);
    // Carries the counter that was raised, not the total: going from 12 to 13 on the main counter
    // sends 13 and true. Listeners run before the Save() below.
    events->NumberOfCompletedRegularLevelsHasChanged.Invoke(counter, info.isOnMainLevelCounter);
  } else if (info.levelType == ELevelType::Special) {
    m_PlayedSpecialLevelsCount = SaturatingSum(m_PlayedSpecialLevelsCount, 1);
  }
  bossData->CupRewardAlreadyReceivedOnCurrentLevel = false;
  Save();
}

void PlayerProfile::OnTutorialShowed(ETutorialType tutorialType) {
  // Keeps the list free of duplicates, and a tutorial shown again causes no save.
  if (std::ranges::find(completedTutorials, tutorialType) != completedTutorials.end()) return;
  completedTutorials.push_back(tutorialType);
  Save();
}

bool PlayerProfile::AddLeaderboardsScore(int amount, ECurrencyIncomeSource source, int multiplier) {
  // Zero and negative amounts change nothing, save nothing and raise no event.
  if (amount <= 0) return false;
  // Read before AddScore, as the event reports the score from before the increase. Adding 0 is
  // there for the limiting to int.
  int before = SaturatingSum(playerAccount->Score(), 0);
  playerAccount->AddScore(amount);
  Save();
  // The multiplier is just passed on: the score rises by amount, whatever the multiplier is.
  The::AccountEvents()->LeaderboardsScoreAmountIncreased.Invoke(before, amount, source, multiplier);
  return true;
}

// ---- Items and marks ----

UnlockedItemData& PlayerProfile::GetUnlockedItemData(EUnlockableItemType type) {
  // Returns the profile's own lists by reference, so changes through the result change the
  // profile. There is no default, which lets a compiler warn when a new kind has no case.
  switch (type) {
    case EUnlockableItemType::Car:
      return carDatas;
    case EUnlockableItemType::Tire:
      return carTireDatas;
    case EUnlockableItemType::Skin:
      return carSkinDatas;
    case EUnlockableItemType::Neon:
      return carNeonDatas;
    case EUnlockableItemType::ProfileAvatar:
      return profileAvatarData;
    case EUnlockableItemType::ProfileFrame:
      return profileFrameData;
  }
  // Reached by a number that matches no case, for example one cast from damaged data.
  throw engine::RangeError("no items of kind " + std::to_string(int(type)));
}

bool PlayerProfile::IsAnyNotViewedItemInGarage() {
  // Avatars and frames are left out, so new ones don't mark the garage. The loop goes over
  // pointers to avoid copying the lists.
  for (const UnlockedItemData* items : {&carDatas, &carTireDatas, &carSkinDatas, &carNeonDatas}) {
    if (items->AnyReceivedButNotViewed()) return true;
  }
  // The flag alone isn't enough: there must also be a detail that can be applied. It is tested
  // first, so the helper isn't asked without it.
  return hasNewCarDetails && UpgradeCarHelper::ThereAreDetailsToApply();
}

void PlayerProfile::SetHideNoRewardAds(bool hide) {
  m_IsPremium = hide;
  // Remembers the app version in which this was turned on. Turning it off empties the field, and
  // turning it on again stores the version of that moment.
  premiumActivationVersion = hide ? engine::Device::Profile().version : "";
  Save();
}
void PlayerProfile::SetAbPersistentGroup(int group) {
  // 0 means that no group is set yet. Once there is one, any further call is refused with an
  // error, even with the same number, so a player stays in one group.
  if (abPersistentGroup != 0) {
    engine::LogError("can't set new ab persistent group. Already set.");
    return;
  }
  ForceSetAbPersistentGroup(group);
}

}  // namespace Ortavia::Velodash
