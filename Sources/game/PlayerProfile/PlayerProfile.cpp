#include "Sources/game/PlayerProfile/PlayerProfile.h"

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventSnapshot.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "engine/host/Device.h"

namespace Ortavia::Velodash {

REFLECT(PlayedLevelInfo) {
  FIELD(levelType);
  FIELD(carsNumberInRace);
  FIELD(playerPlaceInRace);
  FIELD(isOnMainLevelCounter);
}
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

engine::Ref<PlayerProfile> The::PlayerProfile() { return Velodash::PlayerProfile::Current(); }

// ---- Levels ----

void PlayerProfile::SetCurrentLevelIndex(int levelIndex) {
  m_CurrentLevelIndex = levelIndex;
  Save();
}

void PlayerProfile::OnLevelCompleted(const PlayedLevelInfo& info) {
  engine::Ref<LevelEvents> events = The::LevelEvents();
  m_PlayedLevelsCount = SaturatingSum(m_PlayedLevelsCount, 1);
  if (info.levelType == ELevelType::Regular) {
    if (info.playerPlaceInRace >= 1) m_LastRegularPlayedLevelInfo = info;
    int& counter = info.isOnMainLevelCounter ? m_PlayedLevelsMainCount : m_PlayedLevelsReserveCount;
    counter = SaturatingSum(counter, 1);
    events->NumberOfCompletedRegularLevelsHasChanged.Invoke(counter, info.isOnMainLevelCounter);
  } else if (info.levelType == ELevelType::Special) {
    m_PlayedSpecialLevelsCount = SaturatingSum(m_PlayedSpecialLevelsCount, 1);
  }
  bossData.CupRewardAlreadyReceivedOnCurrentLevel = false;
  Save();
}

void PlayerProfile::SetCompletedLevelsCount(int count) {
  m_PlayedLevelsCount = m_PlayedLevelsMainCount = m_PlayedLevelsReserveCount = count;
  m_PlayedSpecialLevelsCount = std::min(m_PlayedSpecialLevelsCount, count);
  The::LevelEvents()->NumberOfCompletedRegularLevelsHasChanged.Invoke(count, true);
  Save();
}

void PlayerProfile::OnTutorialShowed(ETutorialType tutorialType) {
  if (std::ranges::find(completedTutorials, tutorialType) != completedTutorials.end()) return;
  completedTutorials.push_back(tutorialType);
  Save();
}

// ---- Balances ----

template <class Incoming, class Changed>
bool PlayerProfile::Add(int& balance, int amount, Incoming incoming, const Changed& changed) {
  if (amount <= 0) return false;
  incoming(balance);
  balance = SaturatingSum(balance, amount);
  Save();
  changed.Invoke(balance);
  return true;
}
template <class Outcoming, class Changed>
bool PlayerProfile::Spend(int& balance, int amount, Outcoming outcoming, const Changed& changed) {
  if (amount <= 0 || amount > balance) return false;
  outcoming(balance);
  balance -= amount;
  Save();
  changed.Invoke(balance);
  return true;
}

bool PlayerProfile::AddCurrency(int amount, ECurrencyIncomeSource source, int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      m_CurrencyAmount, amount,
      [&](int before) {
        events->PlayerCurrencyIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->PlayerCurrencyAmountChanged);
}
bool PlayerProfile::TrySpendCurrency(int amount, ECurrencyOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      m_CurrencyAmount, amount,
      [&](int before) { events->PlayerCurrencyOutcoming.Invoke(before, amount, source); },
      events->PlayerCurrencyAmountChanged);
}
bool PlayerProfile::AddPremiumCurrency(int amount, EPremiumCurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      m_PremiumCurrencyAmount, amount,
      [&](int before) { events->PremiumCurrencyIncoming.Invoke(before, amount, source); },
      events->PlayerPremiumCurrencyAmountChanged);
}
bool PlayerProfile::TrySpendPremiumCurrency(int amount, EPremiumCurrencyOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      m_PremiumCurrencyAmount, amount,
      [&](int before) { events->PremiumCurrencyOutcoming.Invoke(before, amount, source); },
      events->PlayerPremiumCurrencyAmountChanged);
}
bool PlayerProfile::AddAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      adsSkipTicketAmount, amount,
      [&](int before) { events->PlayerAdsSkipTicketIncoming.Invoke(before, amount, source); },
      events->PlayerAdsSkipTicketAmountChanged);
}
bool PlayerProfile::TrySpendAdsSkipTicket(int amount, EAdsSkipTicketOutcomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Spend(
      adsSkipTicketAmount, amount,
      [&](int before) { events->PlayerAdsSkipTicketOutcoming.Invoke(before, amount, source); },
      events->PlayerAdsSkipTicketAmountChanged);
}
bool PlayerProfile::AddMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource source,
                                            int multiplier) {
  engine::Ref<LiveEvents> events = The::LiveEvents();
  return Add(
      monthlyEventCurrency, amount,
      [&](int before) { events->MonthlyEventCurrencyIncoming.Invoke(before, amount, source, multiplier); },
      events->MonthlyEventCurrencyAmountChanged);
}
bool PlayerProfile::TrySpendMonthlyEventCurrency(int amount, EMonthlyEventCurrencyOutcomeSource source) {
  engine::Ref<LiveEvents> events = The::LiveEvents();
  return Spend(
      monthlyEventCurrency, amount,
      [&](int before) { events->MonthlyEventCurrencyOutcoming.Invoke(before, amount, source); },
      events->MonthlyEventCurrencyAmountChanged);
}
bool PlayerProfile::DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource source) {
  return TrySpendMonthlyEventCurrency(monthlyEventCurrency, source);
}
bool PlayerProfile::AddDailyChallengeStars(int amount, ECurrencyIncomeSource source,
                                           int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      dailyChallengeStarAmount, amount,
      [&](int before) {
        events->DailyChallengeStarsIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->DailyChallengeStarsAmountChanged);
}
bool PlayerProfile::AddDailyChallengeCoins(int amount, ECurrencyIncomeSource source,
                                           int carBonusMultiplierApplied) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  return Add(
      dailyChallengeCoinsAmount, amount,
      [&](int before) {
        events->DailyChallengeCoinsIncoming.Invoke(before, amount, source, carBonusMultiplierApplied);
      },
      events->DailyChallengeCoinsAmountChanged);
}
void PlayerProfile::ResetDailyChallengeStars(ECurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  events->DailyChallengeStarsIncoming.Invoke(dailyChallengeStarAmount, 0, source, -1);
  dailyChallengeStarAmount = 0;
  Save();
  events->DailyChallengeStarsAmountChanged.Invoke(0);
}
void PlayerProfile::ResetDailyChallengeCoins(ECurrencyIncomeSource source) {
  engine::Ref<CurrencyEvents> events = The::CurrencyEvents();
  events->DailyChallengeCoinsIncoming.Invoke(dailyChallengeCoinsAmount, 0, source, -1);
  dailyChallengeCoinsAmount = 0;
  Save();
  events->DailyChallengeCoinsAmountChanged.Invoke(0);
}
bool PlayerProfile::AddLeaderboardsScore(int amount, ECurrencyIncomeSource source, int multiplier) {
  if (amount <= 0) return false;
  int before = SaturatingSum(playerAccount.Score(), 0);
  playerAccount.AddScore(amount);
  Save();
  The::AccountEvents()->LeaderboardsScoreAmountIncreased.Invoke(before, amount, source, multiplier);
  return true;
}

