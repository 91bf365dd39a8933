/*
 * Lists the fields of the feature records for reflection and implements the changes of booster
 * charges. Those changes have a fixed shape: a bad amount is refused before anything happens, the
 * stored number is replaced, and then listeners are told through the EventManager. Adding also
 * announces itself before the change. Setting an amount works out the difference and leaves the
 * rest to adding or spending.
 */
#include "Sources/game/PlayerProfile/FeatureRecords.h"

#include "Sources/game/PlayerProfile/Saturating.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"

namespace Ortavia::Velodash {

REFLECT(BoosterChargesAmountData) {
  FIELD(chargesAmount);
  FIELD(m_BoosterType);
}
REFLECT(BoostersChargesGameData) {
  FIELD(boostersChargesAmountData);
  FIELD(m_GotFreeNitroBooster);
}
REFLECT(SecretBoxRewardsStateData) {
  FIELD(IsFirstRewardGiven);
  FIELD(AvailableRewardIndices);
}
REFLECT(BossGameData) {
  FIELD(IsBossLevel);
  FIELD(CupsAmount);
  FIELD(TotalBossPassedCount);
  FIELD(CurrentBossIndex);
  FIELD(CurrentAttemptCount);
  FIELD(CupRewardAlreadyReceivedOnCurrentLevel);
}
REFLECT(SpecialLevelAvailabilityData) {
  FIELD(m_LevelID);
  FIELD(m_IsLevelAvailable);
  FIELD(m_IsLevelFinished);
  FIELD(m_WasViewed);
}
REFLECT(SpecialLevelRewardData) {
  FIELD(gameModeType);
  FIELD(watchedRewardedAdCount);
  FIELD(chestRewardIndexes);
  FIELD(mainRewardType);
  FIELD(mainRewardDataJson);
}
REFLECT(SpecialLevelsPlayerData) {
  FIELD(levelsAvailabilityData);
  FIELD(levelRewardByGameModeData);
  FIELD(announceWasPresented);
  FIELD(m_TimeOfLastAvailableLevelsWasReset);
}
REFLECT(ViewProcessorStateStorageData) {
  FIELD(ViewTypeName);
  FIELD(ShowCount);
  FIELD(LastShowLevel);
  FIELD(LastShowTimeString);
}
REFLECT(StoreProductsPlayerData) { FIELD(purchasedNonConsumable); }
REFLECT(SpecialOfferData) {
  FIELD(offerID);
  FIELD(startTime);
  FIELD(isOffertWasPresented);
  FIELD(lastSetEndTime);
  FIELD(skippedOfferCount);
  FIELD(offerStarted);
  FIELD(offerBought);
  FIELD(notViewedInStore);
  FIELD(activationTime);
  FIELD(offerActivated);
  FIELD(offerTimeStarted);
}
REFLECT(SpecialOffersPlayerData) { FIELD(specialOffersPlayerData); }
REFLECT(NoAdsFlowPlayerData) {
  FIELD(currentStep);
  FIELD(stepTwoImpressionsCount);
}
REFLECT(SoftNotificationsData) {
  FIELD(isFirstRequestWasShown);
  FIELD(lastShownTime);
  FIELD(showCount);
  FIELD(usedTriggers);
}
REFLECT(BattlePassGameData) {
  FIELD(seasonEndTime);
  FIELD(currentSeason);
  FIELD(currentExperience);
  FIELD(claimedFreeStages);
  FIELD(tutorialWasPresented);
  FIELD(seasonsStarted);
  FIELD(claimedPremiumStages);
}
REFLECT(ActiveQuestData) {
  FIELD(questID);
  FIELD(questRarity);
  FIELD(reward);
  FIELD(progress);
  FIELD(isCollected);
}
REFLECT(DailyQuestsPlayerData) {
  FIELD(activeQuestsData);
  FIELD(announceWasPresented);
  FIELD(timeOfLastAvailableQuestsWasReset);
  FIELD(questPoints);
  FIELD(isDailyChestCollected);
  FIELD(isAnyNotViewedQuest);
  FIELD(timeOfLastQuestsListReset);
}
REFLECT(ActiveOfferData) {
  FIELD(offerID);
  FIELD(rewards);
  FIELD(isCollected);
}
REFLECT(DailyDiscountsPlayerData) {
  FIELD(activeOffersData);
  FIELD(mainPrizeWasPresented);
  FIELD(lastTimeOffersWereReset);
  FIELD(isOffersWereViewedToday);
  FIELD(totalDaysPurchased);
  FIELD(isOfferWasPurchasedToday);
  FIELD(dailyPurchaseRewards);
}
REFLECT(LiveOpsEventSnapshot) {
  FIELD(Id);
  FIELD(EventId);
  FIELD(_startTime);
  FIELD(_endTime);
}

// The reference leads into the vector and is good only until the vector grows, so the callers use
// it within a single statement.
BoosterChargesAmountData& BoostersChargesGameData::Charges(EBoosterType type) {
  auto found = std::ranges::find(boostersChargesAmountData, type, &BoosterChargesAmountData::m_BoosterType);
  return found == boostersChargesAmountData.end() ? boostersChargesAmountData.emplace_back(0, type) : *found;
}

// Searches for itself instead of calling Charges, because a mere question must not add an entry to
// the profile.
int BoostersChargesGameData::GetBoosterChargesAmount(EBoosterType type) const {
  auto found = std::ranges::find(boostersChargesAmountData, type, &BoosterChargesAmountData::m_BoosterType);
  return found == boostersChargesAmountData.end() ? 0 : found->chargesAmount;
}

bool BoostersChargesGameData::AddBoosterCharges(EBoosterType type, int amount,
                                                EBoosterUnlockCurrencySource source) {
  // Zero and negative amounts end here, with no event and no new entry.
  if (amount <= 0) return false;
  engine::Ref<EventManager> events = The::EventManager();
  // Listeners get the amount from before the addition and what is about to be added, while the
  // stored number is still the old one. With 2 charges and 3 more, they are told 2 and 3.
  events->BoosterChargesIncoming.Invoke(type, GetBoosterChargesAmount(type), amount, source);
  // The amount is read again after the event, so a change made by a listener isn't overwritten
  // with an older number. The right side is evaluated first, before Charges may add the entry.
  // SaturatingSum stands in for a plain +, whose overflow would be undefined for int.
  int now = Charges(type).chargesAmount = SaturatingSum(GetBoosterChargesAmount(type), amount);
  events->BoostersChargesAmountChanged.Invoke(type, now);
  return true;
}

bool BoostersChargesGameData::SpendBoosterCharges(EBoosterType type, int amount) {
  int before = GetBoosterChargesAmount(type);
  // All or nothing: with 2 charges, a request for 3 takes none. A booster without an entry has 0
  // and so refuses every amount.
  if (amount <= 0 || amount > before) return false;
  // Passing the check means that at least one charge exists, so Charges finds an entry here and
  // doesn't create one. An entry that falls to 0 stays in the list.
  Charges(type).chargesAmount = before - amount;
  engine::Ref<EventManager> events = The::EventManager();
  events->BoostersChargesAmountChanged.Invoke(type, before - amount);
  // The amount passed is the one from before: spending 2 of 5 first reports 3 as the new amount,
  // then 5 and 2 here. The record already holds 3 during both events.
  events->BoosterChargesSpent.Invoke(type, before, amount);
  return true;
}

// Raises the same events as a normal gain or loss. From 2 to 5 it adds 3, and from 5 to 3 it
// spends 2.
void BoostersChargesGameData::SetBoosterCharges(EBoosterType type, int amount,
                                                EBoosterUnlockCurrencySource source) {
  int now = GetBoosterChargesAmount(type);
  if (now < amount) {
    AddBoosterCharges(type, amount - now, source);
  } else {
    // The source plays no part on the way down. An equal amount arrives as 0 and is refused, so
    // nothing is raised. A negative target asks for more than there is, and the charges stay
    // unchanged.
    SpendBoosterCharges(type, now - amount);
  }
}

}  // namespace Ortavia::Velodash
