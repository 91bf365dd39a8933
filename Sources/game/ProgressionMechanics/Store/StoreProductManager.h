// What is sold for real money.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/IProductRealPriceProvider.h"
#include "Sources/game/Services/Service.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/NotBuilt.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

// The fixed underlying type makes the enum complete here, so the methods below can take it by
// value without knowing its enumerators.
enum class EProductName : int;

// The price interface has a protected destructor, so a product can't be deleted through it, only
// as an engine::Object.
class IAPProductDefinition : public engine::Object, public IProductRealPriceProvider {
 public:
  virtual int RewardAmount() const = 0;
};

class StoreProductManager : public engine::Object {
 public:
  StoreProductManager(const engine::Ref<RiruzuraVozav::Base::ILogger>&, const engine::Ref<engine::Asset>&) {
    NOT_BUILT;
  }
  /// Unset when it isn't sold.
  engine::Ref<IAPProductDefinition> GetProduct(EProductName) const { return nullptr; }
  /// Tells whether it was bought.
  void PurchaseProduct(EProductName, const engine::Action<bool>& callback) { callback(false); }
};

SERVICE(StoreProductManager, StoreProductManager);

}  // namespace Ortavia::Velodash
