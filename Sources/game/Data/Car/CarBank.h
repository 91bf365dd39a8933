// All cars of the game.
#pragma once

#include "Sources/game/Data/Car/Car.h"

namespace Ortavia::Velodash {

struct CarBankJson {
  JsonPatches<CarJson> cars;
  REFLECTED(CarBankJson);
};

class CarBank final : public engine::Asset, public TypedDataBank<Car>, public IJsonExportable {
 public:
  /// Unset when there is no such car or tier.
  engine::Ref<CarTier> GetCarTier(int carId, int tier) const;

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<CarBankJson>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  /// By the cars' places in the list.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(CarBank);
};

namespace The {
engine::Ref<class CarBank> CarBank();
}

}  // namespace Ortavia::Velodash
