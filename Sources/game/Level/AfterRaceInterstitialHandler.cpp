/*
 * Puts an interstitial ad between a race's results and the next step, and keeps the game from
 * hanging on an ad that never reports back. ShowAnd() checks that an ad is due and available, lets
 * TryShowAsync() wait for it, and then calls the continuation. _isShowing spans that wait and
 * turns further calls away.
 */
#include "Sources/game/Level/AfterRaceInterstitialHandler.h"

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/Events/AdEvents.h"

using namespace engine;

namespace Ortavia::Velodash {

// Seconds of game time, which stands still while the ad covers the game.
static constexpr double startConfirmationTimeout = 10, closeTimeout = 300;

bool AfterRaceInterstitialHandler::ShouldShowInNewPoint() {
  if (!The::AdsParameters()->data.InterstitialAfterRaceResultsEnabled || !The::NoAdsFlowService())
    return false;
  const NoAdsFlowStep step = The::NoAdsFlowService()->CurrentStep();
  // One completed level isn't enough; from the second on an ad may come.
  return step != NoAdsFlowStep::Step1 && step != NoAdsFlowStep::NoAdsPurchased &&
         The::PlayedLevels()->CompletedLevelsCount() > 1;
}

Task<> AfterRaceInterstitialHandler::ShowAnd(Action<> goOn) {
  // The continuation of a call that is turned away here is dropped, not kept for later.
  if (_isShowing || _cts.IsCancelled()) co_return;
  if (ShouldShowInNewPoint() && The::AdsController()->IsInterstitialAvailable()) {
    _isShowing = true;
    co_await TryShowAsync();
    _isShowing = false;
  }
  goOn();
}

Task<> AfterRaceInterstitialHandler::TryShowAsync() {
  AdEvents& events = *The::AdEvents();
  Completion<> started, closed;
  // Revenue for an interstitial is taken as proof that it has started. Both subscriptions stand
  // before the ad is asked for, so an early event isn't missed.
  Subscription paid = events.AdRevenue.Subscribe({this, [started](EAdType type, const AdRevenue&) {
                                                    if (type == EAdType::Interstitial) started.Set();
                                                  }});
  Subscription ended =
      events.AdClosed.Subscribe({this, [started, closed](EAdType type, AdFinishResult, const AdRevenue&) {
                                   if (type != EAdType::Interstitial) return;
                                   // An ad may close with no revenue reported before, so closing
                                   // confirms the start as well.
                                   started.Set();
                                   closed.Set();
                                 }});
  events.AdPlacementView.Invoke(EAdType::Interstitial, interstitialOnLevelsPlacement);
  The::AdsController()->ShowInterstitial(EInterstitialType::RegularInterstitial);
  // Index 1 is the delay, which means that the time ran out first.
  if (co_await WhenAny({started, Delay(startConfirmationTimeout, _cts.Token())}) == 1) {
    LogWarning("[VD-5832] Interstitial start not confirmed within 10s — continuing flow.");
  } else if (co_await WhenAny({closed, Delay(closeTimeout, _cts.Token())}) == 1) {
    LogWarning("[VD-5832] AdClosed not received within 5min — continuing flow.");
  }
}

}  // namespace Ortavia::Velodash
