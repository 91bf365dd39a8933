/*
 * Registers GarageScreenUI_C for reflection, with GarageScreenUI_A as its base.
 */
#include "Sources/game/UI/Windows/GarageScreen/VariantC/GarageScreenUI_C.h"

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_C) { BASE(GarageScreenUI_A); }

}  // namespace Ortavia::Velodash
