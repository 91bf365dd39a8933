/*
 * Shows the current step, the next one and the price of unlocking it, and passes on the player's
 * consent. A press closes the popup, plays the sound and, after unlockDelay, calls the action in
 * the parameters. That last part runs apart from the popup, which may no longer exist by then.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventUnlockNextStepPopup.h"

#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventUnlockNextStepPopup) {
  BASE(UIPopupWindowBase);
  FIELD(currentStageLevelTextField);
  FIELD(nextStageLevelTextField);
  FIELD(unlockCostTextField);
  FIELD(infinitySign);
  FIELD(unlockSound);
  FIELD(unlockDelay);
  METHOD(OnUnlockNextStepClicked);
}

using Popup = MonthlyEventUnlockNextStepPopup;

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  // Parameters of a wrong type are logged and the fields keep what they had.
  if (!own) {
    return engine::LogError(engine::Format("Invalid parameters type passed to {0}. Expected {1}, got {2}",
                                           "MonthlyEventUnlockNextStepPopup", "Parameters",
                                           engine::TypeOf(*parameters).name));
  }
  currentStageLevelTextField->SetValue(std::to_string(own->CurrentStepIndex));
  nextStageLevelTextField->SetValue(std::to_string(own->NextStepIndex));
  unlockCostTextField->SetValue(std::to_string(own->UnlockNextStepCost));
  // The sign takes the place of the next number, so exactly one of the two is active.
  nextStageLevelTextField->sceneObject().SetActive(!own->ShowInfinity);
  infinitySign->SetActive(own->ShowInfinity);
}

void Popup::OnUnlockNextStepClicked() {
  const auto own = engine::As<Parameters>(WindowParameters());
  // Ignores a press while the popup is already going, so the action isn't started a second time.
  if (!own || IsHidingOrHidden()) return;
  Close();
  unlockSound.Play();
  UnlockLater(own, unlockDelay).Forget();
}
// Static, with its arguments by value, so that nothing here touches the popup after the delay. The
// reference keeps the parameters and their action alive.
engine::Task<> Popup::UnlockLater(engine::Ref<Parameters> parameters, float delay) {
  co_await engine::Delay(delay);  // the popup may be gone by then
  parameters->UnlockNextStageButtonClicked();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
