/*
 * Describes SpecialLevelStartScreenUI to reflection, with UIScreenWithoutWayBack as its base.
 */
#include "Sources/game/UI/Windows/SpecialLevelStartScreenUI.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelStartScreenUI) { BASE(UIScreenWithoutWayBack); }

}  // namespace Ortavia::Velodash
