// Tells that cases lie on the road.
#pragma once

#include "Sources/game/LiveOpsEvents/UI/UILiveOpsPopup.h"

namespace Ortavia::Velodash::LiveOpsEvents {

/// What becomes of a case.
class UILiveOpsPopupCaseChaseTutorial final : public UILiveOpsPopup {
  REFLECTED(UILiveOpsPopupCaseChaseTutorial);
};

class UILiveOpsPopupCaseChaseBasic final : public UILiveOpsPopup {
 public:
  void OnInfoButtonClicked() { ShowTutorial(engine::TypeOf<UILiveOpsPopupCaseChaseTutorial>()); }
  REFLECTED(UILiveOpsPopupCaseChaseBasic);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
