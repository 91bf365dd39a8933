/*
 * Places a button just above the ad banner, which leads to the offer for the player's current
 * step. Configure runs on every late update: it asks IsWanted, switches the object on or off and,
 * if it is on, computes the position anew. This goes on until ads are disabled; then ShutDown
 * drops the subscriptions and hides the button for good.
 */
#include "Sources/game/NoAdsFlow/UI/NoAdsBannerOverlayUI.h"

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(NoAdsBannerOverlayUI) {
  BASE(Component);
  FIELD(button);
  FIELD(buttonXOffsetFactor);
  FIELD(buttonYOffset);
}

void NoAdsBannerOverlayUI::Initialize(const Ref<RiruzuraVozav::Base::IUpdateSender>& updateSender) {
  button->Clicked.Subscribe<&NoAdsBannerOverlayUI::OnButtonClicked>(this);
  // The object must outlive scene changes, since it is set up once and then follows the updates.
  sceneObject().KeepThroughLoads();
  // Not as a component of its own: it is switched off while it isn't seen.
  listens_.To<&NoAdsBannerOverlayUI::Configure>(updateSender->OnLateUpdate(), this);
  listens_.To<&NoAdsBannerOverlayUI::ShutDown>(The::AdEvents()->NoRewardAdsDisabled, this);
  // Sets the right state at once, without waiting for the first late update. The argument isn't
  // used.
  Configure(0);
}

void NoAdsBannerOverlayUI::ShutDown() {
  // Must go along with the hiding, or the next late update could switch the object on again.
  listens_.Clear();
  sceneObject().SetActive(false);
}

bool NoAdsBannerOverlayUI::IsWanted() {
  const AdsController& ads = *The::AdsController();
  // Also guards what follows: the UI controller and the flow service are used below without
  // further checks.
  if (!ads.RequestedToShowBanner() || !ads.IsShowingBanner() || !The::HasUIController() ||
      !The::NoAdsFlowService()) {
    return false;
  }
  const UIController& ui = *The::UIController();
  const NoAdsFlowStep step = The::NoAdsFlowService()->CurrentStep();
  // Hidden during a race, under a popup, before the first offer was made and after a purchase.
  return !ui.IsOnScreen<ModeScreenUI>() && !ui.Popups().ActivePopup() && step != NoAdsFlowStep::Step1 &&
         step != NoAdsFlowStep::NoAdsPurchased;
}

void NoAdsBannerOverlayUI::Configure(float) {
  const bool wanted = IsWanted();
  sceneObject().SetActive(wanted);
  if (!wanted) return;
  auto& screen = static_cast<RectTransform&>(transform());
  auto& place = static_cast<RectTransform&>(button->transform());
  const float width = screen.Rect().width;
  // The banner's height is in screen pixels, the position in canvas units: 150 pixels at a scale
  // of 3 give 50, and an offset of 10 puts the button at 60.
  const float banner = The::AdsController()->BannerScreenRect().height / Canvas::Above(screen)->ScaleFactor();
  // Keeps the button within the width: at width 1000, factor 0.9 and a button 200 wide, 900
  // becomes 800. The outer max gives 0 if the button is wider than the screen.
  place.SetAnchoredPosition({std::max(0.f, std::min(buttonXOffsetFactor * width, width - place.Rect().width)),
                             banner + buttonYOffset});
}

void NoAdsBannerOverlayUI::OnButtonClicked() {
  if (!The::NoAdsFlowService()) return;
  // The step is read at the click, so the offer fits the progress made since the button appeared.
  switch (The::NoAdsFlowService()->CurrentStep()) {
    case NoAdsFlowStep::Step1:
      return The::NoAdsFlowService()->TryInterceptInterstitial({});
    case NoAdsFlowStep::Step2:
      return ShowOffer(ESpecialOfferType::NoAdsSmall);
    case NoAdsFlowStep::Step3:
      return ShowOffer(ESpecialOfferType::NoAdsSpecial);
    case NoAdsFlowStep::NoAdsPurchased:
      return;
  }
}
void NoAdsBannerOverlayUI::ShowOffer(ESpecialOfferType type) {
  // Without such an offer the click does nothing.
  if (Ref<SpecialOfferImplementationBase> offer = The::SpecialOffersManager()->GetOffer(type))
    offer->ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
}

}  // namespace Ortavia::Velodash
