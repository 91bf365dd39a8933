/*
 * Loads an ad for one placement, hangs it under this component's scene object and switches two
 * groups of objects depending on whether an ad is there. OnCreate has to find the placement first,
 * as Load makes no request without it. From Load, control passes to the handlers; a failure, or an
 * SDK that isn't ready yet, leads through LoadAdDelayed back to Load. _canShow tells whether an ad
 * is still wanted and _inGameAd holds the one on show; HideAd and OnDestroy reset both and cancel
 * the waiting retry.
 */
#include "Sources/game/GoogleInGameAds/GoogleInGameAd3DComponent.h"

#include "Sources/game/Ads/IAdEventListener.h"
#include "Sources/game/GoogleInGameAds/GoogleInGameAdsController.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float maxDelay = 10;  // seconds
// Local z offset of the ad's first child; at 0 the child would sit exactly at its parent's origin.
static constexpr float distanceFromSurface = 0.003f;
static constexpr const char* networkName = "GoogleInGameAd";

REFLECT(GoogleInGameAd3DComponent) {
  BASE(Component);
  FIELD(adPlacementName);
  FIELD(material);
  FIELD(_objectsToEnable);
  FIELD(_objectsToDisable);
}

void GoogleInGameAd3DComponent::OnCreate() {
  auto settings = Assets::Get<sdk::DisplayAdSettings>("Settings/DisplayAds");
  if (!settings) return The::AdsLogger()->Error("IGA: the placement settings were not found");
  auto found = std::ranges::find(settings->placements, adPlacementName, &sdk::AdPlacement::name);
  if (found != settings->placements.end()) {
    _placement = *found;
  } else {
    // _placement stays unset, so a later LoadAndShowAd ends in Load without a request or a retry.
    The::AdsLogger()->Error("Placement with name " + adPlacementName + " not found in settings");
  }
  ShowViews(false);
}
void GoogleInGameAd3DComponent::OnDestroy() {
  // An answer can still arrive after this, because the load holds a reference to the component.
  // With the flag down HandleAdLoaded destroys the ad, and HandleAdFailedToLoad starts no new
  // wait.
  _canShow = false;
  _delayedAdLoadCancellationTokenSource.Cancel();
  DestroyInGameAd();
}

void GoogleInGameAd3DComponent::ShowViews(bool withAd) {
  for (const auto& object : _objectsToEnable) object->SetActive(withAd);
  for (const auto& object : _objectsToDisable) object->SetActive(!withAd);
}

void GoogleInGameAd3DComponent::LoadAndShowAd() {
  The::AdsLogger()->Print("IGA: LoadAndShowAd");
  if (_inGameAd) return;
  _canShow = true;
  // A new request starts with the short wait again, not with the one that earlier failures had
  // reached.
  _delay = 1;
  ShowViews(false);
  Load();
}

void GoogleInGameAd3DComponent::HideAd() {
  The::AdsLogger()->Print("IGA: HideAd");
  // The exchange lets AdClosed fire once for a LoadAndShowAd, however often HideAd is called. The
  // result depends on _inGameAd, so this must come before DestroyInGameAd clears it.
  if (std::exchange(_canShow, false)) {
    The::AdEvents()->AdClosed.Invoke(
        EAdType::InGameAd, _inGameAd ? AdFinishResult::UserRewarded : AdFinishResult::Failed, Revenue());
  }
  _delayedAdLoadCancellationTokenSource.Cancel();
  DestroyInGameAd();
  ShowViews(false);
}

void GoogleInGameAd3DComponent::DestroyInGameAd() {
  // The member is cleared before Destroy runs, so a repeated call finds null and does nothing.
  if (auto ad = std::exchange(_inGameAd, nullptr)) ad->Destroy();
}

