/*
 * Binds skin records and their bank to the names used in JSON and assets, and gives access to the
 * loaded bank.
 */
#include "Sources/game/Data/Customization/CarSkinsBank.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(CarSkinData) {
  BASE(CosmeticData);
  // An inherited field, listed here for its own key.
  FIELD(itemName).Named("skinName");
}

REFLECT(CarSkin) {
  DescribeCosmetic(type);
  FIELD(bodyMaterial);
}

REFLECT(CarSkinsBankJson) { FIELD(datas).Named("carSkins").With(JsonListConverter()); }
REFLECT(CarSkinsBank) {
  BASE(Asset);
  FIELD(items).Named("carSkins");
}

engine::Ref<CarSkinsBank> The::CarSkinsBank() { return BankOf<Velodash::CarSkinsBank>(); }

}  // namespace Ortavia::Velodash
