// The paints that a car may have.
#pragma once

#include "Sources/game/Data/Customization/Cosmetic.h"

namespace engine {
class Material;
}

namespace Ortavia::Velodash {

// Adds no fields to CosmeticData; a type of its own lets the reflection name them for skins.
struct CarSkinData : CosmeticData {
  REFLECTED(CarSkinData);
};

class CarSkin final : public Cosmetic<CarSkinData> {
 public:
  static constexpr std::string_view notFound = "Can't find CarSkin with ID: {0}";
  // Not part of CarSkinData, so the JSON record cannot replace it.
  engine::AssetRef<engine::Material> bodyMaterial;
  REFLECTED(CarSkin);
};

struct CarSkinsBankJson {
  // Goes by the name "carSkins" in JSON.
  JsonPatches<CarSkinData> datas;
  REFLECTED(CarSkinsBankJson);
};

class CarSkinsBank final : public ItemBank<CarSkin, CarSkinsBankJson> {
  REFLECTED(CarSkinsBank);
};

namespace The {
engine::Ref<class CarSkinsBank> CarSkinsBank();
}

}  // namespace Ortavia::Velodash
