// Sells cars along a way of slots.
#pragma once

#include "Sources/game/UI/Windows/GarageScreen/GarageScreenUI_B.h"

namespace Ortavia::Velodash {

class GarageScreenUI_C : public GarageScreenUI_B {
  REFLECTED(GarageScreenUI_C);
};

}  // namespace Ortavia::Velodash
