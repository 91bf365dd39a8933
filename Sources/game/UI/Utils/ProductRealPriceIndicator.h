// Prices of products.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/IProductRealPriceProvider.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

/// Real money waits until the platform's store has told its prices, and shows that. Coins and gems don't.
/// Where nobody can pay real money, the label says so; and in the currency for tests it reads "TEST".
class ProductRealPriceIndicator : public engine::Component {
 public:
  std::string priceFormat = "{0} {1}";  // the price and its currency
  engine::Ref<engine::Text> priceLabel;
  engine::Ref<engine::SceneObject> priceLoadingIcon;
  engine::Ref<engine::Image> currencyIcon;  // of coins and gems; may be unset
  engine::Ref<engine::Sprite> coin, gem;    // what it shows

  void Init(engine::Ref<IProductRealPriceProvider> realPriceProvider);

 protected:
  virtual std::string GetPriceLabelString(const IProductRealPriceProvider& product) const;
  std::string PriceText(const engine::Decimal& price, const std::string& currency) const;
  static bool IsForTests(const IProductRealPriceProvider& product);
  void OnDestroy() override { Forget(); }  // one that is hidden meanwhile has its price when it comes back

 private:
  void ShowPrice();
  void Forget();
  engine::Ref<IProductRealPriceProvider> _realPriceProvider;  // while it waits
  REFLECTED(ProductRealPriceIndicator);
};

/// What the product costs without its discount.
class ProductRealPriceWithDiscountIndicator : public ProductRealPriceIndicator {
 public:
  /// 0.3 is 30 %.
  void Init(engine::Ref<IProductRealPriceProvider> productRealPriceProvider, float discount);

 protected:
  std::string GetPriceLabelString(const IProductRealPriceProvider& product) const override;

 private:
  float _discount = 0;
  REFLECTED(ProductRealPriceWithDiscountIndicator);
};

}  // namespace Ortavia::Velodash
