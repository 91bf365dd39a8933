/*
 * Passes the touch on the start button and the click on the back button to the callbacks in the
 * window parameters, and switches to the idle input module when shown.
 */
#include "Sources/game/SpecialLevels/UI/SpecialLevelStartScreenUI.h"

#include "Sources/game/Input/InputController.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelStartScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(startGameButton);
  FIELD(backButton);
}

void SpecialLevelStartScreenUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  startGameButton->PointerDownEventTriggered.Subscribe<&SpecialLevelStartScreenUI::OnStartClicked>(this);
  backButton->Clicked.Subscribe<&SpecialLevelStartScreenUI::OnBackClicked>(this);
}

void SpecialLevelStartScreenUI::Show(const engine::Ref<UIWindowParameters>& parameters) {
  auto own = engine::As<Parameters>(parameters);
  // The button handlers use the parameters without a check, so missing ones or ones of another
  // type are replaced by an empty set.
  UIScreenWithoutWayBack::Show(own ? own : engine::New<Parameters>());
  The::InputController()->SetIdleInputModule();
}

void SpecialLevelStartScreenUI::OnStartClicked() {
  engine::As<Parameters>(WindowParameters())->startGameButtonClicked();
}
void SpecialLevelStartScreenUI::OnBackClicked() {
  engine::As<Parameters>(WindowParameters())->backButtonClicked();
}

}  // namespace Ortavia::Velodash
