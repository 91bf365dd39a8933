/*
 * Registers the settings shared by all races and hands out the single asset that holds them. The
 * first request loads it from its path and keeps it in a static slot, from which later requests
 * are served. The accessor in The goes through the same slot, so both ways lead to the same
 * object.
 */
#include "Sources/game/Parameters/GlobalGameParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/assets/Assets.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

REFLECT(CarsFinishingAnimationParametes) {
  FIELD(firstRowDistance);
  FIELD(columnsSpacing);
  FIELD(rowsSpacing);
  FIELD(animationSpeed);
  FIELD(animationCurve);
  FIELD(rotationToTargetSpeed);
}

REFLECT(CarRepulsionParameters) {
  FIELD(repulsionForceMultiplier);
  FIELD(forceThresholdToTriggerRepulsion);
  FIELD(repulsionTime);
  FIELD(referenceMaxForceForRemapping);
  FIELD(forceRemappingRange);
}

// A field added to the class needs a line here too, or reflection won't know it.
REFLECT(GlobalGameParameters) {
  BASE(Asset);
  FIELD(OptimizeProjectionCalculation);
  FIELD(UseJobForRoadSliceByDistanceEvaluation);
  FIELD(InterstitialAdDisplayPoint);
  FIELD(AIAirbornBehaviourFix);
  FIELD(NumberOfAdditionalBots);
  FIELD(CameraDefaultCullDistance);
  FIELD(CarOffTrackStateDetectionTime);
  FIELD(CarUpsideDownStateDetectionTime);
  FIELD(CarStuckStateDetectionTime);
  FIELD(CarSpeedRangeForObstacleRepulsionForce);
  FIELD(ObstalceRepulsionForceOverCarSpeed);
  FIELD(ObstalceRepulsionForceMode);
  FIELD(ObstacleRepulsionEffectTime);
  FIELD(CarSpeedRangeForGravityScaling);
  FIELD(CarGravityScaleOverSpeedRange);
  FIELD(CarGravityScaleOverSpeedChangingCurve);
  FIELD(PlayerRespawnDelayAfterCrash);
  FIELD(CarRollbackDistanceAfterCrash);
  FIELD(ExtraSpacingBetweenCarsOnRespawn);
  FIELD(ExtraSpacingFromObstaclesOnRespawn);
  FIELD(ObstaclesInFrontOfTheCarDetectionDistanceOnRespawn);
  FIELD(SwipeLengthToOffsetByOneUnit);
  FIELD(ConstantLateralOffsetScreenXPositionRange);
  FIELD(ConstantLateralOffsetChangingSpeedRange);
  FIELD(LateralOffsetSmoothingTime);
  FIELD(LateralOffsetSmoothingMaxSpeed);
  FIELD(m_OpponentCarsNumber);
  FIELD(SpawnAreaMinOffsetFromTrackStart);
  FIELD(CarsStartPositionsMatrixColumns);
  FIELD(CarsStartPositionsColumnsInterval);
  FIELD(CarsStartPositionsRowsInterval);
  FIELD(CarsStartPositionsIntervalOnBossLevel);
  FIELD(CarsFinishingAnimationParametes);
  FIELD(CarsRepulsionEnabled);
  FIELD(RepulsionForceMode);
  FIELD(ContiguousRepulsionIgnoreTime);
  FIELD(LateralRepulsionParameters);
  FIELD(ForwardRepulsionParameters);
  FIELD(PlayerResistanceToLateralRepulsion);
  FIELD(PlayerResistanceToForwardRepulsion);
  FIELD(TestRepulsionForcePower);
}

// Returns a reference to the slot itself, which spares frequent callers a copy of the Ref.
const engine::Ref<GlobalGameParameters>& GlobalGameParameters::Instance() {
  static engine::Static<engine::Ref<GlobalGameParameters>> instance;  // asked for many times a step
  // The test is on the content of the slot, not on whether this ran before: if a load leaves it
  // empty, the next call tries again. Once filled, it is not asked for again here while the slot
  // keeps its value.
  if (!*instance) *instance = engine::Assets::Get<GlobalGameParameters>("Parameters/GlobalGameParameters");
  return *instance;
}
// Returns the Ref by value, unlike Instance, so code that runs many times a step does better with
// Instance. The qualifier is needed since the bare name would mean this function.
engine::Ref<GlobalGameParameters> The::GlobalGameParameters() {
  return Velodash::GlobalGameParameters::Instance();
}

}  // namespace Ortavia::Velodash
