// Over the countdown before a race against a boss.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class CountdownScreenUI : public UIScreenWithoutWayBack {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(CountdownScreenUI);
};

}  // namespace Ortavia::Velodash
