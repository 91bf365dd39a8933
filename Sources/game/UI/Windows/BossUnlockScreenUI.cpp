/*
 * Registers BossUnlockScreenUI for reflection, based on the screen without way back.
 */
#include "Sources/game/UI/Windows/BossUnlockScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(BossUnlockScreenUI) { BASE(UIScreenWithoutWayBack); }

}  // namespace Ortavia::Velodash
