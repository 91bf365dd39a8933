/*
 * Runs the restart action from the window's parameters when the restart button is clicked, then
 * closes the popup.
 */
#include "Sources/game/UI/Popups/CloudSaveDataDownloadedPopupUI.h"

namespace Ortavia::Velodash {

REFLECT(CloudSaveDataDownloadedPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(gameRestartButton);
}

void CloudSaveDataDownloadedPopupUI::InitInternal() {
  UIPopupWindowBase::InitInternal();
  gameRestartButton->Clicked.Subscribe<&CloudSaveDataDownloadedPopupUI::Restart>(this);
}
void CloudSaveDataDownloadedPopupUI::Restart() {
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->RestartAction();
  // The action may already have begun to hide the popup.
  if (!IsHidingOrHidden()) Hide();
}

}  // namespace Ortavia::Velodash