/// What is missing to the wanted balance is added, what is too much is spent.
static bool SetBalance(int balance, int wanted, auto add, auto spend) {
  if (wanted < 0) return false;
  return wanted < balance ? spend(balance - wanted) : add(SaturatingSum(wanted, -int64_t(balance)));
}
bool PlayerProfile::TrySetCurrency(int amount, ECurrencyIncomeSource income, ECurrencyOutcomeSource outcome) {
  return SetBalance(
      m_CurrencyAmount, amount, [&](int more) { return AddCurrency(more, income, -1); },
      [&](int less) { return TrySpendCurrency(less, outcome); });
}
bool PlayerProfile::TrySetPremiumCurrency(int amount, EPremiumCurrencyIncomeSource income,
                                          EPremiumCurrencyOutcomeSource outcome) {
  return SetBalance(
      m_PremiumCurrencyAmount, amount, [&](int more) { return AddPremiumCurrency(more, income); },
      [&](int less) { return TrySpendPremiumCurrency(less, outcome); });
}
bool PlayerProfile::TrySetAdsSkipTicket(int amount, EAdsSkipTicketIncomeSource income,
                                        EAdsSkipTicketOutcomeSource outcome) {
  return SetBalance(
      adsSkipTicketAmount, amount, [&](int more) { return AddAdsSkipTicket(more, income); },
      [&](int less) { return TrySpendAdsSkipTicket(less, outcome); });
}
bool PlayerProfile::TrySetMonthlyEventCurrency(int amount, EMonthlyEventCurrencyIncomeSource income,
                                               EMonthlyEventCurrencyOutcomeSource outcome) {
  return SetBalance(
      monthlyEventCurrency, amount, [&](int more) { return AddMonthlyEventCurrency(more, income, -1); },
      [&](int less) { return TrySpendMonthlyEventCurrency(less, outcome); });
}

// ---- Items and marks ----

UnlockedItemData& PlayerProfile::GetUnlockedItemData(EUnlockableItemType type) {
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
  throw engine::RangeError("no items of kind " + std::to_string(int(type)));
}

bool PlayerProfile::IsAnyNotViewedItemInGarage() {
  for (const UnlockedItemData* items : {&carDatas, &carTireDatas, &carSkinDatas, &carNeonDatas}) {
    if (items->AnyReceivedButNotViewed()) return true;
  }
  return UpgradeCarHelper::ThereAreDetailsToApply();
}
int PlayerProfile::GetPremiumCarsCount() const {
  return int(std::ranges::count_if(carDatas.ReceivedIDs(), [](int id) {
    return UnlockCommonHelper::IsPremium(EUnlockableItemType::Car, id);
  }));
}
int PlayerProfile::GetMaxLevelCarsCount() const {
  return int(
      std::ranges::count_if(carDatas.ReceivedIDs(), &UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded));
}

void PlayerProfile::SetHideNoRewardAds(bool hide) {
  m_IsPremium = hide;
  premiumActivationVersion = hide ? engine::Device::Profile().version : "";
  Save();
}
void PlayerProfile::SetAbPersistentGroup(int group) {
  if (abPersistentGroup != 0) {
    engine::LogError("can't set new ab persistent group. Already set.");
    return;
  }
  ForceSetAbPersistentGroup(group);
}

}  // namespace Ortavia::Velodash
