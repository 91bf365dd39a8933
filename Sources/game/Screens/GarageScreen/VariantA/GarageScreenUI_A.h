// Shows what the player owns.
#pragma once

#include "Sources/game/Screens/GarageScreen/GarageScreenUI.h"

namespace Ortavia::Velodash {

class GarageScreenUI_A : public GarageScreenUI {
 protected:
  engine::Task<> RebuildPages(engine::CancelToken token) override;
  REFLECTED(GarageScreenUI_A);
};

}  // namespace Ortavia::Velodash
