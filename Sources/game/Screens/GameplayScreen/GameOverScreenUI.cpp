/*
 * Wires the next button to GoOn while the screen is being initialised; GoOn then has
 * LevelSetupUtility perform the level transition.
 */
#include "Sources/game/Screens/GameplayScreen/GameOverScreenUI.h"

#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

namespace Ortavia::Velodash {

REFLECT(GameOverScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(nextButton);
}

// The base is initialised first, before the button gets its action.
void GameOverScreenUI::InitInternal() {
  UIScreen::InitInternal();
  LeaveBy<&GameOverScreenUI::GoOn>(nextButton, this);
}
void GameOverScreenUI::GoOn() { The::LevelSetupUtility()->PerformLevelTransition(true, false); }

}  // namespace Ortavia::Velodash
