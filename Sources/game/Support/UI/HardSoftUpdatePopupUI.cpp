/*
 * Shows an offer to update and passes the player's answer to one of two actions in its parameters.
 * A soft update hides the popup before its action runs, while a hard one leaves it open.
 */
#include "Sources/game/Support/UI/HardSoftUpdatePopupUI.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(HardSoftUpdatePopupUI) {
  BASE(ReachablePopup);
  FIELD(okButton);
  FIELD(exitButton);
}

bool HardSoftUpdatePopupUI::IsSoftUpdate() const {
  // Without parameters of its own the popup counts as hard.
  return Own() && Own()->HardSoftUpdateType == EHardSoftUpdateType::SoftUpdate;
}

void HardSoftUpdatePopupUI::InitInternal() {
  ReachablePopup::InitInternal();
  okButton->Clicked.Subscribe<&HardSoftUpdatePopupUI::OnOkClicked>(this);
  exitButton->Clicked.Subscribe<&HardSoftUpdatePopupUI::OnExitClicked>(this);
}
void HardSoftUpdatePopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  ReachablePopup::ApplyWindowParameters(parameters);
  exitButton->sceneObject().SetActive(IsSoftUpdate());
}

void HardSoftUpdatePopupUI::OnOkClicked() {
  // Held locally, so the action can still be called whatever Hide does to the window's parameters.
  const engine::Ref<Parameters> parameters = Own();
  if (IsSoftUpdate()) Hide();
  parameters->ApplyAction();
}
void HardSoftUpdatePopupUI::OnExitClicked() {
  const engine::Ref<Parameters> parameters = Own();
  if (IsSoftUpdate()) Hide();
  parameters->DiscardAction();
}

}  // namespace Ortavia::Velodash
