#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"

#include "Sources/game/Services/The.h"
#include "Sources/game/Windows/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

void CompletedRaceLevelUIScreenFlow::Show() { Complete(); }

void RaceScreens::ShowRaceScreen(int, int) {
  if (The::HasUIController()) The::UIController()->HideCurrentScreenUI();
}

}  // namespace Ortavia::Velodash
