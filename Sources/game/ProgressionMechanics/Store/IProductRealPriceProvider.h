// What a product costs, as a price label asks for it.
#pragma once

#include <optional>
#include <string>

#include "Sources/game/Values/Currency.h"
#include "engine/core/Callback.h"
#include "engine/core/Decimal.h"

namespace Ortavia::Velodash {

class IProductRealPriceProvider {
 public:
  /// Raised once the platform's store has told its prices.
  virtual engine::Event<>& OnRealPriceDataReceived() = 0;
  virtual bool HasReceivedRealPrice() const = 0;
  virtual engine::Decimal PriceInRealCurrency() const = 0;
  virtual std::string CurrencyISOCode() const = 0;

  /// Coins or gems. Set when no real money is asked for: then the price is known at once.
  virtual std::optional<Currency> PriceInGameCurrency() const { return {}; }
  /// False for real money where nobody can pay it.
  virtual bool IsSoldHere() const { return true; }

 protected:
  ~IProductRealPriceProvider() = default;
};

}  // namespace Ortavia::Velodash
