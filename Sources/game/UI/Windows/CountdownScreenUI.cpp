/*
 * Registers CountdownScreenUI for reflection, based on the screen without way back.
 */
#include "Sources/game/UI/Windows/CountdownScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(CountdownScreenUI) { BASE(UIScreenWithoutWayBack); }

}  // namespace Ortavia::Velodash
