/*
 * Gives this screen its reflection data, which lists no fields.
 */
#include "Sources/game/UI/Windows/UnlockProgressScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(UnlockProgressScreenUI) { BASE(UIScreen); }

}  // namespace Ortavia::Velodash
