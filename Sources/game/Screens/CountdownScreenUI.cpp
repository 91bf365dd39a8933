/*
 * Registers the countdown screen with reflection, as a UIScreenWithoutWayBack without fields.
 */
#include "Sources/game/Screens/CountdownScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(CountdownScreenUI) { BASE(UIScreenWithoutWayBack); }

}  // namespace Ortavia::Velodash
