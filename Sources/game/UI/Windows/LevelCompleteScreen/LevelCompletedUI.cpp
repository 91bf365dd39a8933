#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUI.h"

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUI) { BASE(UIScreenWithoutWayBack); }

}  // namespace Ortavia::Velodash
