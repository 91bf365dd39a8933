/*
 * Runs the daily offers and the purchase calendar on top of PeriodicFeature, with rules from the
 * parameters asset and progress in the player's profile. BeginPeriod() makes the period's offers;
 * CompleteOffer() marks one as collected and, if it counts for the calendar, gives the next day's
 * reward. Both change the profile, save it and only then raise their event, so that listeners find
 * the new state.
 */
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Actors/Car/PlayerCarVisualRefreshUtility.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/DailyEvents.h"

using engine::Ref;

namespace Ortavia::Velodash {

static DailyDiscountsPlayerData& Progress() { return The::PlayerProfile()->DailyDiscountsPlayerData(); }
static const DailyDiscountsParameters::Data& Rules() { return The::DailyDiscountsParameters()->data; }

DailyDiscountsManager::DailyDiscountsManager(Ref<UnixTimeProvider> unixTimeProvider)
    : PeriodicFeature(std::move(unixTimeProvider)) {}

bool DailyDiscountsManager::IsDailyDiscountsEnabled() { return Rules().isDailyDiscountsEnabled; }
bool DailyDiscountsManager::IsDailyDiscountsAvailable() {
  return IsDailyDiscountsEnabled() && The::PlayerProfile()->CompletedRegularAndBossLevelsCount() >=
                                          Rules().numberOfCompletedLevelsRequiredToUnlockDailyDiscounts;
}

int64_t DailyDiscountsManager::PeriodLength() const { return Rules().offersRefreshInterval; }
// With a reset at 1000, a period of 86400 and the time at 80000, 7400 seconds are left. Zero or
// less means that the period is over.
int64_t DailyDiscountsManager::TimeLeftToOffersReset() const {
  return Progress().lastTimeOffersWereReset + PeriodLength() - CurrentTime();
}

void DailyDiscountsManager::OnTimeWasSynced() { The::DailyEvents()->DailyDiscountsTimeWasSynced.Invoke(); }

// ---- The offers ----

static std::vector<RewardItem> WithoutChance(std::vector<RewardItem> rewards) {
  // Changes the parameter's own copy, so the rewards in the shared config keep their element of
  // chance for the next draw.
  for (RewardItem& reward : rewards) RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(reward);
  return rewards;
}

// Chance is settled here and the result stored with the offer, so that the rewards shown stay the
// same for the whole period. Offers that are switched off get no entry.
void DailyDiscountsManager::BeginPeriod(int64_t currentTime) {
  Progress().ResetActiveOffers(currentTime);
  for (const Ref<DailyDiscountOfferConfig>& offer : The::DailyDiscountsParameters()->dailyDiscountOffers) {
    if (offer->isEnabled)
      Progress().activeOffersData.push_back(
          {.offerID = offer->ID(), .rewards = WithoutChance(offer->rewards)});
  }
  Progress().isOffersWereViewedToday = false;
  The::PlayerProfile()->Save();
  The::DailyEvents()->DailyDiscountsOffersWereReset.Invoke();
}

bool DailyDiscountsManager::IsOffersWereViewedToday() const { return Progress().isOffersWereViewedToday; }
void DailyDiscountsManager::SetOffersViewed() {
  Progress().isOffersWereViewedToday = true;
  The::PlayerProfile()->Save();
}

bool DailyDiscountsManager::CompleteOffer(int offerID) {
  // Asked before GiveDay(), which sets the very flag that makes BringsDay() say no.
  const bool isDailyPurchaseRewardReceived = BringsDay(offerID);
  if (isDailyPurchaseRewardReceived) GiveDay();
  Progress().SetOfferIsCollected(offerID);
  The::PlayerProfile()->Save();
  The::DailyEvents()->DailyDiscountsOfferRewardsClaimed.Invoke(offerID);
  return isDailyPurchaseRewardReceived;
}

// ---- The calendar ----

int DailyDiscountsManager::NumberOfDailyPurchaseRewardDays() {
  return int(Rules().dailyPurchaseRewards.size());
}

// Though const, this may write to the profile and save it. With 5 rewards stored and 7 in the
// rules, those at 5 and 6 are drawn and appended; the first five stay as they were. A calendar
// that got shorter in the rules isn't cut here.
const std::vector<RewardItem>& DailyDiscountsManager::DailyPurchaseRewards() const {
  std::vector<RewardItem>& own = Progress().dailyPurchaseRewards;
  const std::vector<RewardItem>& all = Rules().dailyPurchaseRewards;
  if (own.size() < all.size()) {  // the calendar may have grown since the player got his
    const auto missing = WithoutChance({all.begin() + std::ssize(own), all.end()});
    own.insert(own.end(), missing.begin(), missing.end());
    The::PlayerProfile()->Save();
  }
  return own;
}

bool DailyDiscountsManager::BringsDay(int offerID) const {
  if (Progress().isOfferWasPurchasedToday) return false;
  // Keeps the index in GiveDay() within the list: with 7 rewards, the last day given is at index
  // 6, and a total of 7 ends the calendar.
  if (Progress().totalDaysPurchased >= NumberOfDailyPurchaseRewardDays()) return false;
  const auto offer = The::DailyDiscountsParameters()->GetDailyDiscountOfferConfigByID(offerID);
  return offer && (!offer->isFree || Rules().takeIntoAccountWatchingAdForDailyPurchaseReward);
}

void DailyDiscountsManager::GiveDay() {
  // Read before the total goes up: a total of 2 gives the third reward and then becomes 3. It is a
  // copy, so changes to the list while the reward is given don't touch it.
  const RewardItem reward = DailyPurchaseRewards()[size_t(Progress().totalDaysPurchased)];
  Progress().isOfferWasPurchasedToday = true;
  ++Progress().totalDaysPurchased;
  RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::DailyDiscounts, 1);
  const bool isCar =
      reward.RewardItemType == ERewardItemType::UnlockableItem && reward.ItemType == EUnlockableItemType::Car;
  // A car as reward can change what the player's car should look like, but there may be no car in
  // the scene.
  if (isCar && The::PlayerCar())
    PlayerCarVisualRefreshUtility::RefreshCarVisual(The::PlayerCar(), nullptr, {});
}

}  // namespace Ortavia::Velodash