void GoogleInGameAd3DComponent::Load() {
  const GoogleInGameAdsController& ads = *The::GoogleInGameAdsController();
  if (!_placement || !ads.IsSupported()) return;
  // An SDK that is still starting isn't reported as a fetch error; the component just asks again
  // after the usual growing wait.
  if (!ads.HasCompletedInitialization())
    return LoadAdDelayed(_delayedAdLoadCancellationTokenSource.Renew()).Forget();
  The::AdEvents()->AdFetchStart.Invoke(EAdType::InGameAd);
  // It keeps this component until it has its answer: an ad that comes too late must be destroyed.
  Ref<sdk::DisplayAdLoad> load = sdk::DisplayAds::Current().Load(*_placement);
  load->Loaded.Subscribe<&GoogleInGameAd3DComponent::HandleAdLoaded>(Keep(this));
  load->Failed.Subscribe<&GoogleInGameAd3DComponent::HandleAdFailedToLoad>(Keep(this));
  load->Clicked.Subscribe<&GoogleInGameAd3DComponent::HandleAdClicked>(Keep(this));
  load->Impression.Subscribe<&GoogleInGameAd3DComponent::HandleAdImpression>(Keep(this));
  load->Paid.Subscribe<&GoogleInGameAd3DComponent::HandleAdPaid>(Keep(this));
}

Task<> GoogleInGameAd3DComponent::LoadAdDelayed(CancelToken token) {
  The::AdsLogger()->Print("IGA: LoadAdDelayed");
  co_await Delay(_delay, token);
  // Raised before Load, which may start the next wait at once and then reads the new value. From 9
  // it goes to 10, and from 10 it stays there, as min(11, 10) is 10.
  _delay = std::min(_delay + 1, maxDelay);
  Load();
}

void GoogleInGameAd3DComponent::HandleAdLoaded(const Ref<sdk::DisplayAd>& ad) {
  _delay = 1;
  // Two cases end here: HideAd or OnDestroy came while the request was under way, or an earlier
  // request has already delivered its ad. Neither sends AdFetchEnd or AdStarted.
  if (!_canShow || _inGameAd) return ad->Destroy();
  The::AdsLogger()->Print("IGA: HandleAdLoaded " + adPlacementName);
  The::AdEvents()->AdFetchEnd.Invoke(EAdType::InGameAd, networkName);
  ShowViews(true);
  _inGameAd = ad;
  ad->SetMaterial(material);
  ad->sceneObject().transform().SetParent(&transform(), false);
  ad->sceneObject().transform().Child(0).SetLocalPosition({0, 0, distanceFromSurface});
  ad->sceneObject().SetLayerOfAll(sceneObject().Layer());  // for the camera that sees the surface
  ad->Show();
  The::AdEvents()->AdStarted.Invoke(EAdType::InGameAd, adPlacementName);
}

void GoogleInGameAd3DComponent::HandleAdFailedToLoad(const std::string& error) {
  The::AdsLogger()->Print("IGA: onAdFailedToLoad " + error);
  The::AdEvents()->AdFetchError.Invoke(EAdType::InGameAd, error);
  // While a request is in flight there is no wait that HideAd could cancel, so this test is what
  // ends the chain of retries.
  if (_canShow) LoadAdDelayed(_delayedAdLoadCancellationTokenSource.Renew()).Forget();
}

void GoogleInGameAd3DComponent::HandleAdImpression() {
  The::AdsLogger()->Print("IGA: onAdImpression " + adPlacementName);
}
// The amount is only logged; the events carry Revenue(), which doesn't use it.
void GoogleInGameAd3DComponent::HandleAdPaid(double dollars) {
  The::AdsLogger()->Print("IGA: onAdPaidEvent " + ToText(dollars));
}
void GoogleInGameAd3DComponent::HandleAdClicked() {
  The::AdsLogger()->Print("IGA: HandleAdClicked " + adPlacementName);
  The::AdEvents()->AdClicked.Invoke(EAdType::InGameAd, Revenue());
}

// Made from constants and the placement name alone, so HideAd can report it even when no ad ever
// loaded.
AdRevenue GoogleInGameAd3DComponent::Revenue() const {
  return AdRevenue::CreateFakeRevenue("publisher_sdk", networkName, adPlacementName, 0);
}

}  // namespace Ortavia::Velodash
