// How a race ended, with a meter that multiplies what was won.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class LevelCompletedBonusMeterUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(LevelCompletedBonusMeterUI);
};

}  // namespace Ortavia::Velodash
