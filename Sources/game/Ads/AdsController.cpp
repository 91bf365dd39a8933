/*
 * Decides when ads may show and passes on what happens to them. Requests go through checks of
 * profile, cooldown and provider to _adProvider, which reports back through the Handle methods;
 * these restart the cooldown, bring back the sound and tell AdEvents. Interstitials share one
 * timer and the flag _isInterstitialAvailable, which closing a rewarded ad also resets. The banner
 * has two states of its own, shown and wanted, which may differ.
 */
#include "Sources/game/Ads/AdsController.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Ads/AmazonApplovinAdProvider.h"
#include "Sources/game/Ads/UI/QuickBreakPopup.h"
#include "Sources/game/Parameters/AdsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Sound/SoundManager.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using namespace engine;
using RiruzuraVozav::Base::ApplicationHelper;

namespace Ortavia::Velodash {

AdsController::AdsController(Ref<RiruzuraVozav::Base::ILogger> logger,
                             const Ref<Startup::IScreenResolutionService>& screenResolutionService,
                             const Ref<RiruzuraVozav::Base::IAppLifecycleProvider>& lifecycleProvider)
    : _logger(std::move(logger)),
      _parameters(The::AdsParameters() ? The::AdsParameters() : New<AdsParameters>()),
      _interstitialTimer(New<BaseTimer>(0, false, Bind<&AdsController::OnCooldownEnded>(this))) {
  listens_.To<&AdsController::OnAppFocus>(lifecycleProvider->OnAppFocus(), this);
  listens_.To<&AdsController::OnNoRewardAdsDisabled>(The::AdEvents()->NoRewardAdsDisabled, this);
  listens_.To<&AdsController::OnPlayerProfileSetFromCloud>(The::AccountEvents()->PlayerProfileSetFromCloud,
                                                           this);
  // The provider gets this object as its listener, so the parameters, the timer and the
  // subscriptions are set up before it is made and started.
  if (ApplicationHelper::IsEditor()) {
    _adProvider = New<ApplovingAdProvider>(_logger, this, screenResolutionService);
  } else {
    _adProvider = New<AmazonApplovinAdProvider>(_logger, this, screenResolutionService);
  }
  _adProvider->Start();
  if (The::PlayerProfile()->ShowNoRewardAds()) ShowBanner();
  // No interstitial can show until this first cooldown has run out, however early one is loaded.
  RestartCooldown(_parameters->data.InterstitialFirstShowCooldown);
}

// ---- Interstitials ----

void AdsController::RestartCooldown(int seconds) {
  // The flag falls at once and is raised again only by OnCooldownEnded, so availability never
  // outlasts the start of a new wait.
  _isInterstitialAvailable = false;
  _interstitialTimer->Start(float(seconds));
  AddToUpdate(EUpdateLayer::Common, _interstitialTimer);
}

bool AdsController::IsInterstitialAvailable() const {
  // Three separate conditions: the player still gets such ads, the cooldown is over, and the
  // provider has one ready.
  return The::PlayerProfile()->ShowNoRewardAds() && _isInterstitialAvailable &&
         _adProvider->IsInterstitialAvailable();
}

void AdsController::ShowInterstitial(EInterstitialType interstitialType) {
  const AdsParametersData& parameters = _parameters->data;
  // Nobody is asked how he wants to race where no ad ever interrupts him.
  if (!_adProvider->Offers(EAdType::Interstitial)) return;
  // The interceptor is asked even during a cooldown, as availability isn't checked before it. It
  // may take its time to call back, and ForceShowInterstitial then checks everything itself. Crash
  // interstitials pass it by.
  if (interstitialType == EInterstitialType::RegularInterstitial && The::InterstitialInterceptor()) {
    return The::InterstitialInterceptor()->BeforeInterstitial(
        {this, [this, interstitialType] { ForceShowInterstitial(interstitialType); }});
  }
  if (!IsInterstitialAvailable()) return;
  // Only regular interstitials get the popup, and this branch requests no ad itself. With a
  // QuickBrakePopupDuration of 3, HideDelay becomes 6.
  if (interstitialType == EInterstitialType::RegularInterstitial && parameters.QuickBrakePopupEnabled) {
    auto popup = New<QuickBreakPopup::Parameters>();
    popup->HideDelay = 2 * parameters.QuickBrakePopupDuration;
    The::UIController()->ShowPopup<QuickBreakPopup>(EPopupShowingContexts::All, popup);
  } else {
    ForceShowInterstitial(interstitialType);
  }
}

void AdsController::ForceShowInterstitial(EInterstitialType interstitialType) {
  // Checked again although ShowInterstitial may have done so: a callback can arrive much later,
  // when the cooldown has restarted or the player has got rid of ads.
  if (!IsInterstitialAvailable()) return;
  const std::string placement = interstitialType == EInterstitialType::CrashInterstitial
                                    ? interstitialOnCrashPlacement
                                    : interstitialOnLevelsPlacement;
  // Listeners hear of the ad and its placement before the provider is called, so AdStarted comes
  // ahead of any report about this ad.
  The::AdEvents()->TryInterstitialShow.Invoke();
  The::AdEvents()->AdStarted.Invoke(EAdType::Interstitial, placement);
  _adProvider->ShowInterstitial(placement);
  The::SoundManager()->SetTempMute();
}

// ---- Ads for a reward ----

bool AdsController::IsRewardedAvailable(std::optional<EAdPlacementType>) const {
  // The placement makes no difference to the answer, and neither the cooldown nor a game without
  // ads counts here.
  return _adProvider->IsRewardedAvailable();
}

void AdsController::ShowRewarded(std::optional<EAdPlacementType> adPlacementType) {
  // Nothing is checked on this path, unlike for interstitials; whoever calls it has to ask
  // IsRewardedAvailable first.
  const std::string placement = ToPlacementName(adPlacementType);
  The::AdEvents()->AdStarted.Invoke(EAdType::Rewarded, placement);
  _adProvider->ShowRewarded(placement);
  The::SoundManager()->SetTempMute();
}

// ---- The banner ----

void AdsController::ShowBanner() {
  // Noted before the checks, so the wish stays known when the banner is refused. With
  // ShowBannerAfterCompletedLevelsCount at 5, a player with 4 levels gets none but
  // RequestedToShowBanner is true. Nothing in this class tries again when the fifth is done, so
  // ShowBanner has to be called anew.
  requestedToShowBanner_ = true;
  const PlayerProfile& profile = *The::PlayerProfile();
  if (isShowingBanner_ || !_adProvider->Offers(EAdType::Banner) ||
      (ApplicationHelper::IsEditor() && !_parameters->data.EnableAdsBannerInEditor) ||
      profile.HideNoRewardAds() ||
      profile.CompletedLevelsCount() < _parameters->data.ShowBannerAfterCompletedLevelsCount) {
    return;
  }
  // Set before the event, so that a listener who asks for a banner again doesn't create a second
  // one.
  isShowingBanner_ = true;
  The::AdEvents()->BannerShow.Invoke();
  auto scope = RiruzuraVozav::PerformanceLogging::PerformanceLogger::Begin("create_banner");
  _adProvider->CreateBanner(EAdBannerPosition::BottomCenter);
  _adProvider->ShowBanner();
}

void AdsController::HideBanner() {
  requestedToShowBanner_ = false;
  // Resets the flag and tests its old value in one step. Without a shown banner there is no
  // BannerHide and nothing to destroy, so each hide answers one show.
  if (!std::exchange(isShowingBanner_, false)) return;
  The::AdEvents()->BannerHide.Invoke();
  _adProvider->HideBanner();
  _adProvider->DestroyBanner();
}

Rect AdsController::BannerScreenRect() const {
  return isShowingBanner_ ? _adProvider->GetBannerScreenRect() : Rect();
}

void AdsController::OnNoRewardAdsDisabled() {
  HideBanner();
  // HideBanner clears the wish, so it is set again afterwards; in the other order it would be
  // lost. The banner goes, but counts as wanted.
  requestedToShowBanner_ = true;
}
void AdsController::OnPlayerProfileSetFromCloud() {
  // A loaded profile can only take the banner away here; one that allows ads doesn't bring it up.
  if (The::PlayerProfile()->HideNoRewardAds()) OnNoRewardAdsDisabled();
}
void AdsController::OnAppFocus(bool hasFocus) {
  if (hasFocus && isShowingBanner_) _adProvider->UpdateBannerPosition(EAdBannerPosition::BottomCenter);
}

// ---- What becomes of the ads ----

// The sound is back before anybody hears of it: whoever does may show the next ad, or fail.

void AdsController::HandleRewardedAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) {
  // A failed ad leaves the cooldown as it was, while any other result starts it anew, so that no
  // interstitial follows right after a rewarded ad.
  if (finishResult != AdFinishResult::Failed)
    RestartCooldown(_parameters->data.InterstitialCooldownFromLastRewarded);
  The::SoundManager()->ResetTempMute();
  The::AdEvents()->AdClosed.Invoke(EAdType::Rewarded, finishResult, revenue);
}
void AdsController::HandleInterstitialAdClosed(AdFinishResult finishResult, const AdRevenue& revenue) {
  // Restarts even after a failure, so a failing interstitial isn't asked for again at once. It
  // comes before AdClosed, so listeners already find interstitials on cooldown.
  RestartCooldown(_parameters->data.InterstitialCooldownFromLastShow);
  The::SoundManager()->ResetTempMute();
  The::AdEvents()->AdClosed.Invoke(EAdType::Interstitial, finishResult, revenue);
}

