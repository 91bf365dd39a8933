/*
 * Binds neon records and their bank to the names used in JSON and assets, and gives access to the
 * loaded bank.
 */
#include "Sources/game/Data/Customization/CarNeonsBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(CarNeonData) {
  BASE(CosmeticData);
  // An inherited field, listed here for its own key.
  FIELD(itemName).Named("neonName");
}

REFLECT(CarNeon) {
  DescribeCosmetic(type);
  FIELD(neonPrefab);
}

REFLECT(CarNeonsBankJson) { FIELD(datas).Named("carNeons").With(JsonListConverter()); }
REFLECT(CarNeonsBank) {
  BASE(Asset);
  FIELD(items).Named("carNeons");
}

engine::Ref<CarNeonsBank> The::CarNeonsBank() { return BankOf<Velodash::CarNeonsBank>(); }

}  // namespace Ortavia::Velodash
