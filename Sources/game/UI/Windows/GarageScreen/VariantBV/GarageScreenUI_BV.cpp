/*
 * Registers GarageScreenUI_BV for reflection, with GarageScreenUI_A as its base.
 */
#include "Sources/game/UI/Windows/GarageScreen/VariantBV/GarageScreenUI_BV.h"

namespace Ortavia::Velodash {

REFLECT(GarageScreenUI_BV) { BASE(GarageScreenUI_A); }

}  // namespace Ortavia::Velodash
