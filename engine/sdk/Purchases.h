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

struct Payment {
  std::string id;  // another one for each purchase
  std::string product;
};

/// Who is killed between a payment and its goods gets them later: the game writes down that the player has
/// them, and then finishes the payment. The store tells of it at each start until then.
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

  /// False where nobody can pay, as on a desktop. Then Connect gets no answer.
  virtual bool IsOpen() const = 0;

  /// Once it is bought, its payment is among the unfinished ones.
  virtual Task<PurchaseResult> Buy(std::string id) = 0;
  /// The oldest first; known with the products.
  virtual std::vector<Payment> Unfinished() const = 0;
  virtual void Finish(const std::string& paymentId) = 0;
};

}  // namespace engine::sdk
