// How bots drive.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "Sources/game/Parameters/RaceParameters.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

/// A kind of bot. It keeps a distance to the player that changes along the race, and its skill, 0 to 1,
/// follows from how far it is off.
class AICarProfile : public engine::Asset {
 public:
  float trackDistancePercentToMatchWithThePlayer = 0;  // of the race, 0 to 1
  float offsetFromPlayerRange = 0;
  // All distances in metres, ahead of the player; less than 0 is behind.
  float targetDistanceFromPlayerAtTheStart = 0, targetDistanceFromPlayerAtTheEnd = 0;
  float AISkillNearTargetDistance = 0;
  float offsetFromTargetDistanceForMaxSkillDeviation = 0;
  float AISkillMultiplierAtRaceStart = 0, AISkillMultiplierAtRaceStartFadeOutTime = 0;  // seconds
  float distanceBehindPlayerToIgnoreObstacles = 0;
  float offsetFromTargetDistanceFromPlayerToEnableCatchUpMode = 0;
  engine::Ref<CarMovementParameters> movementParameters;
  EAIDifficultyLevel difficulty = EAIDifficultyLevel::Easy;

  REFLECTED(AICarProfile);
};

struct AICarProfileUsageDefinition {
  engine::Ref<AICarProfile> aiCarProfile;
  int minNumber = 0, maxNumber = 0;  // in one race

  REFLECTED(AICarProfileUsageDefinition);
};

struct AICarByGameDifficultyParameters {
  EGameDifficultyLevel difficultyLevel{};
  FloatRange AISkillRemap;
  float pointOfOvertakingByPlayerStartOffset = 0, pointOfOvertakingPlayerEndOffset = 0;
  float catchUpModeDistanceMultiplier = 0;
  float AISkillDecreaseFactorDuringPlayerNitroBooster = 0;
  float AISkillDecreaseFactorDuringPlayerNitroBoosterFadeOutTime = 0;  // seconds

  REFLECTED(AICarByGameDifficultyParameters);
};

struct SpeedTuningOverDistanceToPlayerParameters {
  FloatRange DistanceToPlayerCarRange, PercentOfPlayerCarSpeedOverDistanceToPlayer;
  engine::Curve BotCarSpeedFactorChangingOverDistanceToPlayerCurve;

  REFLECTED(SpeedTuningOverDistanceToPlayerParameters);
};

class AIParameters : public engine::Asset {
 public:
  // Respawn.
  float RespawnDelayAfterCrash = 0;  // seconds
  float LateralOffsetChangeSmoothingTime = 0, LateralOffsetSmoothingMaxSpeed = 0;
  float DeviationFromTargetDistanceToPlayerToAlterRespawnPosition = 0;
  float OffsetFromPlayerOnRespawnIfBotTooFarBehind = 0;
  float BotMinDistanceToFinishOnRespawn = 0;

  // Near the player.
  float MaxSpeedBoostFactorIfNearPlayer = 0;
  float DistanceBehindPlayerForMaxSpeedBoostClamping = 0, DistanceAheadOfPlayerForMaxSpeedBoostClamping = 0;

  // Obstacles.
  FloatRange CarSpeedRangeForObstacleDetectionDistance, ObstaclesDetectionDistanceRangeOverCarSpeed;
  FloatRange ObstacleDetectionDistanceRandomOffsetRange;
  float OtherCarsDetectionDistance = 0;
  float DistanceFromLethalObstacleToIgnoreNonLethalObstacles = 0;
  float ObstaclesDetectionTimeInterval = 0;  // seconds
  FloatRange CarDistanceFromStartOffsetBySpeed, SpeedRangeForCarDistanceFromStartOffset;
  FloatRange TargetPointOffsetOverDistanceToObstacleRange, DistanceToObstacleForTargetPointOffsetRange;
  FloatRange MinVelocityVectorAngleDeviationToSkipSpeedClamping;
  FloatRange DistanceToObstacleForSpeedClampingRange, MaxSpeedInKMPerHourByDistanceToObstacleRange;
  engine::Curve MaxSpeedChangeOverDistanceToObstacleCurve;

  // Skill.
  float AISkillChangingTime = 0;
  FloatRange MaxSpeedFactorByAISkill, ObstacleDetectionDistanceFactorByAISkill;
  FloatRange NormalizedLateralOffsetRangeAtMinAISkill, NormalizedLateralOffsetRangeAtMaxAISkill;
  FloatRange DistanceToObstacleForSpeedClampingFactorByAISkill;
  FloatRange MotorTorqueFactorAtMinAISkill, MotorTorqueFactorAtMaxAISkill;
  FloatRange WheelsForwardFrictionStiffnessByAISkill;
  engine::Curve WheelsForwardFrictionStiffnessInterpolationCurve;
  FloatRange VelocityAngleDeviationOffsetAtMinAISkill, VelocityAngleDeviationOffsetAtMaxAISkill;
  FloatRange YAngleDeviationFromRoadDirectionOffsetAtMinAISkill,
      YAngleDeviationFromRoadDirectionOffsetAtMaxAISkill;

  // Catching up.
  FloatRange MaxSpeedMultiplierInCatchUpModeByAISkill, MotorTorqueMultiplierInCatchUpModeByAISkill;
  FloatRange WheelsFrictionStiffnessMultiplierInCatchUpModeByAISkill;

  std::vector<AICarProfileUsageDefinition> AICarProfiles;
  std::vector<AICarByGameDifficultyParameters> AICarByGameDifficultyLevelParameters;

  /// Null, and logged, when there is none.
  const AICarByGameDifficultyParameters* GetAICarByGameDifficultyParameters(EGameDifficultyLevel level) const;

  REFLECTED(AIParameters);
};

}  // namespace Ortavia::Velodash
