/*
 * Gives a reward for a watched ad or for skip tickets, and keeps the button's look in step with
 * both. The ads required, those watched and the tickets held make the price, which also decides
 * how a click pays. While enabled, the button listens for ticket changes and keeps asking whether
 * an ad is ready. A click spends tickets at once, or shows an ad and waits for the event of its
 * closing; either way the reward callback gets the answer. Init has to come first, as nothing is
 * polled or reported without a placement.
 */
#include "Sources/game/UI/Utils/RewardedButton.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RewardedButton) {
  BASE(AnimatedButton);
  FIELD(noMoneyPrefab);
  FIELD(loadingState);
  FIELD(availableState);
  FIELD(rewardedAdsIcon);
  FIELD(freeLabel);
  FIELD(requiredAdsAmountLabel);
  FIELD(ticketsWithAmountIcon);
  FIELD(ticketsAmountLabel);
  FIELD(rewardAmountLabel);
  FIELD(rewardCurrencyIcon);
}
REFLECT(RewardedButtonInactive) {
  BASE(Component);
  FIELD(rewardedAdsIcon);
  FIELD(freeLabel);
  FIELD(requiredAdsAmountLabel);
  FIELD(ticketsWithAmountIcon);
  FIELD(ticketsAmountLabel);
}

bool RewardedPrice::ShowPrice(int requiredAds, int alreadyWatched, int tickets) const {
  const int needed = requiredAds - alreadyWatched;
  // With 3 ads required and 1 watched, 2 tickets are enough. When nothing is left to watch, this
  // holds even with no tickets.
  const bool byTickets = tickets >= needed;
  // It also stands in where the template has no label for the count.
  SetSeen(freeLabel, byTickets || requiredAds < 2 || !requiredAdsAmountLabel);
  SetSeen(requiredAdsAmountLabel, !byTickets && requiredAds > 1);
  if (requiredAdsAmountLabel)
    requiredAdsAmountLabel->SetValue(Format("{0}/{1}", alreadyWatched, requiredAds));
  if (ticketsAmountLabel) ticketsAmountLabel->SetValue(Format("{0} <alpha=#9A>/{1}", needed, tickets));
  SetSeen(rewardedAdsIcon, !byTickets);
  SetSeen(ticketsWithAmountIcon, byTickets);
  return byTickets;
}

void RewardedButtonInactive::SetRequiredAdsAmount(std::optional<int> requiredAdsAmount, int alreadyWatched,
                                                  int availableTicketsAmount) {
  // Without an amount the price is that of one ad, none of them watched.
  ShowPrice(requiredAdsAmount.value_or(1), requiredAdsAmount ? alreadyWatched : 0, availableTicketsAmount);
}

// ---- What is offered ----

void RewardedButton::Init(EAdPlacementType adPlacement, const RewardCallback& rewardCallback,
                          bool invokeAdPlacementViewInInit) {
  // OnAdClosed compares with the new place, so the old ad's end wouldn't match and isWaitingForAd_
  // would block the next ad. With the same place the wait goes on, and the new callback gets its
  // answer.
  if (Place != adPlacement) StopWaitingForAd();  // it would wait for ever
  Place = adPlacement;
  _onRewardCallback = rewardCallback;
  // Amount and price fall back to their defaults here, so an owner sets his own after Init.
  SetRewardIconAndAmount(0);
  SetRequiredAdsAmount(1, 0, The::Wallet()->AdsSkipTicketAmount());
  _invokeAdPlacementViewInInit = invokeAdPlacementViewInInit;
  if (invokeAdPlacementViewInInit) ReportView();
}
void RewardedButton::Init(EAdPlacementType adPlacement, const Action<>& actionBeforeShowReward,
                          const RewardCallback& rewardCallback, bool invokeAdPlacementViewInInit) {
  Init(adPlacement, rewardCallback, invokeAdPlacementViewInInit);
  _onBeforeShowReward = actionBeforeShowReward;
}

void RewardedButton::SetRequiredAdsAmount(std::optional<int> requiredAdsAmount, int alreadyWatched,
                                          int availableTicketsAmount) {
  _requiredAdsAmount = requiredAdsAmount.value_or(1);
  _alreadyWatchedAds = alreadyWatched;
  OnTicketsAmountChanged(availableTicketsAmount);
}
void RewardedButton::SetRewardIconAndAmount(int value) {
  SetSeen(rewardAmountLabel, value > 0);
  SetSeen(rewardCurrencyIcon, value > 0);
  if (rewardAmountLabel) rewardAmountLabel->SetValue(std::to_string(value));
}

void RewardedButton::ReportView() const {
  const std::string placement = ToPlacementName(Place);
  LogInfo("The ad of " + placement + " is offered by " + Name());
  The::AdEvents()->AdPlacementView.Invoke(EAdType::Rewarded, placement);
}

void RewardedButton::OnTicketsAmountChanged(int newAmount) {
  constexpr int mostShown = 999;
  // The cut number is also the one compared with the tickets needed. This has to be known before
  // the next line, since SetLoadingState reads _useTickets.
  _useTickets = ShowPrice(_requiredAdsAmount, _alreadyWatchedAds, std::min(newAmount, mostShown));
  SetLoadingState(!IsAdReady());
}

// ---- Whether there is an ad ----

bool RewardedButton::IsAdReady() const {
  // As long as there is no controller, there is no ad either.
  return The::AdsController() && The::AdsController()->IsRewardedAvailable(Place);
}

