/*
 * Runs a monthly season from its activation to the handing out of what is left. OnInitialize
 * restores the saved data and the steps, and Run subscribes to the game's events while the season
 * is active. Begin marks the first start, and OnReset clears progress but carries some fields
 * over. At the end OnDeactivate swaps the subscriptions for a smaller set, and OnAllRewardsClaimed
 * closes the season. Changes to data_ and the steps last only once Save has written them.
 */
#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"

#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Level/GameMusicPlayer.h"
#include "Sources/game/MonthlyEvent/CollectablesLocator.h"
#include "Sources/game/MonthlyEvent/MonthlyEventViews.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Services/NotificationIntentHandler.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/storage/Preferences.h"

using engine::DateTime;
using engine::Preferences;
using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

/// Of the notification that reminds the player of the last day.
constexpr const char* NotificationIntentKey = "monthly_event";

REFLECT(LimitedDealState) {
  FIELD(slotIndex);
  FIELD(itemType);
  FIELD(reward);
  FIELD(tokenAmount);
  FIELD(purchaseType);
  FIELD(price);
  FIELD(durationMinutes);
  FIELD(isPurchased);
  FIELD(isViewed);
}
REFLECT(DefaultMonthlyEvent::PurchasedOfferData) {
  FIELD(offerId);
  FIELD(isPurchased);
}
REFLECT(DefaultMonthlyEvent::SlotWeightData) {
  FIELD(slotIndex);
  FIELD(itemType);
  FIELD(weight);
}
REFLECT(DefaultMonthlyEvent::Data) {
  FIELD(doubleTokensEndTime);
  FIELD(doubleTokensStartTime);
  FIELD(lastActivation15);
  FIELD(totalTokensCollected);
  FIELD(mainWindowShown);
  FIELD(stepsData);
  FIELD(eventStartedAtLevel);
  FIELD(offerAdsShowCount);
  FIELD(isOffersViewed);
  FIELD(notificationScheduled);
  FIELD(offersScreenWasShown);
  FIELD(lastX2CurrencyActivation);
  FIELD(starMultiplierBonusPoints);
  FIELD(purchasedOffers);
  FIELD(limitedDealsLastRefresh);
  FIELD(currentDeals);
  FIELD(slotWeights);
  FIELD(catchUpActivatedAt);
  FIELD(catchUpAnimationShown);
}
REFLECT(DefaultMonthlyEvent) { BASE(MonthlyEvent); }

// ---- What is kept ----

void DefaultMonthlyEvent::OnApplyConfig(const Ref<MonthlyEventConfigData>& config) {
  config_ = engine::As<DefaultMonthlyEventConfigData>(config);
  if (!config_) The::MiscLogger()->Error("[DefaultMonthlyEvent] Invalid config provided.");
}

// Reads config_ for the steps, so the config has to be applied first.
void DefaultMonthlyEvent::OnInitialize() {
  // The id is part of the key, so seasons with different ids do not share their data.
  storage_.emplace(The::MiscLogger(), "DefaultMonthlyEvent_" + Id() + "_Data", engine::json::Settings(),
                   RiruzuraVozav::Base::EJsonType::FieldByField);
  data_ = storage_->Get().value_or(Data());
  SetNotificationScheduled(data_.notificationScheduled);
  for (int i = 0; i < int(config_->stepsConfigs.size()); ++i) {
    _steps.push_back(engine::New<DefaultMonthlyEventStep>(config_, i));
    // Matched by index, not by position in the list. With data for steps 0 and 1 and three
    // configured steps, step 2 stays as it was created; data beyond the configured steps is
    // ignored, and the next Save drops it.
    auto stored = std::ranges::find(data_.stepsData, i, &DefaultMonthlyStepData::stepIndex);
    if (stored != data_.stepsData.end()) _steps.back()->FromData(*stored);
  }
  currentStep_ = FindCurrentStep();
  // This flag is not saved, so it is worked out again: a catch-up that had already ended before
  // loading is not reported twice.
  catchUpDeactivationReported_ = data_.catchUpActivatedAt && AllRegularStepsCompleted();
  if (State() == MonthlyEventState::PendingToClaim) MonthlyEventViews::Current().RegisterSeasonOver(this);
  if (IsActive()) Run();
}

