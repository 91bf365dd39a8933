// How the cars of one kind of driver move.
#pragma once

#include <algorithm>

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

// Holds the tuning values for one kind of driver as plain public fields, which
// CarMovementExportImport may overwrite in place. Readers of the top speed should call MaxSpeed(),
// which clamps the raw field at each call. The speed range multiplier is a setter over
// MotorTorqueRange and is not remembered.
class CarMovementParameters : public engine::Asset {
 public:
  // May lie outside the limits below: 40 is driven as 50, 260 as it is, and 1200 as 1000.
  float MaxSpeedKMPerHour = 260;
  // Points of speed and torque. On the straight line from (50, 300) to (200, 0), a speed of 125
  // lies halfway and gives 150.
  engine::Curve MotorTorqueOverSpeedCurve =
      engine::Curve::Linear(std::array{engine::Vec2(0, 200), engine::Vec2(50, 300), engine::Vec2(200, 0)});
  FloatRange SpeedRangeInKMPerHour;
  FloatRange MotorTorqueRange;
  float DiffGearing = 4;
  float BrakeForce = 0;
  FloatRange AngleToTargetDirectionRange;
  float WheelsSteeringSmoothingTime = 0, WheelsSteeringSmoothingMaxSpeed = 0;
  float MinSteerAngleDeviationToStartSteering = 0;
  FloatRange LateralOffsetRangeForVelocityClamping;
  FloatRange MinMaxVelocityAngleDeviationFromTargetPointDirectionByLateralOffset;
  engine::Curve VelocityAngleDeviationFromTargetPointDirectionByLateralOffsetCurve;
  float MinAngleDeviationFromRoadNormalForVelocityClamping = 0;
  float MaxAllowedVerticalVelocity = 0;
  FloatRange LateralOffsetRangeForRotationClamping;
  FloatRange AllowedYRotationDeviationFromRoadDirectionAnglesRange;
  FloatRange AngleDeviationRangeFromRoadNormalForRotationClamping;
  engine::Curve RotationClampingSpeedMultiplierOverDeviationFromRoadNormal;
  FloatRange RotationSlerpTOverNormalizedLateralOffset;
  engine::Curve RotationSlerpByNormalizedLateralOffsetCurve;
  float MaxAngleDeviationFromRoadNormalForClamping = 0;
  FloatRange OffsetFromRoadSurfaceRangeForClampingToRoadNormal;
  FloatRange MaxAllowedAngleDeviationFromRoadNormalByOffsetFromRoad;
  FloatRange RotationClampingToRoadNormalSlerpTByOffsetFromRoad;
  engine::Curve RepulsionForceApplyingCurve;
  // Remote configs can set this from 0 to 10,000.
  float MaxAllowedSpeedLossPerSecondWhileStopping = 0;

  /// As it is driven, in km/h: who stands, or flies off the track, ends no race.
  float MaxSpeed() const { return std::clamp(MaxSpeedKMPerHour, leastMaxSpeed, largestMaxSpeed); }
  // Import checks use the same two limits, so changing them also changes which JSON texts are
  // accepted. The least must not exceed the largest, or std::clamp has undefined behaviour.
  static constexpr float leastMaxSpeed = 50, largestMaxSpeed = 1000;

  /// Reads as 1. Setting it widens the motor's torque by so much.
  float SpeedRangeMultiplier() const { return 1; }
  // Works on the present range, so successive factors build on each other, and 1 is the neutral
  // value.
  void SetSpeedRangeMultiplier(float factor) { MotorTorqueRange.Scale(factor); }

  REFLECTED(CarMovementParameters);
};

}  // namespace Ortavia::Velodash
