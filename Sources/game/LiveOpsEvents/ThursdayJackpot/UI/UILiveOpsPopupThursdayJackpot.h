// Tells that the jackpot's boxes lie on the road.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"

namespace Ortavia::Velodash::LiveOpsEvents {

// A popup for the event and the tutorial that its info button opens. Both answer None when asked
// for the action of the back button. The tutorial adds nothing else; the popup adds its click
// handler.
class UILiveOpsPopupThursdayJackpotTutorial : public UIPopupWindowBase {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  REFLECTED(UILiveOpsPopupThursdayJackpotTutorial);
};

class UILiveOpsPopupThursdayJackpot : public UILiveOpsPopup {
 public:
  ETypeOfActionOnBackButton TypeOfActionOnBackButton() const override {
    return ETypeOfActionOnBackButton::None;
  }
  void OnInfoButtonClicked();
  REFLECTED(UILiveOpsPopupThursdayJackpot);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
