/*
 * Lets the upgrade screen take no action of its own on the back button or after hiding while it is
 * in pitstop mode. Otherwise both answers are those of UIScreen.
 */
#include "Sources/game/UI/Windows/UpgradeScreen/UpgradeScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(UpgradeScreenUI) { BASE(UIScreen); }

// Missing parameters, or ones of another type, count as no pitstop.
bool UpgradeScreenUI::IsPitstopMode() const {
  auto parameters = engine::As<Parameters>(WindowParameters());
  return parameters && parameters->IsPitstopMode;
}
ETypeOfActionOnBackButton UpgradeScreenUI::TypeOfActionOnBackButton() const {
  return IsPitstopMode() ? ETypeOfActionOnBackButton::None : UIScreen::TypeOfActionOnBackButton();
}
ETypeOfActionOnWindowHidden UpgradeScreenUI::TypeOfActionOnWindowHidden() const {
  return IsPitstopMode() ? ETypeOfActionOnWindowHidden::None : UIScreen::TypeOfActionOnWindowHidden();
}

}  // namespace Ortavia::Velodash
