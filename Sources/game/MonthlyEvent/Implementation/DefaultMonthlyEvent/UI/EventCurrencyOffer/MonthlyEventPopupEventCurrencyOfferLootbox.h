// Offered to a player who lacks the season's currency for a chest.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventPopupEventCurrencyOfferLootbox : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0;
    LootboxChest Lootbox;
  };
  void Show(const engine::Ref<UIWindowParameters>&) override { NOT_BUILT; }
  REFLECTED(MonthlyEventPopupEventCurrencyOfferLootbox);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