void DefaultMonthlyEvent::Save() {
  // The steps hold the live state; stepsData is only their stored copy and is rebuilt each time.
  // The notification flag is fetched from the base class in the same way.
  data_.stepsData.clear();
  for (const Step& step : _steps) data_.stepsData.push_back(step->ToData());
  data_.notificationScheduled = NotificationScheduled();
  storage_->Set(data_, true);
}

void DefaultMonthlyEvent::MarkNotificationScheduled() {
  MonthlyEvent::MarkNotificationScheduled();
  Save();
}
void DefaultMonthlyEvent::MarkOffersScreenWasShown() {
  data_.offersScreenWasShown = true;
  // This call also saves, so the field above has to be set before it.
  MarkNotificationScheduled();
}

// Lies in Preferences as 1 or 0, outside data_, so OnReset has to clear it separately.
static std::string AnnouncementKey(const std::string& id) { return id + "-AnnouncementShown"; }
bool DefaultMonthlyEvent::AnnouncementShown() const { return Preferences::Whole(AnnouncementKey(Id())) == 1; }
void DefaultMonthlyEvent::SetAnnouncementShown(bool shown) {
  Preferences::SetWhole(AnnouncementKey(Id()), shown);
}
void DefaultMonthlyEvent::MarkAsShown() {
  SetAnnouncementShown(true);
  Set(data_.mainWindowShown, true);
}
void DefaultMonthlyEvent::ShowAnnounceIfNeeded() { MonthlyEventViews::Current().ShowAnnouncement(this); }

// ---- Its beginning ----

bool DefaultMonthlyEvent::IsInActivationWindow(DateTime now) const {
  // Both ends belong to the window. Without a valid config there is none.
  return config_ && config_->StartDate() <= now && now <= config_->EndDate();
}

void DefaultMonthlyEvent::OnActivate() {
  // Has to come before Begin, as it replaces data_, and Begin then writes the starting level into
  // it.
  OnReset();
  Begin();
}
void DefaultMonthlyEvent::OnContentBecameReady() {
  // Level 0 stands for a season that has not begun; any other value means Begin has run, and its
  // count must not rise again.
  if (data_.eventStartedAtLevel == 0) return Begin();
  Run();
  UnlockRewards();
}

/// For the first time.
void DefaultMonthlyEvent::Begin() {
  const std::string activationCount = EventActivationCountKey();
  Preferences::SetWhole(activationCount, Preferences::Whole(activationCount) + 1);
  data_.eventStartedAtLevel = The::PlayedLevels()->CurrentLevel();
  Run();
  UnlockRewards();
  TryActivateCatchUp();
  // Last, so that the starting level and whatever the calls above changed are stored together.
  Save();
}

void DefaultMonthlyEvent::Run() {
  // All of these go into listens_, which OnDeactivate empties in one go.
  for (const Step& step : _steps) {
    listens_.To<&DefaultMonthlyEvent::OnStepStateChanged>(step->OnStateChanged, this);
  }
  listens_.To<&DefaultMonthlyEvent::OnLevelStarting>(The::LevelEvents()->LevelStarting, this);
  listens_.To<&DefaultMonthlyEvent::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  listens_.To<&DefaultMonthlyEvent::OnItemReceived>(The::ItemEvents()->ItemReceived, this);
  listens_.To<&DefaultMonthlyEvent::OnStoreProductPurchased>(The::StoreEvents()->StoreProductPurchased, this);
  MonthlyEventViews::Current().RegisterRunning(this);
  if (const auto& intents = The::NotificationIntentHandler()) {
    intents->TryRegisterIntentHandler(NotificationIntentKey,
                                      engine::Bind<&DefaultMonthlyEvent::MarkNotificationScheduled>(this));
  }
  ActivateMusicOverride();
}

