/*
 * Registers GarageScreenUI_A for reflection, with GarageScreenUI_B as its base.
 */
#include "Sources/game/UI/Windows/GarageScreen/VariantA/GarageScreenUI_A.h"

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_A) { BASE(GarageScreenUI_B); }

}  // namespace Ortavia::Velodash
