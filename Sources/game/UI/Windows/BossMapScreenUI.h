// The bosses that are beaten, and those ahead.
#pragma once

#include "Sources/game/Windows/UIWindowBase.h"

namespace Ortavia::Velodash {

class BossMapScreenUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(BossMapScreenUI);
};

}  // namespace Ortavia::Velodash