void DefaultMonthlyEvent::ActivateMusicOverride() {
  if (config_->musicOverrideId.empty()) return;
  if (const auto& music = The::GameMusicPlayer()) {
    music->ActivateMusicOverride(config_->musicOverrideId);
  } else {
    // The music player may not exist yet. The same method is called again when it is ready, and
    // then takes the first branch.
    listens_.To<&DefaultMonthlyEvent::ActivateMusicOverride>(The::ApplicationEvents()->GameMusicPlayerReady,
                                                             this);
  }
}

bool DefaultMonthlyEvent::IsUnlockableInRewards(EUnlockableItemType itemType, int itemId) const {
  return std::ranges::any_of(config_->AllPossibleRewards(), [&](const RewardItem& reward) {
    // The type and the id must both match; the id alone does not name an item.
    return reward.RewardItemType == ERewardItemType::UnlockableItem && reward.ItemType == itemType &&
           reward.ItemID == itemId;
  });
}

void DefaultMonthlyEvent::UnlockRewards() const {
  // Goes through all rewards that the config can give, not just those of the steps reached.
  for (const RewardItem& reward : config_->AllPossibleRewards()) {
    if (reward.RewardItemType == ERewardItemType::UnlockableItem) {
      UnlockItemTypeExtensions::GetPlayerProfileUnlockedItemsData(reward.ItemType).SetNew(reward.ItemID);
    }
  }
}

void DefaultMonthlyEvent::OnReset() {
  SetAnnouncementShown(false);
  SetNotificationScheduled(false);
  ConsumePendingVisualTokens();
  catchUpDeactivationReported_ = hasGivenLastRewards_ = false;
  // Double tokens and offers were paid for, and some counts are of all times.
  Data data;
  data.doubleTokensEndTime = data_.doubleTokensEndTime;
  data.doubleTokensStartTime = data_.doubleTokensStartTime;
  data.lastActivation15 = data_.lastActivation15;
  data.eventStartedAtLevel = data_.eventStartedAtLevel;
  data.isOffersViewed = data_.isOffersViewed;
  data.offerAdsShowCount = data_.offerAdsShowCount;
  data.purchasedOffers = data_.purchasedOffers;
  data_ = std::move(data);
  for (const Step& step : _steps) step->Reset();
  // Only after the steps are reset, or the old progress would decide which one is current.
  currentStep_ = FindCurrentStep();
  The::LiveEvents()->MonthlyEventRestarted.Invoke(config_->funnelId);
  UpdateSteps();
  Save();
}

// ---- In a race ----

void DefaultMonthlyEvent::OnLevelStarting(const StartingLevelInfo&) {
  CheckDoubleTokensExpired();
  ConsumePendingVisualTokens();
  rewardedOfferUsedThisLevel_ = 0;
  const Ref<LevelPrefabConfig>& level = LevelPrefabConfig::Current();
  // With no current level the controller is null, and the locator then does nothing.
  CollectablesLocator::LocateCollectables(level ? level->Get<CollectablesController>() : nullptr,
                                          SeasonSkin().collectablePrefab, config_->collectablesPerLevel);
}
void DefaultMonthlyEvent::OnLevelCompleted(bool) {
  CheckDoubleTokensExpired();
  rewardedOfferUsedThisLevel_ = 0;
}

// ---- Its end ----

bool DefaultMonthlyEvent::HasProgress() const {
  return AcquiredTokens() > 0 ||
         !std::ranges::all_of(_steps, &DefaultMonthlyEventStep::IsLocked, &Step::operator*);
}
bool DefaultMonthlyEvent::HasMeaningfulRewards() const {
  return The::Wallet()->MonthlyEventCurrency() > 0 ||
         std::ranges::any_of(_steps, [](const Step& step) { return step->CanCollect() && !step->IsFirst(); });
}

