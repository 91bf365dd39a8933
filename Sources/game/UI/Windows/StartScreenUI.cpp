/*
 * Turns touches on the start screen into a race or a visit to the garage. What starting does comes
 * from the action in the parameters, while the garage is opened through the UIController, which
 * picks its layout.
 */
#include "Sources/game/UI/Windows/StartScreenUI.h"

#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/GarageScreen/GarageScreenUI_B.h"

namespace Ortavia::Velodash {

REFLECT(StartScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(startGameButton);
  FIELD(garageButton);
}

void StartScreenUI::InitInternal() {
  UIScreen::InitInternal();
  startGameButton->PointerDownEventTriggered.Subscribe<&StartScreenUI::StartGameButtonClicked>(this);
  garageButton->Clicked.Subscribe<&StartScreenUI::OpenGarage>(this);
}

void StartScreenUI::Show(const engine::Ref<UIWindowParameters>& parameters) {
  // What an earlier showing was told to start is over.
  UIScreen::Show(parameters ? parameters : engine::New<Parameters>());
  // Sent after the base has shown the screen, so listeners hear of it afterwards.
  The::EventManager()->InvokeStartScreenShowed();
}

void StartScreenUI::StartGameButtonClicked() {
  // Listeners are told before the action runs, and also when the cast below gives null.
  The::EventManager()->StartGameClicked.Invoke();
  if (auto parameters = engine::As<Parameters>(WindowParameters())) parameters->startGameButtonClicked();
}

void StartScreenUI::OpenGarage() {
  auto parameters = engine::New<GarageScreenUI_B::Parameters>();
  // Tells the garage which screen the player came from.
  parameters->PreviousScreenName = GetScreenName();
  The::UIController()->ChangeScreenUIToGarage(parameters);
}

}  // namespace Ortavia::Velodash
