/*
 * Takes one special offer through its runs: it waits for the start conditions, starts a run, ends
 * it and waits for the delay before the next. Initialize() must come first, as it creates the
 * popup controller and the stop checker and connects timers and conditions to the methods here.
 * The player's record tells whether a run is on, even across sessions, while isActive_ tells
 * whether this object has set it going; RefreshState() brings the two together. An end stops the
 * run, writes the record and then tells the listeners, in that order.
 */
#include "Sources/game/SpecialOffers/SpecialOfferImplementationBase.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersStartOrders.h"
#include "Sources/game/SpecialOffers/StartConditions/SpecialOfferStartConditionsChecker.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "engine/core/Format.h"

using engine::New;
using engine::Ref;

namespace Ortavia::Velodash {

using Offer = SpecialOfferImplementationBase;
using EndReason = ESpecialOfferEndReason;

static SpecialOffersPlayerData& Records() { return The::PlayerProfile()->SpecialOfferPlayerData(); }

Offer::SpecialOfferImplementationBase(
    Ref<SpecialOfferConfig> config, Ref<RewardItemsUIContentConfig> rewardItemsUIContentConfig,
    Ref<SpecialOffersStartOrderImplementationBase> specialOffersStartOrderImplementation)
    : _rewardItemsUIContentConfig(std::move(rewardItemsUIContentConfig)),
      _config(std::move(config)),
      _specialOffersStartOrderImplementation(std::move(specialOffersStartOrderImplementation)),
      _unixTimeProvider(UnixTimeProvider::Instance()),
      _specialOfferTimer(New<SpecialOfferTimer>(_unixTimeProvider)),
      _specialOfferReactivationTimer(New<SpecialOfferTimer>(_unixTimeProvider)),
      _startConditionsChecker(
          New<SpecialOfferStartConditionsChecker>(_config->data.startConditionsGroups.data)) {
  for (const ReactiveConditionWrapper& wrapper : _config->data.stopConditions) {
    // Empty wrappers are dropped here, so the loops over _stopConditions can call each condition
    // without a check.
    if (wrapper.condition) _stopConditions.push_back(wrapper.condition);
  }
}

void Offer::Initialize() {
  OfferPopupController =
      New<SpecialOfferPopupController>(_config->ID(), _rewardItemsUIContentConfig, PopupOptions());
  _specialOfferTimer->TimeIsOut.Subscribe<&Offer::OnTimeIsOut>(this);
  _specialOfferReactivationTimer->TimeIsOut.Subscribe<&Offer::TryStartSpecialOffer>(this);
  _startConditionsChecker->Init(_config, _unixTimeProvider);
  _startConditionsChecker->AllConditionsAreMet.Subscribe<&Offer::TryStartSpecialOffer>(this);
  for (const auto& condition : _stopConditions) condition->Init();
  _stopConditionsChecker = New<ReactiveConditionsChecker>(_stopConditions, false);
  _stopConditionsChecker->OnAnyConditionIsMet.Subscribe<&Offer::HandleOnAnyStopConditionIsMet>(this);
}

void Offer::Dispose() {
  // Set before anything else, so IsStarted() and the availability checks are false from here on.
  // The record isn't touched: a run that was on stays marked as started and can be resumed from
  // it.
  if (std::exchange(_isDisposed, true)) return;
  StopRun();
  _specialOfferReactivationTimer->Stop();
  _startConditionsChecker->Dispose();
  _stopConditionsChecker->Dispose();
  for (const auto& condition : _stopConditions) condition->Dispose();
  The::ViewTriggerService()->UnregisterView(GetViewType());
}

// ---- What it is now ----

const SpecialOffersPlayerData::SpecialOfferData* Offer::Record() const {
  return Records().GetSpecialOfferPlayerData(_config->ID());
}
int64_t Offer::RunEnd() const {
  // Needs a record. The end is computed from start and duration and not saved: a start at 1000
  // with 3600 seconds gives 4600.
  return Record()->startTime + _config->GetShowDurationInSeconds(Record()->skippedOfferCount);
}

bool Offer::IsStarted() const {
  // Reads the saved state, so it can be true while isActive_ is still false, before the run has
  // been resumed.
  return !_isDisposed && _config->data.isEnabled && Record() && Record()->offerStarted;
}
bool Offer::IsHiddenAvailable() const {
  return !_isDisposed && _config->data.isEnabled && _config->data.isHiddenAlwaysAvailable;
}
bool Offer::IsCanBeShownAtStartup() const {
  return _unixTimeProvider->IsTimeReceived() && _config->data.showAtStartup && IsStarted() &&
         !OfferPopupController->WasPopupShown();
}

static bool IsBoughtForGood(EProductName name) {
  const Ref<IAPProductDefinition> product = The::StoreProductManager()->GetProduct(name);
  // Either source is enough. When the store has no such product, the profile alone decides.
  return (product && product->IsPurchased()) ||
         The::PlayerProfile()->StoreProductsPlayerData().IsNonConsumablePurchased(name);
}
bool Offer::IsSpecialOfferAvailable() const {
  if (_isDisposed || !_config->data.isEnabled || IsBoughtForGood(_config->data.productStoreName))
    return false;
  const auto* record = Record();
  // An offer that hasn't been active yet passes, whatever its repeat rule says; otherwise one that
  // doesn't repeat could not have its first run.
  if (record && record->WasTheOfferActiveAtLeastOnce() &&
      !_config->CheckForReactivationAvailability(record->skippedOfferCount, record->offerBought)) {
    return false;
  }
  return _config->CheckOfferAvailabilityConditions();
}
bool Offer::IsOfferWasNotShownOrCanBeRepeated() const {
  const auto* record = Record();
  return !record || _config->IsCanBeShownAgain(_unixTimeProvider->UnixTime(), record->lastSetEndTime,
                                               record->offerBought, record->skippedOfferCount);
}
bool Offer::IsSpecialOfferReadyToBeStarted() const {
  // Whether the time has been received is asked first, because the repeat delay below is measured
  // against it.
  if (!_unixTimeProvider->IsTimeReceived() || IsStarted() || !IsSpecialOfferAvailable() ||
      !IsOfferWasNotShownOrCanBeRepeated()) {
    return false;
  }
  // A run without any time would end and begin again with each frame.
  if (_config->GetShowDurationInSeconds(Record() ? Record()->skippedOfferCount : 0) <= 0) return false;
  return _startConditionsChecker->AreAllMet();  // others ask this before the offer itself has its turn
}

engine::TimeSpan Offer::GetTimeLeft() const {
  return engine::TimeSpan::FromSeconds(double(_specialOfferTimer->LeftTime()));
}
std::string Offer::GetTimeLeftText() const {
  // 3725 seconds give "1:02:05". Hours don't wrap into days, so 90000 gives "25:00:00".
  const int64_t left = isActive_ ? _specialOfferTimer->LeftTime() : 0;
  if (left <= 0) return "";
  return engine::Format("{0}:{1:D2}:{2:D2}", left / 3600, left / 60 % 60, left % 60);
}

// ---- A run ----

void Offer::RefreshState() {
  if (IsStarted()) {
    // Comes before the look at the time, so an offer that is no longer available ends as Disabled
    // even if its time has run out as well.
    if (!IsSpecialOfferAvailable()) return HandleOnSpecialOfferEnded(EndReason::Disabled);
    if (_unixTimeProvider->UnixTime() < RunEnd()) return EnsureSpecialOfferIsStarted();
    // Goes on to TryStartSpecialOffer() afterwards, since the delay may have passed too while the
    // game was closed.
    HandleOnSpecialOfferEnded(EndReason::TimeOut);
  }
  TryStartSpecialOffer();
}

void Offer::TryStartSpecialOffer() {
  if (!IsSpecialOfferReadyToBeStarted()) {
    // A delay that still runs needs a timer to try again. Where something else is missing, this
    // call sets none.
    if (!IsOfferWasNotShownOrCanBeRepeated()) TryStartOfferReactivationTimer();
    return;
  }
  // Without a start order, offers don't wait for one another.
  if (_specialOffersStartOrderImplementation &&
      !_specialOffersStartOrderImplementation->CheckOfferStartOrder(_config->ID())) {
    return;
  }
  // The record has to be written first: EnsureSpecialOfferIsStarted() calls RunEnd(), which reads
  // the start time from it.
  Records().SetSpecialOfferStarted(_config->ID(), _unixTimeProvider->UnixTime(), _config->data.showInStore);
  EnsureSpecialOfferIsStarted();
  SetRewardsAsNotViewed();
}

void Offer::EnsureSpecialOfferIsStarted() {
  // RefreshState() may come here repeatedly during a run; listeners are to hear of the start once.
  if (isActive_) return;
  _startConditionsChecker->Disable();
  _specialOfferReactivationTimer->Stop();
  _specialOfferTimer->Stop();
  // An absolute time, so a resumed run ends when it would have ended without the break.
  _specialOfferTimer->Start(RunEnd());
  // Set before anyone is told, so that a listener which asks for GetTimeLeftText() gets the
  // running time and not an empty text.
  isActive_ = true;
  _onEnabled(Ref<IOfferDisplayableInOfferScreenSlot>(this));
  The::StoreEvents()->SpecialOfferStarted.Invoke(_config->ID());
  The::ViewTriggerService()->RegisterView(GetViewType(), Ref<IViewExecutor>(this));
  _stopConditionsChecker->Enable();  // it may end the run at once
  // Asked again because HandleOnAnyStopConditionIsMet() may have run inside Enable(); the popup
  // controller must not hear of a start after the end.
  if (isActive_) OfferPopupController->OnSpecialOfferStarted();
}

void Offer::HandleOnAnyStopConditionIsMet() {
  // A condition that is met outside a run must not write an end into the record.
  if (IsStarted()) HandleOnSpecialOfferEnded(EndReason::Stopped);
}

void Offer::HandleOnSpecialOfferEnded(EndReason endReason) {
  // Comes first, so that neither the timer nor a stop condition can end the same run a second time
  // while the rest is done.
  StopRun();
  // The earlier of the two times. A run due to end at 4600 that is found at 9000 is saved with
  // 4600, so a delay of 3600 is over at 8200 and the offer may return at once. One stopped at 2000
  // is saved with 2000.
  Records().SetSpecialOfferSkipped(_config->ID(), std::min(RunEnd(), _unixTimeProvider->UnixTime()), true);
  if (!KeepsViewAfterEnd()) {
    The::ViewTriggerService()->Reset(GetViewType());
    The::ViewTriggerService()->UnregisterView(GetViewType());
  }
  TellOfEnd(endReason);
}

// Doesn't ask whether a run is on, because an offer with isHiddenAlwaysAvailable can be bought
// outside of one.
void Offer::OnBoughtSpecialOffer() {
  StopRun();
  Records().SetSpecialOfferBought(_config->ID(),
                                  TimeProviderExtensions::DateTimeOrUtcNow(*_unixTimeProvider).UnixSeconds());
  TellOfEnd(EndReason::Bought);
}

void Offer::StopRun() {
  // Leaves the reactivation timer alone, as that belongs to the time between runs; Dispose() stops
  // it separately.
  isActive_ = false;
  _specialOfferTimer->Stop();
  _startConditionsChecker->Disable();
  _stopConditionsChecker->Disable();
}
void Offer::TellOfEnd(EndReason endReason) {
  // Both callers have written the record by now. The reactivation timer comes last and depends on
  // that, since it isn't started while IsStarted() is true.
  OnSpecialOfferEnded();
  _disabled(Ref<IOfferDisplayableInOfferScreenSlot>(this));
  The::StoreEvents()->SpecialOfferEnded.Invoke(_config->ID(), endReason);
  TryStartOfferReactivationTimer();
}

/// Also when the delay is over already: then it may start in the next frame.
void Offer::TryStartOfferReactivationTimer() {
  const auto* record = Record();
  if (!_unixTimeProvider->IsTimeReceived() || !record || IsStarted() || !IsSpecialOfferAvailable()) return;
  const auto time =
      _config->TryGetReactivationTime(record->lastSetEndTime, record->offerBought, record->skippedOfferCount);
  // Stopped even if no new time follows, so that an earlier deadline can't fire any more.
  _specialOfferReactivationTimer->Stop();
  if (time) _specialOfferReactivationTimer->Start(*time);
}

void Offer::SetRewardsAsNotViewed() {
  bool isAnyNew = false;
  for (const SpecialOfferRewardItem& reward : _config->data.rewards) {
    // Items that the player already has are not marked as new again.
    if (reward.RewardItemType != ERewardItemType::UnlockableItem ||
        UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID)) {
      continue;
    }
    The::PlayerProfile()->GetUnlockedItemData(reward.ItemType).SetNew(reward.ItemID);
    isAnyNew = true;
  }
  // One save for all items, and none if nothing was marked.
  if (isAnyNew) The::PlayerProfile()->Save();
}

// ---- For the player ----

void Offer::ShowSpecialOfferPopup(EPopupShowingContexts popupShowingContext, bool manual) {
  // The task is let go: the caller continues without waiting for the popup or its result.
  OfferPopupController->ShowPopup(popupShowingContext, manual).Forget();
}
engine::Task<bool> Offer::ExecuteView() {
  // The view may stay registered after a run when KeepsViewAfterEnd() says so, hence the test of
  // isActive_.
  if (!isActive_ || !IsSpecialOfferAvailable() || IsPopupAlreadyPresentedInCurrentLifecycle())
    co_return false;
  co_return co_await OfferPopupController->ShowPopup(EPopupShowingContexts::All, false);
}
void Offer::BuySpecialOffer(const engine::Action<bool>& onCompleted) {
  // Neither the run nor the record changes here; OnBoughtSpecialOffer() takes care of both.
  The::StoreProductManager()->PurchaseProduct(_config->data.productStoreName, onCompleted);
}
Ref<OfferScreenSlotButtonParameters> Offer::GetOfferScreenSlotButtonParameters() {
  return New<SpecialOfferScreenSlotButtonParameters>(Ref<Offer>(this));
}

}  // namespace Ortavia::Velodash
