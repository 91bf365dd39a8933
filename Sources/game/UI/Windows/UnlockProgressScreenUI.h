// How far the next prize is.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class UnlockProgressScreenUI : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(UnlockProgressScreenUI);
};

}  // namespace Ortavia::Velodash
