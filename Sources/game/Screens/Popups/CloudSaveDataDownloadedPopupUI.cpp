/*
 * Runs the restart action from the parameters, then closes; with parameters of another type it
 * only closes.
 */
#include "Sources/game/Screens/Popups/CloudSaveDataDownloadedPopupUI.h"

namespace Ortavia::Velodash {

REFLECT(CloudSaveDataDownloadedPopupUI) {
  BASE(UIPopupWindowBase);
  METHOD(Restart);
}

void CloudSaveDataDownloadedPopupUI::Restart() {
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->RestartAction();
  Close();
}

}  // namespace Ortavia::Velodash
