/*
 * Moves the player through the steps towards a game without ads and decides whether an
 * interstitial may show. The first interstitial is held back for a popup that offers the purchase,
 * and the player goes on to Step2. From there, enough impressions and completed levels lead to
 * Step3, checked when an offer popup closes or a level ends. A purchase leads to the last step
 * from anywhere. The step and the count live in the player's profile, which is saved at each
 * change.
 */
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"

#include "Sources/game/NoAdsFlow/UI/NoAdsFlowStepOnePopup.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

void NoAdsFlowService::Initialize() {
  // Catches up with a profile that already has these ads turned off, for which no event may come
  // any more.
  if (The::PlayerProfile()->HideNoRewardAds()) OnNoAdsPurchased();
  listens_.To<&NoAdsFlowService::OnNoAdsPurchased>(The::AdEvents()->NoRewardAdsDisabled, this);
  listens_.To<&NoAdsFlowService::OnOfferPopupHidden>(The::StoreEvents()->SpecialOfferPopupHidden, this);
  listens_.To<&NoAdsFlowService::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
  The::SetInterstitialInterceptor(this);
}
void NoAdsFlowService::Dispose() {
  listens_.Clear();
  // The interceptor is a plain pointer to this object, so it must be taken back before the object
  // goes.
  The::SetInterstitialInterceptor(nullptr);
}

NoAdsFlowStep NoAdsFlowService::CurrentStep() const {
  return The::PlayerProfile()->NoAdsFlowPlayerData().currentStep;
}

void NoAdsFlowService::UpdateCurrentStep(NoAdsFlowStep step) {
  // Needs the enum's values in the order of the steps, with NoAdsPurchased the highest. A late
  // Step2 after a purchase is then ignored.
  if (CurrentStep() >= step) return;
  The::PlayerProfile()->NoAdsFlowPlayerData().currentStep = step;
  The::PlayerProfile()->Save();
  // Raised after the change is stored, so listeners that ask CurrentStep get the new one.
  OnCurrentStepChanged(step);
}

// Just counts. The step itself moves later, when a popup is hidden or a level is completed.
void NoAdsFlowService::IncrementStepTwoImpression() {
  ++The::PlayerProfile()->NoAdsFlowPlayerData().stepTwoImpressionsCount;
  The::PlayerProfile()->Save();
}

void NoAdsFlowService::TryAdvanceFromStep2() {
  const PlayerProfile& profile = *The::PlayerProfile();
  // Both thresholds must be met. With 2 impressions and 5 levels required, a player with 3
  // impressions and 4 levels stays until the fifth level.
  if (CurrentStep() == NoAdsFlowStep::Step2 &&
      The::PlayerProfile()->NoAdsFlowPlayerData().stepTwoImpressionsCount >=
          _config->data.ImpressionsToStepThree &&
      profile.CompletedRegularAndBossLevelsCount() >= _config->data.MinLevelsToStepThree) {
    UpdateCurrentStep(NoAdsFlowStep::Step3);
  }
}

void NoAdsFlowService::TryInterceptInterstitial(const Action<InterstitialInterstitialResult>& onComplete) {
  using Result = InterstitialInterstitialResult;
  using Popup = NoAdsFlowStepOnePopup;
  // The answer comes at once here: Step2 and Step3 let the interstitial show, a purchase holds it
  // back.
  if (CurrentStep() != NoAdsFlowStep::Step1) {
    return onComplete(CurrentStep() == NoAdsFlowStep::NoAdsPurchased ? Result::Intercepted : Result::Skipped);
  }
  // Moved on before the popup opens, so that it comes once per profile, whatever the player
  // chooses.
  UpdateCurrentStep(NoAdsFlowStep::Step2);
  Ref<UIController> ui = The::UIController();
  auto parameters = New<Popup::Parameters>();
  parameters->OpenType = OpenType::Auto;
  if (ui->CurrentActiveScreenUI())
    parameters->PreviousScreenName = ui->CurrentActiveScreenUI()->GetScreenName();
  parameters->OnBuyNoAds = {this, [](const Action<bool>& onPurchased) {
                              The::StoreProductManager()->PurchaseProduct(EProductName::NoAdsForeverOffer,
                                                                          onPurchased);
                            }};
  parameters->OnChoiceMade = {
      this, [onComplete](Popup::EChoiceResult choice) {
        // Any choice but a purchase lets the interstitial go on.
        onComplete(choice == Popup::EChoiceResult::Purchased ? Result::Intercepted : Result::Skipped);
      }};
  The::ViewTriggerService()->CountAppeared();
  ui->ShowPopup<Popup>(EPopupShowingContexts::All, parameters);
}
void NoAdsFlowService::BeforeInterstitial(const Action<>& goOn) {
  using Result = InterstitialInterstitialResult;
  TryInterceptInterstitial({this, [goOn](Result result) {
                              // When intercepted, goOn is never called, and that is what keeps the
                              // ad away.
                              if (result == Result::Skipped) goOn();
                            }});
}

}  // namespace Ortavia::Velodash
