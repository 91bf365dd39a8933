// What the player has bought for good.
#pragma once

#include <vector>

#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct StoreProductsPlayerData {
  std::vector<EProductName> purchasedNonConsumable;
  REFLECTED(StoreProductsPlayerData);
};

}  // namespace Ortavia::Velodash
