// How far the next prize is.
#pragma once

#include "Sources/game/Windows/UIWindowBase.h"

namespace Ortavia::Velodash {

class UnlockProgressScreenUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(UnlockProgressScreenUI);
};

}  // namespace Ortavia::Velodash
