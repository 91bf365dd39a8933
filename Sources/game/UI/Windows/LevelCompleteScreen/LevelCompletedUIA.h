// How a race ended, with everybody's place.
#pragma once

#include "Sources/game/Windows/UIWindowBase.h"

namespace Ortavia::Velodash {

class LevelCompletedUIA : public UIScreen {
 public:
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(LevelCompletedUIA);
};

}  // namespace Ortavia::Velodash
