/*
 * Registers the case chase popup and its tutorial for reflection, with the info button's handler.
 */
#include "Sources/game/LiveOpsEvents/CaseChase/UI/UILiveOpsPopupCaseChaseBasic.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupCaseChaseTutorial) { BASE(UILiveOpsPopup); }
REFLECT(UILiveOpsPopupCaseChaseBasic) {
  BASE(UILiveOpsPopup);
  METHOD(OnInfoButtonClicked);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
