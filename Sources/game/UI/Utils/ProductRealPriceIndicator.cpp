/*
 * Shows what a product costs, either in game currency with an icon or in real money. A real price
 * may arrive late: Init then shows a loading icon and waits for the provider's event, which leads
 * to ShowPrice. The provider is held only until the price has been written. The discount variant
 * shows the price as it would be without the discount.
 */
#include "Sources/game/UI/Utils/ProductRealPriceIndicator.h"

#include "Sources/game/UI/Utils/Labels.h"
#include "Sources/game/UI/Utils/SetSeen.h"

namespace Ortavia::Velodash {

REFLECT(ProductRealPriceIndicator) {
  BASE(Component);
  FIELD(priceFormat);
  FIELD(priceLabel);
  FIELD(priceLoadingIcon);
  FIELD(currencyIcon);
  FIELD(coin);
  FIELD(gem);
}
REFLECT(ProductRealPriceWithDiscountIndicator) { BASE(ProductRealPriceIndicator); }

using Indicator = ProductRealPriceIndicator;

void Indicator::Init(engine::Ref<IProductRealPriceProvider> realPriceProvider) {
  // Ends the wait for an earlier product, whose late price would otherwise end up in this label.
  Forget();
  _realPriceProvider = std::move(realPriceProvider);
  const std::optional<Currency> price = _realPriceProvider->PriceInGameCurrency();
  SetSeen(currencyIcon, price.has_value());
  if (price && currencyIcon) currencyIcon->sprite = price->Type == ECurrencyType::Money ? coin : gem;
  // A price in game currency and a product that isn't sold here need no answer from outside, so
  // there is nothing to wait for.
  if (price || !_realPriceProvider->IsSoldHere() || _realPriceProvider->HasReceivedRealPrice())
    return ShowPrice();
  priceLabel->sceneObject().SetActive(false);
  priceLoadingIcon->SetActive(true);
  _realPriceProvider->OnRealPriceDataReceived().Subscribe<&Indicator::ShowPrice>(this);
}
void Indicator::ShowPrice() {
  priceLabel->sceneObject().SetActive(true);
  priceLoadingIcon->SetActive(false);
  priceLabel->SetValue(GetPriceLabelString(*_realPriceProvider));
  // Comes last, because the label text still needs the provider.
  Forget();
}
void Indicator::Forget() {
  if (auto provider = std::exchange(_realPriceProvider, nullptr))
    provider->OnRealPriceDataReceived().Unsubscribe<&Indicator::ShowPrice>(this);
}

bool Indicator::IsForTests(const IProductRealPriceProvider& product) {
  // XTS is the code that ISO 4217 reserves for tests.
  return product.CurrencyISOCode() == "XTS";
}
/// Coins and gems have an icon in place of their currency's name.
std::string Indicator::PriceText(const engine::Decimal& price, const std::string& currency) const {
  std::string format = priceFormat;
  // Cuts the four characters of " {1}" from a copy: "{0} {1}" becomes "{0}", and 500 gives "500"
  // without a trailing space. A "{1}" with no space before it stays.
  if (const size_t name = format.find(" {1}"); currency.empty() && name != std::string::npos)
    format.erase(name, 4);
  return FormatOr(price.ToText(), format, price, currency);
}
std::string Indicator::GetPriceLabelString(const IProductRealPriceProvider& product) const {
  if (const std::optional<Currency> price = product.PriceInGameCurrency()) return PriceText(price->Value, "");
  if (!product.IsSoldHere()) return Localization::LocalizedText("not_sold_here", "Not sold here");
  if (IsForTests(product)) return "TEST";
  return PriceText(product.PriceInRealCurrency(), product.CurrencyISOCode());
}

void ProductRealPriceWithDiscountIndicator::Init(
    engine::Ref<IProductRealPriceProvider> productRealPriceProvider, float discount) {
  // Must be set before Init, which may write the label at once.
  _discount = discount;
  Indicator::Init(std::move(productRealPriceProvider));
}
std::string ProductRealPriceWithDiscountIndicator::GetPriceLabelString(
    const IProductRealPriceProvider& product) const {
  const int percent = engine::RoundToInt(_discount * 100);
  auto withoutDiscount = [&](const engine::Decimal& price, int decimals) {
    // The price given is what remains after the discount, so at 25 percent 7.50 is 7.50 / 75 * 100
    // = 10. From 100 percent on the divisor would be zero or negative, so the price is left as it
    // is.
    return percent < 100 ? (price / (100 - percent) * 100).Round(decimals) : price;
  };
  if (const std::optional<Currency> price = product.PriceInGameCurrency())
    return PriceText(withoutDiscount(price->Value, 0), "");
  // There is no earlier price to show in these cases, so the label is left blank.
  if (!product.IsSoldHere() || IsForTests(product)) return "";
  constexpr int DecimalsAfterDot = 2;
  return PriceText(withoutDiscount(product.PriceInRealCurrency(), DecimalsAfterDot),
                   product.CurrencyISOCode());
}

}  // namespace Ortavia::Velodash