// From here on reports are only passed on. The listener has a method for each kind of ad, while
// AdEvents has one event for all kinds, so each method adds its EAdType. Cooldown and sound stay
// untouched until the ad closes.
void AdsController::HandleRewardedAdClicked(const AdRevenue& revenue) {
  The::AdEvents()->AdClicked.Invoke(EAdType::Rewarded, revenue);
}
void AdsController::HandleInterstitialAdClicked(const AdRevenue& revenue) {
  The::AdEvents()->AdClicked.Invoke(EAdType::Interstitial, revenue);
}
void AdsController::HandleRewardedAdRevenueReceived(const AdRevenue& revenue) {
  The::AdEvents()->AdRevenue.Invoke(EAdType::Rewarded, revenue);
}
void AdsController::HandleInterstitialRevenueReceived(const AdRevenue& revenue) {
  The::AdEvents()->AdRevenue.Invoke(EAdType::Interstitial, revenue);
}
void AdsController::HandleBannerRevenueReceived(const AdRevenue& revenue) {
  The::AdEvents()->AdRevenue.Invoke(EAdType::Banner, revenue);
}
void AdsController::HandleRewardedAdFetchStart() { The::AdEvents()->AdFetchStart.Invoke(EAdType::Rewarded); }
void AdsController::HandleRewardedAdFetchEnd(const std::string& adNetworkName) {
  The::AdEvents()->AdFetchEnd.Invoke(EAdType::Rewarded, adNetworkName);
}
void AdsController::HandleRewardedAdFetchError(const std::string& error) {
  The::AdEvents()->AdFetchError.Invoke(EAdType::Rewarded, error);
}
void AdsController::HandleInterstitialAdFetchStart() {
  The::AdEvents()->AdFetchStart.Invoke(EAdType::Interstitial);
}
void AdsController::HandleInterstitialAdFetchEnd(const std::string& adNetworkName) {
  The::AdEvents()->AdFetchEnd.Invoke(EAdType::Interstitial, adNetworkName);
}
void AdsController::HandleInterstitialAdFetchError(const std::string& error) {
  The::AdEvents()->AdFetchError.Invoke(EAdType::Interstitial, error);
}

}  // namespace Ortavia::Velodash
