/*
 * Keeps a popup up for a set time and asks for an interstitial halfway through it.
 */
#include "Sources/game/Ads/UI/QuickBreakPopup.h"

#include "Sources/game/Ads/AdsController.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(QuickBreakPopup) { BASE(UIPopupWindowBase); }

void QuickBreakPopup::OnWindowShown() {
  UIPopupWindowBase::OnWindowShown();
  auto parameters = As<Parameters>(WindowParameters());
  // With a HideDelay of 3 the ad is asked for after 1.5 seconds and the popup hides after another
  // 1.5; without parameters both waits are 0.
  Run(parameters ? parameters->HideDelay / 2 : 0).Forget();
}

Task<> QuickBreakPopup::Run(float halfDelay) {
  co_await Delay(halfDelay, Life());
  The::AdsController()->ForceShowInterstitial(EInterstitialType::RegularInterstitial);
  co_await Delay(halfDelay, Life());
  Hide();
}

}  // namespace Ortavia::Velodash
