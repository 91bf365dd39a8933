// The store's money, for who lacks some for something of the season.
#pragma once

#include "Sources/game/Store/UI/StoreProductItem.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"
#include "Sources/game/UI/Windows/Base/UIWindowBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Goes by itself once enough is bought.
class MonthlyEventPopupMoneyOffer final : public UIPopupWindowBase {
 public:
  struct Parameters : UIWindowParameters {
    int MissingAmount = 0;
  };
  engine::Ref<StoreProductList> productList;
  engine::Ref<PlayerCurrencyIndicator> currencyIndicator;
  engine::Ref<UI::CurrencyAnimatorBase> currencyAnimator;
  engine::Ref<engine::Text> missingAmount;
  engine::Ref<UI::ShortTimeNotificationUI> messageTemplate;  // says why nothing was bought
  Sound::SoundItemID collectSound;

  std::string GetScreenName() const override { return "mth_firehorse_nogold"; }  // as reports know it

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;

 private:
  void ShowMissing() const;
  void Purchase(const engine::Ref<StoreProductItem>& card);
  engine::Task<> OnPurchased(engine::Ref<StoreProductItem> card, int moneyBefore, bool isBought);

  int missing_ = 0;
  REFLECTED(MonthlyEventPopupMoneyOffer);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
