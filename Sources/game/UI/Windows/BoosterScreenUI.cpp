/*
 * Registers BoosterScreenUI for reflection, with UIScreen as its base.
 */
#include "Sources/game/UI/Windows/BoosterScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(BoosterScreenUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
