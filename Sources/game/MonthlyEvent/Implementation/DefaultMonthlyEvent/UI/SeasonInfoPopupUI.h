// Says how long the season still runs.
#pragma once

#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

class SeasonInfoPopupUI : public UIPopupWindowBase {
 public:
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(SeasonInfoPopupUI);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