void RewardedButton::SetLoadingState(bool isLoading, bool forceUIUpdate) {
  // Tickets need no ad, so a button that takes them doesn't show itself as loading.
  isLoading = isLoading && !_useTickets;
  if (std::exchange(_isRewardedLoading, isLoading) == isLoading && !forceUIUpdate) return;
  SetSeen(availableState, !isLoading);
  SetSeen(loadingState, isLoading);
}

void RewardedButton::OnEnable() {
  isViewReported_ = false;
  The::CurrencyEvents()->PlayerAdsSkipTicketAmountChanged.Subscribe<&RewardedButton::OnTicketsAmountChanged>(
      this);
  if (!Place) return;  // as its template has it, until it is told what it is for
  OnTicketsAmountChanged(The::Wallet()->AdsSkipTicketAmount());
  _rewardedAvailabilityCheckTimer = 0;
  // Forced, because the flag may already hold this value while the objects still stand as the
  // template has them.
  SetLoadingState(!IsAdReady(), true);
}
void RewardedButton::OnDisable() {
  The::CurrencyEvents()
      ->PlayerAdsSkipTicketAmountChanged.Unsubscribe<&RewardedButton::OnTicketsAmountChanged>(this);
  // An ad that ends after this no longer reaches the reward callback.
  StopWaitingForAd();
}

void RewardedButton::OnUpdate() {
  constexpr float RewardedAvailabilityCheckInterval = 0.2f;
  if (!Place) return;
  // Not before: a window that loads, or that isn't set up yet, offers nothing.
  if (!std::exchange(isViewReported_, true) && !_invokeAdPlacementViewInInit) ReportView();
  _rewardedAvailabilityCheckTimer += Time::Step();
  if (_rewardedAvailabilityCheckTimer < RewardedAvailabilityCheckInterval) return;
  // The rest is kept instead of starting from 0: 0.25 goes on from 0.05, so the checks keep their
  // pace on average.
  _rewardedAvailabilityCheckTimer -= RewardedAvailabilityCheckInterval;
  SetLoadingState(!IsAdReady());
}

// ---- A click ----

void RewardedButton::OnClick() {
  AnimatedButton::OnClick();
  if (doubleClick_.IsSecond()) return;  // nor does an ad come right after the last ticket
  _useTickets ? PayWithTickets() : WatchAd();
}

void RewardedButton::PayWithTickets() {
  // With 3 ads required and 1 watched, two tickets are spent and the callback gets 2. With nothing
  // left to pay, none are spent and it gets 1; when the wallet refuses, it gets 0.
  const int tickets = TicketsToSpend();
  const bool isPaid = tickets <= 0 || The::Wallet()->TrySpendAdsSkipTicket(
                                          tickets, EAdsSkipTicketOutcomeSource(Place.value()));
  // Before the callback, so that counts which the owner sets there aren't overwritten. The last
  // line then draws the price from them.
  if (isPaid) _alreadyWatchedAds = 0;
  _onRewardCallback(isPaid ? std::max(tickets, 1) : 0);
  OnTicketsAmountChanged(The::Wallet()->AdsSkipTicketAmount());
}

void RewardedButton::WatchAd() {
  if (isWaitingForAd_) return;  // one ad pays for one reward
  // Seen at once, and left so until a later check finds an ad ready.
  SetLoadingState(true);
  if (!IsAdReady()) return ShowThatThereIsNoAd();
  _onBeforeShowReward();
  // Flag and subscription go together and come before the ad is shown, so that an answer during
  // that call is heard too.
  isWaitingForAd_ = true;
  The::AdEvents()->AdClosed.Subscribe<&RewardedButton::OnAdClosed>(this);
  The::AdsController()->ShowRewarded(Place);
}
void RewardedButton::StopWaitingForAd() {
  if (std::exchange(isWaitingForAd_, false))
    The::AdEvents()->AdClosed.Unsubscribe<&RewardedButton::OnAdClosed>(this);
}

/// A watched ad is told of a second time, when it is closed: nobody listens any more by then. And the owner's
/// answer may be the next ad.
void RewardedButton::OnAdClosed(EAdType type, AdFinishResult finishResult, const AdRevenue& revenue) {
  // The event tells of other ads as well; only a rewarded one for this place counts.
  if (type != EAdType::Rewarded || revenue.placement != ToPlacementName(Place)) return;
  StopWaitingForAd();
  const bool earned = finishResult == AdFinishResult::UserRewarded;
  if (earned && Place) The::AdEvents()->RewardedAdOfferWatched.Invoke(*Place);
  // The owner hears of an ad that earned nothing too, with 0.
  _onRewardCallback(earned ? 1 : 0);
}

/// Over the whole window, at the height of the button: a list would cut it off.
void RewardedButton::ShowThatThereIsNoAd() {
  if (!noMoneyPrefab) return;
  const Localization::LocalizedText text("no_ad_now", "No ad right now. Try again later.");
  Ref<UIWindowBase> window = GetInParents<UIWindowBase>();
  // Outside a window the button's parent serves as the layer, so it must have one.
  Transform& layer = window ? window->transform() : *transform().Parent();
  Vec3 place = transform().Position();
  place.x = layer.Position().x;
  UI::ShortTimeNotificationUI::Show(noMoneyPrefab, text, &layer, place);
}

}  // namespace Ortavia::Velodash
