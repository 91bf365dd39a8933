// A lootbox with season coins for an ad, for who lacks some.
#pragma once

#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/EventCurrencyOfferPopup.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Goes while another popup shows the lootbox, and comes back while coins are missing.
class MonthlyEventPopupEventCurrencyOfferLootbox final : public EventCurrencyOfferPopup {
 public:
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0;
    LootboxChest Lootbox;
  };
  void ShowLootboxInfo();

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnRewardedOfferAccepted() override;

 private:
  static void ShowAgain(int missingAmount, const LootboxChest& lootbox);
  engine::Ref<Parameters> _parameters;
  REFLECTED(MonthlyEventPopupEventCurrencyOfferLootbox);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
