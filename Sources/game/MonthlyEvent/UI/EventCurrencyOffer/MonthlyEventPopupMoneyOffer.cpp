/*
 * Sells the store's money to a player who lacks some, and closes once the gap is filled. The
 * product list calls Purchase for a chosen card; the store's answer then leads to OnPurchased,
 * which works out from the balance how much came in. missing_ carries the rest from one purchase
 * to the next.
 */
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupMoneyOffer.h"

#include "Sources/Common/Localization/TextLocalizer.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/EventCurrencyOfferPopup.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailure.h"
#include "Sources/game/Store/UI/StorePanelBase.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupMoneyOffer) {
  BASE(UIPopupWindowBase);
  FIELD(productList);
  FIELD(currencyIndicator);
  FIELD(currencyAnimator);
  FIELD(missingAmount);
  FIELD(messageTemplate);
  FIELD(collectSound);
}

using Popup = MonthlyEventPopupMoneyOffer;

void Popup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  if (const auto own = ParametersOfType<Parameters>(parameters)) missing_ = own->MissingAmount;
  ShowMissing();
  productList->ShowProducts(engine::Bind<&Popup::Purchase>(this));
}
void Popup::ShowMissing() const {
  missingAmount->SetValue(
      Localization::LocalizedText("need_more_money", "Need {0} more money!").Formatted({missing_}));
}

void Popup::Purchase(const Ref<StoreProductItem>& card) {
  // Shared, so the block lasts until its last copy is gone: the local one ends with this method,
  // the callback's when the result comes or the callback is dropped.
  auto block = std::make_shared<WindowInputBlock>(this);
  card->PlayPurchaseClick();
  currencyIndicator->SetManualUpdateModeState(true);
  // The balance is captured before the purchase starts; in the result it could already include the
  // new money.
  const engine::Action<bool> onResult = {
      this, [this, card, block, before = currencyIndicator->CurrentAmount()](bool isBought) mutable {
        block.reset();
        OnPurchased(card, before, isBought).Forget();
      }};
  The::StoreProductManager()->PurchaseProduct(card->productName, onResult);
}

engine::Task<> Popup::OnPurchased(Ref<StoreProductItem> card, int moneyBefore, bool isBought) {
  const int gained = currencyIndicator->CurrentAmount() - moneyBefore;
  if (!isBought)
    ExplainPurchaseFailure(*The::StoreProductManager()->GetProduct(card->productName), messageTemplate,
                           transform());
  // The balance decides here, not isBought: money that came in is shown even after a reported
  // failure.
  if (gained <= 0) {
    // Undoes the manual mode set in Purchase, as no gift animation follows.
    currencyIndicator->SetManualUpdateModeState(false);
    co_return;
  }
  // With 100 missing, a gain of 60 leaves 40, and one of 150 leaves 0.
  missing_ = std::max(missing_ - gained, 0);
  ShowMissing();
  card->PlayPurchaseSuccess();
  collectSound.Play();
  currencyAnimator->CurrencyStart = &card->rect();
  // Awaited, so that the window closes after the animation and not during it.
  co_await currencyIndicator->ShowGift(currencyAnimator, moneyBefore,
                                       StorePanelBase::GetAnimatedCount(moneyBefore, moneyBefore + gained));
  if (missing_ == 0) Close();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
