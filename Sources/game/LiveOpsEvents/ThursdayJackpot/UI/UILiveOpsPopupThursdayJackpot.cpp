/*
 * Reflects the event's popup and its tutorial window, and opens the tutorial by its type when the
 * info button is clicked.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsPopupThursdayJackpot.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupThursdayJackpotTutorial) { BASE(UIPopupWindowBase); }
REFLECT(UILiveOpsPopupThursdayJackpot) {
  BASE(UILiveOpsPopup);
  METHOD(OnInfoButtonClicked);
}

void UILiveOpsPopupThursdayJackpot::OnInfoButtonClicked() {
  ShowTutorial(engine::TypeOf<UILiveOpsPopupThursdayJackpotTutorial>());
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
