#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUIA.h"

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUIA) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
