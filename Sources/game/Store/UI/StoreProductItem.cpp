/*
 * Fills the store's product cards and keeps their groups in step. A StoreProductList looks up the
 * product for each card and pushes visibility, prices, discount and amount into it, along with the
 * purchase callback. A card keeps no product of its own; a click hands the card itself to that
 * callback. Each change of visibility makes the card's group decide anew whether it is seen and
 * whether it shows its notice.
 */
#include "Sources/game/Store/UI/StoreProductItem.h"

#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"
#include "Sources/game/UI/Utils/SetSeen.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(StoreProductItem) {
  BASE(UiComponent);
  FIELD(productName);
  FIELD(purchaseButton);
  FIELD(amountText);
  FIELD(discountText);
  FIELD(realPriceIndicator);
  FIELD(softPriceText);
  FIELD(hardPriceText);
  FIELD(discountFormat);
  FIELD(discountObjs);
  FIELD(realPriceModeObjs);
  FIELD(softPriceModeObjs);
  FIELD(hardPriceModeObjs);
  FIELD(purchaseClickEffect);
  FIELD(purchaseSuccessEffect);
}
REFLECT(StoreProductGroup) {
  BASE(UiComponent);
  FIELD(autoFind);
  FIELD(items);
  FIELD(notSoldHere);
}
REFLECT(StoreProductList) {
  BASE(Component);
  FIELD(autoFind);
  FIELD(items);
}

// ---- A card ----

void StoreProductItem::OnCreate() {
  purchaseButton->Clicked.Subscribe<&StoreProductItem::OnPurchaseClicked>(this);
}

void StoreProductItem::OnPurchaseClicked() {
  // The second click of a double click is dropped, so a hasty tap doesn't ask for two purchases.
  if (!doubleClick_.IsSecond()) onPurchase_(this);
}

void StoreProductItem::SetShown(bool shown, bool isSoldHere) {
  // Listed and sold here shows the card; listed but not sold here hides it and lets the group show
  // its notice; unlisted does neither.
  isShown_ = shown && isSoldHere;
  isNotSoldHere_ = shown && !isSoldHere;
  sceneObject().SetActive(isShown_);
  // Comes after both flags are set, since the group reads them from its cards. A card without a
  // group skips this.
  if (const Ref<StoreProductGroup> group = group_.Lock()) group->RefreshVisibility();
}

void StoreProductItem::SetAmount(int amount) { amountText->SetValue(std::to_string(amount)); }
void StoreProductItem::SetDiscountShown(bool shown) { SetSeen(discountObjs, shown); }
void StoreProductItem::SetDiscount(float discount) {
  if (!discountText) return;
  // Rounded to a whole percent: 0.3 gives 30, and "-{0}%" turns it into "-30%".
  const int percent = engine::RoundToInt(discount * 100);
  discountText->SetValue(FormatOr(std::to_string(percent), discountFormat, percent));
}

void StoreProductItem::SetPriceMode(EProcuctPriceType priceType) {
  SetSeen(realPriceModeObjs, priceType == EProcuctPriceType::Real);
  SetSeen(softPriceModeObjs, priceType == EProcuctPriceType::Soft);
  SetSeen(hardPriceModeObjs, priceType == EProcuctPriceType::Hard);
}
void StoreProductItem::SetProductForRealPriceIndicator(const Ref<IProductRealPriceProvider>& product) {
  if (realPriceIndicator) realPriceIndicator->Init(product);
}
void StoreProductItem::SetPriceSoft(int price) {
  if (softPriceText) softPriceText->SetValue(std::to_string(price));
}
void StoreProductItem::SetPriceHard(int price) {
  if (hardPriceText) hardPriceText->SetValue(std::to_string(price));
}
void StoreProductItem::SetPurchaseCallback(const engine::Action<const Ref<StoreProductItem>&>& onPurchase) {
  onPurchase_ = onPurchase;
}

// ---- Many of them ----

void StoreProductGroup::OnCreate() {
  if (autoFind) items = sceneObject().GetAllInChildren<StoreProductItem>(true);
  // The group owns its cards, while each card holds it only weakly, so they don't keep each other
  // alive in a circle.
  for (const Ref<StoreProductItem>& item : items) item->SetGroup(this);
}
void StoreProductGroup::RefreshVisibility() {
  const bool isAnyNotSold =
      std::ranges::any_of(items, [](const auto& item) { return item->IsNotSoldHere(); });
  SetSeen(notSoldHere, isAnyNotSold);
  // The group stays active for the notice alone, even when none of its cards is seen. It asks the
  // cards' flags, not their scene objects.
  sceneObject().SetActive(isAnyNotSold ||
                          std::ranges::any_of(items, [](const auto& item) { return item->IsShown(); }));
}

void StoreProductList::OnCreate() {
  if (autoFind) items = sceneObject().GetAllInChildren<StoreProductItem>(true);
}

void StoreProductList::ShowProducts(const engine::Action<const Ref<StoreProductItem>&>& onPurchase) {
  for (const Ref<StoreProductItem>& item : items) {
    const Ref<IAPProductDefinition> product = The::StoreProductManager()->GetProduct(item->productName);
    if (!product) {
      // A missing product is logged and skips only this card, which keeps its state; the others
      // are still filled.
      engine::LogError(engine::Format("[Store Screen] No product for item with name: {0}",
                                      engine::NameOf(item->productName)));
      continue;
    }
    const bool isListed = product->Location() == EProductLocation::Store;
    // Called before the unlisted cards are skipped, because this is what hides them.
    item->SetShown(isListed, product->IsSoldHere());
    if (!isListed) continue;
    item->SetPriceMode(product->PriceType());
    item->SetProductForRealPriceIndicator(product);
    item->SetPriceSoft(product->PriceAmountInSoft());
    item->SetPriceHard(product->PriceAmountInHard());
    // At 0 the discount's objects are hidden, so the text set next isn't seen through them.
    item->SetDiscountShown(product->PriceDiscount() > 0);
    item->SetDiscount(product->PriceDiscount());
    item->SetAmount(product->RewardAmount());
    item->SetPurchaseCallback(onPurchase);
  }
}

}  // namespace Ortavia::Velodash
