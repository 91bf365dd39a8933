// Also sells cars and what belongs to them.
#pragma once

#include "Sources/game/UI/Windows/GarageScreen/GarageScreenUI_B.h"

namespace Ortavia::Velodash {

class GarageScreenUI_BV : public GarageScreenUI_B {
  REFLECTED(GarageScreenUI_BV);
};

}  // namespace Ortavia::Velodash
