#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUI.h"

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
