// Offers money for two ads, or a lootbox. Goes when both are watched.
#pragma once

#include "Sources/game/UI/Utils/DoubleRewardedAdButtonController.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Text;
}

namespace Ortavia::Velodash {

class NotEnoughMoneyRewardedPopupUI : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    explicit Parameters(int missingCurrencyAmount) : missingCurrencyAmount(missingCurrencyAmount) {}
    int missingCurrencyAmount;  // 0: none, the player asks for more
  };
  engine::Ref<engine::Text> title;

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnOfferChanged();
  void ShowMissing(int money);

  int wanted_ = 0;  // the price that the player can't pay
  engine::Subscriptions listens_;
  REFLECTED(NotEnoughMoneyRewardedPopupUI);
};

/// What the lootbox holds or gave is shown by other popups; this one comes back after them.
class NotEnoughMoneyLootboxRewardedPopupUI : public NotEnoughMoneyRewardedPopupUI {
 public:
  engine::Ref<LootboxDoubleRewardedAdButtonController> lootboxDoubleRewardedAdButtonController;
  void ShowLootboxInfo();

 protected:
  void InitInternal() override;

 private:
  void GiveLootbox();
  REFLECTED(NotEnoughMoneyLootboxRewardedPopupUI);
};

}  // namespace Ortavia::Velodash
