#include "Sources/game/Data/Car/CarMovementParameters.h"

namespace Ortavia::Velodash {

REFLECT(CarMovementParameters) {
  BASE(Asset);
  FIELD(MaxSpeedKMPerHour);
  FIELD(MotorTorqueOverSpeedCurve);
  FIELD(SpeedRangeInKMPerHour);
  FIELD(MotorTorqueRange);
  FIELD(DiffGearing);
  FIELD(BrakeForce);
  FIELD(AngleToTargetDirectionRange);
  FIELD(WheelsSteeringSmoothingTime);
  FIELD(WheelsSteeringSmoothingMaxSpeed);
  FIELD(MinSteerAngleDeviationToStartSteering);
  FIELD(LateralOffsetRangeForVelocityClamping);
  FIELD(MinMaxVelocityAngleDeviationFromTargetPointDirectionByLateralOffset);
  FIELD(VelocityAngleDeviationFromTargetPointDirectionByLateralOffsetCurve);
  FIELD(MinAngleDeviationFromRoadNormalForVelocityClamping);
  FIELD(MaxAllowedVerticalVelocity);
  FIELD(LateralOffsetRangeForRotationClamping);
  FIELD(AllowedYRotationDeviationFromRoadDirectionAnglesRange);
  FIELD(AngleDeviationRangeFromRoadNormalForRotationClamping);
  FIELD(RotationClampingSpeedMultiplierOverDeviationFromRoadNormal);
  FIELD(RotationSlerpTOverNormalizedLateralOffset);
  FIELD(RotationSlerpByNormalizedLateralOffsetCurve);
  FIELD(MaxAngleDeviationFromRoadNormalForClamping);
  FIELD(OffsetFromRoadSurfaceRangeForClampingToRoadNormal);
  FIELD(MaxAllowedAngleDeviationFromRoadNormalByOffsetFromRoad);
  FIELD(RotationClampingToRoadNormalSlerpTByOffsetFromRoad);
  FIELD(RepulsionForceApplyingCurve);
  FIELD(MaxAllowedSpeedLossPerSecondWhileStopping);
}
REFLECT(CarMoveData) {
  FIELD(MaxSpeed);
  FIELD(SpeedRangeMultiplier);
  FIELD(MaxAllowedSpeedLossPerSecondWhileStopping);
}
REFLECT(CarMoveDataAll) {
  FIELD(Player);
  FIELD(BotVariants);
}
REFLECT(CarMovementExportImport) {
  BASE(Asset);
  FIELD(Player);
  FIELD(BotVariants);
}

static CarMoveData DataOf(const CarMovementParameters& parameters) {
  return {parameters.MaxSpeedKMPerHour, 1, parameters.MaxAllowedSpeedLossPerSecondWhileStopping};
}
static void Apply(const CarMoveData& data, CarMovementParameters& parameters) {
  parameters.MaxSpeedKMPerHour = data.MaxSpeed;
  parameters.SetSpeedRangeMultiplier(data.SpeedRangeMultiplier);
  parameters.MaxAllowedSpeedLossPerSecondWhileStopping = data.MaxAllowedSpeedLossPerSecondWhileStopping;
}

std::string CarMovementExportImport::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                  EJsonType jsonType) const {
  CarMoveDataAll all{DataOf(*Player), {}};
  for (const engine::Ref<CarMovementParameters>& bot : BotVariants) all.BotVariants.push_back(DataOf(*bot));
  return *JsonExtensions::SerializeToJson(all, prettyPrint, settings, jsonType, true);
}

void CarMovementExportImport::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                             EJsonType jsonType) {
  CarMoveDataAll all = ImportedRecord<CarMoveDataAll>(json, settings, jsonType);
  Apply(all.Player, *Player);
  if (all.BotVariants.size() != BotVariants.size()) {
    engine::LogError("Не совпадает количетсво ботов в ремоут конфиге и в игре!");
  }
  for (size_t i = 0; i < std::min(all.BotVariants.size(), BotVariants.size()); ++i) {
    Apply(all.BotVariants[i], *BotVariants[i]);
  }
}

}  // namespace Ortavia::Velodash
