/*
 * Opens an offer's popup either when a run starts or when ShowPopup is called; both ways end in
 * Open, which fills the parameters and queues the window. _wasPopupShown is cleared with each
 * start and set as soon as the popup is queued. The profile's record is marked separately, by the
 * OnPresented callback.
 */
#include "Sources/game/SpecialOffers/SpecialOfferPopupController.h"

#include "Sources/game/Data/Car/Car.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferPopupUI.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

namespace Ortavia::Velodash {

using Controller = SpecialOfferPopupController;

static SpecialOffersPlayerData& Records() { return The::PlayerProfile()->SpecialOfferPlayerData(); }

void Controller::OnSpecialOfferStarted() {
  // Cleared before the early returns, so that a new run counts as not shown even if nothing opens
  // now.
  _wasPopupShown = false;
  const auto* record = Records().GetSpecialOfferPlayerData(OfferID);
  if (!_options.ShowOnOfferStart || (record && record->isOffertWasPresented) || !The::HasUIController())
    return;
  // An offer that starts because the player can't pay is the answer he waits for, whatever opened before.
  if (_options.FlowControlledByOfferSystem && !The::ViewTriggerService()->MayOneMoreAppear()) return;
  // Counted for offers without flow control too, though they don't ask for leave first.
  The::ViewTriggerService()->CountAppeared();
  Open(_options.ShowingContext, false).Forget();
}

engine::Task<bool> Controller::ShowPopup(EPopupShowingContexts showingContext, bool manual) {
  // Holds back only flow-controlled offers that the player didn't ask for. If the manager picks
  // offer 5 for the startup, offer 7 gets false here, but opens when manual is true.
  const bool isForbidden =
      _options.FlowControlledByOfferSystem && !manual &&
      (_wasPopupShown ||
       The::SpecialOffersManager()->GetSpecialOfferIdToShowAtStartupByPriority() != OfferID);
  if (isForbidden || !The::HasUIController()) co_return false;
  co_return co_await Open(showingContext, manual);
}

engine::Task<bool> Controller::Open(EPopupShowingContexts showingContext, bool manual) {
  // Open is a plain function and no coroutine, so this is set at once, even when the caller
  // forgets the task.
  _wasPopupShown = true;
  auto parameters = engine::New<SpecialOfferPopupUIBase::Parameters>();
  parameters->SpecialOfferID = OfferID;
  parameters->ContentConfig = _contentConfig;
  parameters->carDefinition = _options.CarDefinition;
  parameters->ManualShow = manual;
  parameters->ShowingContexts = showingContext;
  // Takes a copy of the ID and not the controller, so the callback doesn't depend on the
  // controller's life.
  parameters->OnPresented = {parameters, [id = OfferID] { Records().SetSpecialOfferWasPresentedState(id); }};
  UIPopupWindowsController& popups = The::UIController()->Popups();
  constexpr auto onlyThis = EPopupEnqueueBehaviourType::RemoveLastAndEnqueueNew;
  if (manual) {
    popups.ShowPopup(PopupType(), parameters, onlyThis);
  } else {
    popups.ShowPopup(PopupType(), showingContext, parameters, onlyThis);
  }
  return parameters->Gone;
}

}  // namespace Ortavia::Velodash
