// What the player has bought for good.
#pragma once

#include <string>
#include <vector>

#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

class StoreProductsPlayerData {
 public:
  bool IsNonConsumablePurchased(EProductName name) const;
  void AddPurchasedNonConsumableProduct(EProductName name);

  /// Payments of the platform's store whose goods are in this profile. Each stays until the store has
  /// forgotten it, so that a game which was killed in between doesn't give them twice.
  std::vector<std::string> receivedPayments;

 private:
  std::vector<EProductName> purchasedNonConsumable;
  REFLECTED(StoreProductsPlayerData);
};

}  // namespace Ortavia::Velodash
