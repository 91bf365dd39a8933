/*
 * Registers BossMapScreenUI for reflection, with UIScreen as its base.
 */
#include "Sources/game/UI/Windows/BossMapScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(BossMapScreenUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
