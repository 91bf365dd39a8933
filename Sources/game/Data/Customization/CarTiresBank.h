// The wheels that a car may have.
#pragma once

#include "Sources/game/Data/Customization/Cosmetic.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

struct CarTireData : CosmeticData {
  CarTireData() { itemName.localizationKey = "no_name_tire"; }
  REFLECTED(CarTireData);
};

class CarTire final : public Cosmetic<CarTireData> {
 public:
  static constexpr std::string_view notFound = "Can't find CarTire with ID: <b>{0}</b>";
  engine::AssetRef<engine::SceneObject> tirePrefab;  // the wheels
  REFLECTED(CarTire);
};

struct CarTiresBankJson {
  JsonPatches<CarTireData> datas;
  REFLECTED(CarTiresBankJson);
};

/// Its JSON names the list "carSkins": files out there do.
class CarTiresBank final : public ItemBank<CarTire, CarTiresBankJson> {
  REFLECTED(CarTiresBank);
};

namespace The {
engine::Ref<class CarTiresBank> CarTiresBank();
}

}  // namespace Ortavia::Velodash
