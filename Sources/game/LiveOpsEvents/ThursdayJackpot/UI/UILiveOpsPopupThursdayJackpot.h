// Tells that the jackpot's boxes lie on the road.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class UILiveOpsPopupThursdayJackpotTutorial : public UIPopupWindowBase {
  REFLECTED(UILiveOpsPopupThursdayJackpotTutorial);
};

class UILiveOpsPopupThursdayJackpot : public UILiveOpsPopup {
 public:
  void OnInfoButtonClicked();
  REFLECTED(UILiveOpsPopupThursdayJackpot);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
