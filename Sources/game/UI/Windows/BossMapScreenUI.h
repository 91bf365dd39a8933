// The bosses that are beaten, and those ahead.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class BossMapScreenUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(BossMapScreenUI);
};

}  // namespace Ortavia::Velodash
