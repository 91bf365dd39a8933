// Offers charges of a booster before a race.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class BoosterScreenUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(BoosterScreenUI);
};

}  // namespace Ortavia::Velodash
