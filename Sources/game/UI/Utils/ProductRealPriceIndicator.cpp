#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"

#include "Sources/game/UI/Utils/Labels.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(ProductRealPriceIndicator) {
  BASE(Component);
  FIELD(priceFormat);
  FIELD(priceLabel);
  FIELD(priceLoadingIcon);
}
REFLECT(ProductRealPriceWithDiscountIndicator) { BASE(ProductRealPriceIndicator); }

using Indicator = ProductRealPriceIndicator;

void Indicator::Init(engine::Ref<IProductRealPriceProvider> realPriceProvider) {
  Forget();
  _realPriceProvider = std::move(realPriceProvider);
  if (_realPriceProvider->HasReceivedRealPrice()) return ShowPrice();
  priceLabel->sceneObject().SetActive(false);
  priceLoadingIcon->SetActive(true);
  _realPriceProvider->OnRealPriceDataReceived().Subscribe<&Indicator::ShowPrice>(this);
}
void Indicator::ShowPrice() {
  priceLabel->sceneObject().SetActive(true);
  priceLoadingIcon->SetActive(false);
  priceLabel->SetValue(GetPriceLabelString(*_realPriceProvider));
  Forget();
}
void Indicator::Forget() {
  if (auto provider = std::exchange(_realPriceProvider, nullptr))
    provider->OnRealPriceDataReceived().Unsubscribe<&Indicator::ShowPrice>(this);
}

std::string Indicator::PriceText(const engine::Decimal& price, const std::string& currency) const {
  return FormatOr(price.ToText(), priceFormat, price, currency);
}
std::string Indicator::GetPriceLabelString(const IProductRealPriceProvider& product) const {
  return PriceText(product.PriceInRealCurrency(), product.CurrencyISOCode());
}

void ProductRealPriceWithDiscountIndicator::Init(
    engine::Ref<IProductRealPriceProvider> productRealPriceProvider, float discount) {
  _discount = discount;
  Indicator::Init(std::move(productRealPriceProvider));
}
std::string ProductRealPriceWithDiscountIndicator::GetPriceLabelString(
    const IProductRealPriceProvider& product) const {
  constexpr int DecimalsAfterDot = 2;
  const int percent = engine::RoundToInt(_discount * 100);
  engine::Decimal price = product.PriceInRealCurrency();
  if (percent < 100) price = (price / (100 - percent) * 100).Round(DecimalsAfterDot);
  return PriceText(price, product.CurrencyISOCode());
}

}  // namespace Ortavia::Velodash
