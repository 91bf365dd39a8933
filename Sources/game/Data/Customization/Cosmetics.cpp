/*
 * Maps paints, wheels and neon lights to the field names under which they are read and written.
 * The data records, the items and the banks are described in turn, from the inside out. The Json
 * records hold only the data of the items, while the banks list the items themselves.
 */
#include "Sources/game/Data/Customization/Cosmetics.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

// The item name is left out here, since the derived records below add it under keys of their own.
REFLECT(CosmeticData) {
  FIELD(unlockSource);
  FIELD(costCurrency);
}
REFLECT(CarTireData) {
  BASE(CosmeticData);
  FIELD(itemName).Named("tireName");
}
REFLECT(CarSkinData) {
  BASE(CosmeticData);
  FIELD(itemName).Named("skinName");
}
REFLECT(CarNeonData) {
  BASE(CosmeticData);
  FIELD(itemName).Named("neonName");
}

// The kind is deduced from the builder, so the shared fields are registered on the concrete class
// and its own asset field can follow them.
template <class Kind>
static void DescribeCosmetic(engine::TypeBuilder<Kind>& type) {
  BASE(engine::Asset);
  FIELD(m_ID);
  FIELD(icon);
  FIELD(iconColor);
  FIELD(data);
}
REFLECT(CarTire) {
  DescribeCosmetic(type);
  FIELD(tirePrefab);
}
REFLECT(CarSkin) {
  DescribeCosmetic(type);
  FIELD(bodyMaterial);
}
REFLECT(CarNeon) {
  DescribeCosmetic(type);
  FIELD(neonPrefab);
}

REFLECT(CarTiresBankJson) { FIELD(datas).Named("carSkins").With(JsonListConverter()); }
REFLECT(CarSkinsBankJson) { FIELD(datas).Named("carSkins").With(JsonListConverter()); }
REFLECT(CarNeonsBankJson) { FIELD(datas).Named("carNeons").With(JsonListConverter()); }
REFLECT(CarTiresBank) {
  BASE(Asset);
  FIELD(items).Named("carTires");
}
REFLECT(CarSkinsBank) {
  BASE(Asset);
  FIELD(items).Named("carSkins");
}
REFLECT(CarNeonsBank) {
  BASE(Asset);
  FIELD(items).Named("carNeons");
}

// Inside these functions the bare name would mean the function itself, so the class is reached
// through Velodash.
engine::Ref<CarTiresBank> The::CarTiresBank() { return BankOf<Velodash::CarTiresBank>(); }
engine::Ref<CarSkinsBank> The::CarSkinsBank() { return BankOf<Velodash::CarSkinsBank>(); }
engine::Ref<CarNeonsBank> The::CarNeonsBank() { return BankOf<Velodash::CarNeonsBank>(); }

}  // namespace Ortavia::Velodash
