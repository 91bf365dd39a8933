// Where one car gets better.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash {

class UpgradeScreenUI : public UIScreen {
 public:
  struct Parameters : UIWindowParameters {
    int CarID = 0;
    bool IsPitstopMode = false;  // between two races; what follows then shows the next screen
    engine::Action<> OnCarFullyUpgraded;
  };

  bool IsPitstopMode() const;

  bool UnloadWindowWhenHidden() const override { return false; }
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override;
  ETypeOfActionOnWindowHidden TypeOfActionOnWindowHidden() const override;
  REFLECTED(UpgradeScreenUI);
};

}  // namespace Ortavia::Velodash
