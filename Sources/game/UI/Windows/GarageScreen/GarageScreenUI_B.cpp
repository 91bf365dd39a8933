/*
 * Connects the pitstop button to the upgrade screen. InitInternal subscribes it, and a press asks
 * the UI controller for that screen with the car in its parameters.
 */
#include "Sources/game/UI/Windows/GarageScreen/GarageScreenUI_B.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/UpgradeScreen/UpgradeScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_B) {
  BASE(UIScreen);
  FIELD(pitstopButton);
}

void GarageScreenUI_B::InitInternal() {
  UIScreen::InitInternal();
  pitstopButton->Clicked.Subscribe<&GarageScreenUI_B::OpenUpgradeScreen>(this);
}

void GarageScreenUI_B::OpenUpgradeScreen() {
  auto parameters = engine::New<UpgradeScreenUI::Parameters>();
  // Read at the press, so it is the car selected by then.
  parameters->CarID = The::PlayerProfile()->SelectedCarID();
  The::UIController()->ChangeScreenUITo<UpgradeScreenUI>(parameters);
}

}  // namespace Ortavia::Velodash
