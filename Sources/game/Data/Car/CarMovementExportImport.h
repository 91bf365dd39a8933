// What remote configs may change of how cars move.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

struct CarMoveData {
  float MaxSpeed = 260;  // km/h
  float SpeedRangeMultiplier = 1;
  float MaxAllowedSpeedLossPerSecondWhileStopping = 0;

  REFLECTED(CarMoveData);
};

struct CarMoveDataAll {
  CarMoveData Player;
  std::vector<CarMoveData> BotVariants;

  REFLECTED(CarMoveDataAll);
};

/// A JSON text changes the parameters in place: bot profiles refer to the same ones.
class CarMovementExportImport final : public engine::Asset, public IJsonExportable {
 public:
  engine::Ref<CarMovementParameters> Player;
  std::vector<engine::Ref<CarMovementParameters>> BotVariants;

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<CarMoveDataAll>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(CarMovementExportImport);
};

}  // namespace Ortavia::Velodash
