// The lights that may shine below a car.
#pragma once

#include "Sources/game/Data/Customization/Cosmetic.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

// Adds no fields to CosmeticData; a type of its own lets the reflection name them for neons.
struct CarNeonData : CosmeticData {
  REFLECTED(CarNeonData);
};

class CarNeon final : public Cosmetic<CarNeonData> {
 public:
  static constexpr std::string_view notFound = "Can't find CarNeon with ID: {0}";
  // Not part of CarNeonData, so the JSON record cannot replace it.
  engine::AssetRef<engine::SceneObject> neonPrefab;
  REFLECTED(CarNeon);
};

struct CarNeonsBankJson {
  // Goes by the name "carNeons" in JSON.
  JsonPatches<CarNeonData> datas;
  REFLECTED(CarNeonsBankJson);
};

class CarNeonsBank final : public ItemBank<CarNeon, CarNeonsBankJson> {
  REFLECTED(CarNeonsBank);
};

namespace The {
engine::Ref<class CarNeonsBank> CarNeonsBank();
}

}  // namespace Ortavia::Velodash
