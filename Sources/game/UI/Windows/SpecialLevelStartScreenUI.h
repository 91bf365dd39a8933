// In place of the start screen while a special level waits.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class SpecialLevelStartScreenUI : public UIScreenWithoutWayBack {
 public:
  struct Parameters : UIWindowParameters {
    engine::Action<> startGameButtonClicked, backButtonClicked;
  };
  REFLECTED(SpecialLevelStartScreenUI);
};

}  // namespace Ortavia::Velodash
