/*
 * Describes a product of the store: its reflected data, the id it has in the current platform's
 * store, and its price. Prices in game currency come from the data, while the real price arrives
 * later through SetDataFromStore, which then tells the listeners.
 */
#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"

#include "Sources/game/RewardItems/ConfigFaults.h"
#include "engine/host/Device.h"
#include "engine/sdk/Purchases.h"

using RiruzuraVozav::Base::JsonListConverter;

namespace Ortavia::Velodash {

REFLECT(StoreSpecificId) {
  FIELD(Store);
  FIELD(Id);
}
REFLECT(IAPProductDefinition::Data) {
  FIELD(Name);
  FIELD(Id);
  FIELD(StoreSpecificIds).With(JsonListConverter());
  FIELD(Location);
  FIELD(Type);
  FIELD(RewardType);
  FIELD(RewardAmount);
  FIELD(SpecialOfferID);
  FIELD(DailyDiscountsOfferID);
  FIELD(PriceType);
  FIELD(PriceAmountInReal);
  FIELD(PriceAmountInSoft);
  FIELD(PriceAmountInHard);
  FIELD(PriceDiscount);
  FIELD(PriceString);
}
REFLECT(IAPProductDefinition) {
  BASE(Asset);
  FIELD(data);
}

void IAPProductDefinition::Data::RefuseFaults() const {
  // Only the two prices in game currency are tested.
  Refuse(PriceAmountInSoft < 0 || PriceAmountInHard < 0, "a price below 0");
}

const std::string& IAPProductDefinition::StoreSpecificId() const {
  constexpr int googlePlay = 1, appStore = 5;
  const std::string& platform = engine::Device::Profile().platform;
  const int store = platform == "Android" ? googlePlay : platform == "Ios" ? appStore : 0;
  // The qualified name is needed because this method hides the type of the same name.
  auto found = std::ranges::find(data.StoreSpecificIds, store, &Velodash::StoreSpecificId::Store);
  // On Android an entry with Store 1 and a filled Id wins. With no entry, an empty Id or another
  // platform, the general Id is used.
  return store == 0 || found == data.StoreSpecificIds.end() || found->Id.empty() ? data.Id : found->Id;
}

void IAPProductDefinition::SetDataFromStore(engine::Decimal price, std::string currencyCode, bool owned) {
  data.PriceAmountInReal = price;
  data.PriceString = std::move(currencyCode);
  isPurchased_ = owned;
  hasReceivedRealPrice_ = true;
  // Comes last, so that listeners find the price and the ownership already set.
  onRealPriceDataReceived_();
}

std::optional<Currency> IAPProductDefinition::PriceInGameCurrency() const {
  switch (data.PriceType) {
    case EProcuctPriceType::Soft:
      return Currency{data.PriceAmountInSoft, ECurrencyType::Money};
    case EProcuctPriceType::Hard:
      return Currency{data.PriceAmountInHard, ECurrencyType::Premium};
    case EProcuctPriceType::Real:
      break;
  }
  // A real price has no amount in game currency.
  return {};
}
bool IAPProductDefinition::IsSoldHere() const {
  // Products for game currency don't depend on the purchase service being open.
  return data.PriceType != EProcuctPriceType::Real || engine::sdk::Purchases::Current().IsOpen();
}

}  // namespace Ortavia::Velodash
