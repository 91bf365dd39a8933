// Offered to a player who lacks money for something of the season.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventPopupMoneyOffer : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0;
  };
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(MonthlyEventPopupMoneyOffer);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
