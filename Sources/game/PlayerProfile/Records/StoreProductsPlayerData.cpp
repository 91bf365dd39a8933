/*
 * Keeps the list of products bought for good, free of duplicates, and saves the profile after each
 * addition.
 */
#include "Sources/game/PlayerProfile/Records/StoreProductsPlayerData.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"

namespace Ortavia::Velodash {

REFLECT(StoreProductsPlayerData) {
  FIELD(purchasedNonConsumable);
  FIELD(receivedPayments);
}

bool StoreProductsPlayerData::IsNonConsumablePurchased(EProductName name) const {
  return std::ranges::find(purchasedNonConsumable, name) != purchasedNonConsumable.end();
}
// A product that is already listed isn't added again, but the profile is saved all the same.
void StoreProductsPlayerData::AddPurchasedNonConsumableProduct(EProductName name) {
  if (!IsNonConsumablePurchased(name)) purchasedNonConsumable.push_back(name);
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
