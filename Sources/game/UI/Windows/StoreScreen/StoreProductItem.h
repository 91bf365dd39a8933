// Cards of products.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine
namespace Ortavia::UI {
class AnimatedButton;
}

namespace Ortavia::Velodash {

class ProductRealPriceIndicator;
class StoreProductGroup;

/// Shows what it is told, and reports a purchase.
class StoreProductItem : public engine::Component {
 public:
  EProductName productName{};
  engine::Ref<UI::AnimatedButton> purchaseButton;
  engine::Ref<engine::Text> amountText, discountText;
  engine::Ref<ProductRealPriceIndicator> realPriceIndicator;
  engine::Ref<engine::Text> softPriceText, hardPriceText;
  std::string discountFormat = "-{0}%";
  std::vector<engine::Ref<engine::SceneObject>> discountObjs, realPriceModeObjs, softPriceModeObjs,
      hardPriceModeObjs;
  engine::Ref<engine::SceneObject> purchaseClickEffect, purchaseSuccessEffect;  // may be unset

  /// Its group is seen while any of its cards is.
  void SetShown(bool shown);
  bool IsShown() const { return isShown_; }
  void SetAmount(int amount);
  void SetDiscountShown(bool shown);
  /// 0.3 is 30 %.
  void SetDiscount(float discount);
  void SetPriceMode(EProcuctPriceType priceType);
  void SetProductForRealPriceIndicator(const engine::Ref<IProductRealPriceProvider>& product);
  void SetPriceSoft(int price);
  void SetPriceHard(int price);
  void SetPurchaseCallback(const engine::Action<const engine::Ref<StoreProductItem>&>& onPurchase);
  void PlayPurchaseClick();
  void PlayPurchaseSuccess();

  void SetGroup(const engine::Ref<StoreProductGroup>& group) { group_ = group; }
  const engine::Weak<StoreProductGroup>& Group() const { return group_; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPurchaseClicked() { onPurchase_(this); }

  engine::Action<const engine::Ref<StoreProductItem>&> onPurchase_;
  engine::Weak<StoreProductGroup> group_;
  bool isShown_ = true;
  REFLECTED(StoreProductItem);
};

/// Cards under one headline.
class StoreProductGroup : public engine::Component {
 public:
  bool autoFind = true;  // its cards are those below it
  std::vector<engine::Ref<StoreProductItem>> items;
  engine::Ref<engine::SceneObject> notSoldHere;  // stands in for cards that nobody can pay here; may be unset

  void Init();
  void RefreshVisibility();

 private:
  REFLECTED(StoreProductGroup);
};

/// All cards of a panel, in their order.
class StoreProductList : public engine::Component {
 public:
  bool autoFind = true;
  std::vector<engine::Ref<StoreProductItem>> items;

  void Init();
  REFLECTED(StoreProductList);
};

}  // namespace Ortavia::Velodash
