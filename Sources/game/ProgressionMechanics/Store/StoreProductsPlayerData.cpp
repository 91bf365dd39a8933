/*
 * Makes the list of permanently bought products known to the reflection.
 */
#include "Sources/game/ProgressionMechanics/Store/StoreProductsPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(StoreProductsPlayerData) { FIELD(purchasedNonConsumable); }

}  // namespace Ortavia::Velodash
