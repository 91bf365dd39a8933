// Cards of products.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "Sources/game/UI/Utils/DoubleClick.h"
#include "engine/scene/Calls.h"
#include "engine/ui/Graphic.h"

namespace engine {
class Text;
}
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class ProductRealPriceIndicator;
class StoreProductGroup;

/// Shows what it is told, and reports a purchase.
class StoreProductItem : public engine::UiComponent {
 public:
  EProductName productName{};
  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<engine::Text> amountText, discountText;
  engine::Ref<ProductRealPriceIndicator> realPriceIndicator;
  engine::Ref<engine::Text> softPriceText, hardPriceText;
  std::string discountFormat = "-{0}%";
  std::vector<engine::Ref<engine::SceneObject>> discountObjs, realPriceModeObjs, softPriceModeObjs,
      hardPriceModeObjs;
  engine::Calls purchaseClickEffect, purchaseSuccessEffect;

  /// Where it can't be sold, its group says so in its place.
  void SetShown(bool shown, bool isSoldHere = true);
  bool IsShown() const { return isShown_; }
  bool IsNotSoldHere() const { return isNotSoldHere_; }
  void SetAmount(int amount);
  void SetDiscountShown(bool shown);
  /// 0.3 is 30 %.
  void SetDiscount(float discount);
  void SetPriceMode(EProcuctPriceType priceType);
  void SetProductForRealPriceIndicator(const engine::Ref<IProductRealPriceProvider>& product);
  void SetPriceSoft(int price);
  void SetPriceHard(int price);
  void SetPurchaseCallback(const engine::Action<const engine::Ref<StoreProductItem>&>& onPurchase);
  void PlayPurchaseClick() { purchaseClickEffect(); }
  void PlayPurchaseSuccess() { purchaseSuccessEffect(); }

  void SetGroup(const engine::Ref<StoreProductGroup>& group) { group_ = group; }
  engine::Ref<StoreProductGroup> Group() const { return group_.Lock(); }

 protected:
  void OnCreate() override;

 private:
  void OnPurchaseClicked();

  engine::Action<const engine::Ref<StoreProductItem>&> onPurchase_;
  engine::Weak<StoreProductGroup> group_;
  bool isShown_ = true, isNotSoldHere_ = false;
  DoubleClick doubleClick_;
  REFLECTED(StoreProductItem);
};

/// Cards under one headline. It is seen while any of them is.
class StoreProductGroup : public engine::UiComponent {
 public:
  bool autoFind = true;  // its cards are those below it
  std::vector<engine::Ref<StoreProductItem>> items;
  engine::Ref<engine::SceneObject> notSoldHere;  // stands in for cards that nobody can pay here; may be unset

  void RefreshVisibility();

 protected:
  void OnCreate() override;
  REFLECTED(StoreProductGroup);
};

/// All cards of a panel, in their order.
class StoreProductList : public engine::Component {
 public:
  bool autoFind = true;
  std::vector<engine::Ref<StoreProductItem>> items;

  /// Each card with the product that it sells.
  void ShowProducts(const engine::Action<const engine::Ref<StoreProductItem>&>& onPurchase);

 protected:
  void OnCreate() override;
  REFLECTED(StoreProductList);
};

}  // namespace Ortavia::Velodash
