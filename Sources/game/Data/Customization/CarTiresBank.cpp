/*
 * Binds tire records and their bank to the names used in JSON and assets, and gives access to the
 * loaded bank.
 */
#include "Sources/game/Data/Customization/CarTiresBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(CarTireData) {
  BASE(CosmeticData);
  FIELD(itemName).Named("tireName");
}

REFLECT(CarTire) {
  DescribeCosmetic(type);
  FIELD(tirePrefab);
}

REFLECT(CarTiresBankJson) { FIELD(datas).Named("carSkins").With(JsonListConverter()); }
REFLECT(CarTiresBank) {
  BASE(Asset);
  // The asset's key differs from the JSON one above; keep them apart.
  FIELD(items).Named("carTires");
}

engine::Ref<CarTiresBank> The::CarTiresBank() { return BankOf<Velodash::CarTiresBank>(); }

}  // namespace Ortavia::Velodash
