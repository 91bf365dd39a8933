// Says what the bonus of a car is.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::LiveOpsEvents {

class UILiveOpsPopupCarBonusTutorial : public UIPopupWindowBase {
 public:
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(UILiveOpsPopupCarBonusTutorial);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
