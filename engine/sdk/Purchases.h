// Things for real money.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Decimal.h"
#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

struct SoldProduct {
  std::string id;
  Decimal price;
  std::string currency;  // "EUR"
  bool owned = false;
};

enum class PurchaseResult { Bought, Cancelled, NotAvailable, Failed };

class Purchases : public Outside<Purchases> {
 public:
  static Ref<Purchases> MakeStandIn();

  struct Wanted {
    std::string id;
    bool consumable = true;
    SoldProduct usual;  // what a stand-in sells it for
  };
  /// Asks for what the store knows of these. ProductsChanged tells when it has answered, and later changes.
  virtual void Connect(const std::vector<Wanted>& products) = 0;
  virtual const std::vector<SoldProduct>& Products() const = 0;
  Event<> ProductsChanged;

  virtual Task<PurchaseResult> Buy(std::string id) = 0;
};

}  // namespace engine::sdk
