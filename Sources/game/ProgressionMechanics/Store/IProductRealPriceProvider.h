// What a product costs in real money.
#pragma once

#include <string>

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

 protected:
  ~IProductRealPriceProvider() = default;
};

}  // namespace Ortavia::Velodash
