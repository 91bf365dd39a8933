// Sells products, and gives what was bought.
#pragma once

#include "Sources/game/ProgressionMechanics/Store/IAPProductDefinition.h"
#include "Sources/game/Services/Service.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {
struct SoldProduct;
}
namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class StoreParameters;

/// Payment and goods reach the disk together, so a game that is killed has both or neither. What was paid
/// with real money and isn't in the profile yet is given as soon as the platform's store has answered, also
/// in a later run. It outlives a change of the profile.
class StoreProductManager final : public engine::Object {
 public:
  StoreProductManager(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                      engine::Ref<StoreParameters> storeParameters);
  /// Asks the platform's store for its prices, and for what is paid already.
  void Connect();

  const std::vector<engine::Ref<IAPProductDefinition>>& Products() const;
  /// Unset when there is none. That is logged, and also a product without an id.
  engine::Ref<IAPProductDefinition> GetProduct(EProductName name) const;
  engine::Ref<IAPProductDefinition> GetProduct(std::string_view id) const;
  /// Tells whether it was bought and given: at once, unless it costs real money. A shortage is the caller's
  /// business.
  void PurchaseProduct(EProductName name, const engine::Action<bool>& onPurchaseResult = {});

 private:
  void OnStoreAnswered();
  void RefreshProductDatas();
  void ReceivePaidProducts();
  engine::Ref<IAPProductDefinition> FindSold(std::string_view storeId) const;
  static engine::sdk::SoldProduct SoldAs(const IAPProductDefinition& product);

  engine::Task<> PurchaseInStore(engine::Ref<IAPProductDefinition> product,
                                 engine::Action<bool> onPurchaseResult);
  bool PurchaseProductForInGameMoney(const IAPProductDefinition& product);
  bool CanBeReceived(const IAPProductDefinition& product) const;
  void ReceiveProductReward(const IAPProductDefinition& product);
  void GiveReward(const IAPProductDefinition& product);
  void CheckNoAds(const IAPProductDefinition& product);

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<StoreParameters> _storeParameters;
};

SERVICE(StoreProductManager, StoreProductManager);

}  // namespace Ortavia::Velodash
