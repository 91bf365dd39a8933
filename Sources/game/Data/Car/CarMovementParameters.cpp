/*
 * Lists the stored fields of CarMovementParameters for reflection, on top of those of Asset. The
 * speed limits and the speed range multiplier are absent because they are constants and accessors
 * without state of their own.
 */
#include "Sources/game/Data/Car/CarMovementParameters.h"

namespace Ortavia::Velodash {

REFLECT(CarMovementParameters) {
  BASE(Asset);
  // Holds the raw number. The limits are applied when MaxSpeed() reads it, so an out-of-range
  // value stays visible here.
  FIELD(MaxSpeedKMPerHour);
  FIELD(MotorTorqueOverSpeedCurve);
  FIELD(SpeedRangeInKMPerHour);
  // Carries the effect of SetSpeedRangeMultiplier, which has no field of its own.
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

}  // namespace Ortavia::Velodash
