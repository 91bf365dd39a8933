// Also sells cars and what belongs to them.
#pragma once

#include "Sources/game/UI/Windows/GarageScreen/VariantA/GarageScreenUI_A.h"

namespace Ortavia::Velodash {

class GarageScreenUI_BV : public GarageScreenUI_A {
  REFLECTED(GarageScreenUI_BV);
};

}  // namespace Ortavia::Velodash
