// Offered to a player who lacks the season's currency.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

class DefaultMonthlyEventPopupEventCurrencyOffer : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0, OfferAmount = 0;
  };
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(DefaultMonthlyEventPopupEventCurrencyOffer);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
