// Sells cars along a way of slots.
#pragma once

#include "Sources/game/UI/Windows/GarageScreen/VariantA/GarageScreenUI_A.h"

namespace Ortavia::Velodash {

class GarageScreenUI_C : public GarageScreenUI_A {
  REFLECTED(GarageScreenUI_C);
};

}  // namespace Ortavia::Velodash
