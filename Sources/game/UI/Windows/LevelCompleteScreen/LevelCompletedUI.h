// How a race ended, with the way to the next boss.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class LevelCompletedUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(LevelCompletedUI);
};

}  // namespace Ortavia::Velodash
