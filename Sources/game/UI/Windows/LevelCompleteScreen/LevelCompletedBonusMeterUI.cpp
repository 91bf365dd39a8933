/*
 * Describes LevelCompletedBonusMeterUI to reflection, with UIScreen as its base.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"

namespace Ortavia::Velodash {

REFLECT(LevelCompletedBonusMeterUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
