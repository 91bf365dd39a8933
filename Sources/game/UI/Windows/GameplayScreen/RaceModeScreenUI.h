// What the player sees over the road.
#pragma once

#include "Sources/game/Windows/UIWindowBase.h"

namespace Ortavia::Velodash {

/// The base of all screens during a race: the way back does nothing on them.
class ModeScreenUI : public UIScreen {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override {
    return ETypeOfActionOnWindowHidden::None;
  }
  REFLECTED(ModeScreenUI);
};

class RaceModeScreenUI : public ModeScreenUI {
 public:
  struct Parameters : UIWindowParameters {
    int totalCarsNumber = 0;  // the player's included
    int totalLapsNumber = 1;
    bool showLevelNumberIndicator = true;
  };
  bool UnloadWindowWhenHidden() const override { return false; }
  REFLECTED(RaceModeScreenUI);
};

}  // namespace Ortavia::Velodash
