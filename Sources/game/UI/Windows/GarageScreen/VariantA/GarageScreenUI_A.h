// Shows what the player owns.
#pragma once

#include "Sources/game/UI/Windows/GarageScreen/GarageScreenUI_B.h"

namespace Ortavia::Velodash {

class GarageScreenUI_A : public GarageScreenUI_B {
  REFLECTED(GarageScreenUI_A);
};

}  // namespace Ortavia::Velodash
