/*
 * Registers the race screens for reflection, RaceModeScreenUI on top of ModeScreenUI.
 */
#include "Sources/game/UI/Windows/GameplayScreen/RaceModeScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(ModeScreenUI) { BASE(UIScreen); }
REFLECT(RaceModeScreenUI) { BASE(ModeScreenUI); }

}  // namespace Ortavia::Velodash
