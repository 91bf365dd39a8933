// What holds for all races.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"
#include "engine/physics/RigidBody.h"

namespace Ortavia::Velodash {

// The first value is also the default of the field in GlobalGameParameters, which is
// value-initialized.
enum class EIntersitialAdDisplayPoint : int {
  AtLevelLoadingStart = 0,
  DuringLevelLoading = 1,
  AtLevelLoadingEnd = 2
};

/// How the cars line up after the finish.
struct CarsFinishingAnimationParametes {
  // These defaults hold for a freshly made object; the asset may bring its own.
  float firstRowDistance = 80;  // metres behind the finish
  float columnsSpacing = 6, rowsSpacing = 18;
  float animationSpeed = 20;
  engine::Curve animationCurve;
  float rotationToTargetSpeed = 10;

  REFLECTED(CarsFinishingAnimationParametes);
};

using CarsFinishingAnimationParametesOverride = ValueOverride<CarsFinishingAnimationParametes>;

// Used once for sideways and once for forward pushes, so that each can be tuned alone. All its
// plain numbers start at 0, the multiplier and the time included, so useful values have to come
// from the asset.
struct CarRepulsionParameters {
  float repulsionForceMultiplier = 0, forceThresholdToTriggerRepulsion = 0;
  float repulsionTime = 0;  // seconds
  float referenceMaxForceForRemapping = 0;
  FloatRange forceRemappingRange;

  REFLECTED(CarRepulsionParameters);
};

// A plain store of values without logic of its own. Most numbers start at 0 and mean little until
// the asset is loaded, so get the shared object through Instance instead of making one.
class GlobalGameParameters : public engine::Asset {
 public:
  bool OptimizeProjectionCalculation = false, UseJobForRoadSliceByDistanceEvaluation = false;
  EIntersitialAdDisplayPoint InterstitialAdDisplayPoint{};
  bool AIAirbornBehaviourFix = false;
  int NumberOfAdditionalBots = 0;
  float CameraDefaultCullDistance = 0;

  // A car counts as lost after so many seconds.
  float CarOffTrackStateDetectionTime = 0, CarUpsideDownStateDetectionTime = 0,
        CarStuckStateDetectionTime = 0;

  FloatRange CarSpeedRangeForObstacleRepulsionForce, ObstalceRepulsionForceOverCarSpeed;
  engine::ForceMode ObstalceRepulsionForceMode{};
  float ObstacleRepulsionEffectTime = 0;

  FloatRange CarSpeedRangeForGravityScaling, CarGravityScaleOverSpeedRange;
  engine::Curve CarGravityScaleOverSpeedChangingCurve;

  // Respawn.
  float PlayerRespawnDelayAfterCrash = 0;  // seconds
  float CarRollbackDistanceAfterCrash = 0;
  // Unlike the other respawn values, these two start above 0, so some extra room is asked for even
  // where the asset doesn't set them.
  float ExtraSpacingBetweenCarsOnRespawn = 1, ExtraSpacingFromObstaclesOnRespawn = 5;
  float ObstaclesInFrontOfTheCarDetectionDistanceOnRespawn = 0;

  // Steering.
  float SwipeLengthToOffsetByOneUnit = 0;
  FloatRange ConstantLateralOffsetScreenXPositionRange, ConstantLateralOffsetChangingSpeedRange;
  float LateralOffsetSmoothingTime = 0, LateralOffsetSmoothingMaxSpeed = 0;

  // The start grid.
  int m_OpponentCarsNumber = 0;
  // This offset and the three columns below have working defaults, but the intervals start at 0
  // and must be set for the cars to stand apart.
  float SpawnAreaMinOffsetFromTrackStart = 20;
  int CarsStartPositionsMatrixColumns = 3;
  float CarsStartPositionsColumnsInterval = 0, CarsStartPositionsRowsInterval = 0;
  float CarsStartPositionsIntervalOnBossLevel = 0;
  // The type is qualified because the member has the same name; without it the name would change
  // its meaning within the class, which C++ forbids.
  Velodash::CarsFinishingAnimationParametes CarsFinishingAnimationParametes;

  // Cars that touch push each other away.
  bool CarsRepulsionEnabled = true;
  engine::ForceMode RepulsionForceMode{};
  float ContiguousRepulsionIgnoreTime = 0;
  CarRepulsionParameters LateralRepulsionParameters, ForwardRepulsionParameters;
  float PlayerResistanceToLateralRepulsion = 0, PlayerResistanceToForwardRepulsion = 0;
  float TestRepulsionForcePower = 0;  // stored, not used

  // Loads the asset on first use and gives the shared slot by reference.
  static const engine::Ref<GlobalGameParameters>& Instance();
  // The number as stored; NumberOfAdditionalBots is not added to it.
  int OpponentCarsNumber() const { return m_OpponentCarsNumber; }

  REFLECTED(GlobalGameParameters);
};

namespace The {
engine::Ref<class GlobalGameParameters> GlobalGameParameters();
}

}  // namespace Ortavia::Velodash