void DefaultMonthlyEvent::OnDeactivate() {
  listens_.Clear();
  for (const Step& step : _steps) {  // who looks at them just now may still collect
    // Replaces OnStepStateChanged, which went with the Clear above. A late collection still
    // updates the steps and is saved.
    listens_.To(step->OnStateChanged, {this, [this](const Step&) {
                                         UpdateSteps();
                                         Save();
                                       }});
  }
  if (const auto& intents = The::NotificationIntentHandler()) {
    // The handler is bound to this object, so it must not stay registered beyond the season.
    intents->UnregisterIntentHandler(NotificationIntentKey);
  }
  MonthlyEventViews::Current().UnregisterRunning();
  MonthlyEventViews::Current().RegisterSeasonOver(this);
  // A season without music of its own leaves the player alone.
  if (The::GameMusicPlayer() && !config_->musicOverrideId.empty()) {
    The::GameMusicPlayer()->DeactivateMusicOverride();
  }
}

void DefaultMonthlyEvent::OnAllRewardsClaimed() {
  // First, so that collecting the steps below does not set off the handler from OnDeactivate, with
  // a save for each step.
  listens_.Clear();
  MonthlyEventViews::Current().UnregisterSeasonOver();
  // ConvertEventCurrency sets the flag, so rewards settled there are not granted again.
  if (!hasGivenLastRewards_ && !HasMeaningfulRewards()) {  // else the player has them from its last window
    GrantUnclaimedRewards();
  }
  // After the grant, which picks its rewards by CanCollect and needs the steps still uncollected.
  for (const Step& step : _steps) step->TryCollect();
  Save();
  The::LiveEvents()->MonthlyEventAllRewardsClaimed.Invoke();
}

std::vector<RewardItem> DefaultMonthlyEvent::UnclaimedRewards() const {
  std::vector<RewardItem> rewards;
  for (const Step& step : _steps) {
    if (!step->CanCollect()) continue;
    try {
      // The repeatable step may have been earned several times over: a further count of 2 gives
      // its reward 3 times.
      const int times = 1 + (step->IsRepeatable() ? FurtherRewardsCount() : 0);
      for (int i = 0; i < times; ++i) rewards.push_back(step->GetRewardItem());
    } catch (const engine::StateError&) {
      The::MiscLogger()->Exception(std::current_exception(), "the end of " + Id());
    }
  }
  return rewards;
}
void DefaultMonthlyEvent::GrantUnclaimedRewards() const {
  for (const RewardItem& reward : UnclaimedRewards()) {
    // Season currency is left out, as it is worth something only through the conversion below.
    if (reward.RewardItemType != ERewardItemType::MonthlyEventCurrency)
      RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::MonthlyEvent, 1);
  }
}

int DefaultMonthlyEvent::ConvertedCurrencyAmount(int seasonCoins) const {
  // Rounds up in the player's favour: 5 coins at a rate of 0.5 make 2.5, so 3. The result is 64
  // bits wide until SaturatingSum brings it into range.
  return SaturatingSum(int64_t(std::ceil(config_->eventCurrencyConversionRate * float(seasonCoins))), 0);
}
void DefaultMonthlyEvent::ConvertEventCurrency(int coinsOfRewards) {
  hasGivenLastRewards_ = true;
  const Ref<Wallet> wallet = The::Wallet();
  // Read before the season currency is dropped below. The coins are summed first so that rounding
  // happens once: at 0.5, 3 in the wallet and 3 from rewards give 3, not 2 and 2.
  const int money = ConvertedCurrencyAmount(wallet->MonthlyEventCurrency() + coinsOfRewards);
  wallet->DropMonthlyEventCurrency(EMonthlyEventCurrencyOutcomeSource::MonthlyEventOverConversion);
  wallet->AddCurrency(money, ECurrencyIncomeSource::MonthlyEventOverConversion, -1);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
