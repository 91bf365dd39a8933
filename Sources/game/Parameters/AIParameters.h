// How bots drive.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Parameters/AICarProfile.h"
#include "Sources/game/Parameters/GameDifficultyConfig.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

// Says how many bots may drive by a profile. A new entry has no profile and both numbers at 0, so
// the asset has to fill in all three.
struct AICarProfileUsageDefinition {
  engine::Ref<AICarProfile> aiCarProfile;
  int minNumber = 0, maxNumber = 0;  // in one race

  REFLECTED(AICarProfileUsageDefinition);
};

// The tuning for one game difficulty, found by GetAICarByGameDifficultyParameters. Keep one entry
// for each level, as only the first match is returned.
struct AICarByGameDifficultyParameters {
  // An entry that leaves this unset holds the enum's value 0 and is found under that level.
  EGameDifficultyLevel difficultyLevel{};
  FloatRange AISkillRemap;
  float pointOfOvertakingByPlayerStartOffset = 0, pointOfOvertakingPlayerEndOffset = 0;
  // Starts at 1 and not at 0 like its neighbours, because as a multiplier 1 leaves the distance
  // unchanged.
  float catchUpModeDistanceMultiplier = 1;  // of the profile's distance; more: it catches up later
  float AISkillDecreaseFactorDuringPlayerNitroBooster = 0;
  float AISkillDecreaseFactorDuringPlayerNitroBoosterFadeOutTime = 0;  // seconds

  REFLECTED(AICarByGameDifficultyParameters);
};

// Keeps a range of distances, a range of speed percentages and a curve together, so that they are
// tuned as one.
struct SpeedTuningOverDistanceToPlayerParameters {
  FloatRange DistanceToPlayerCarRange, PercentOfPlayerCarSpeedOverDistanceToPlayer;
  engine::Curve BotCarSpeedFactorChangingOverDistanceToPlayerCurve;

  REFLECTED(SpeedTuningOverDistanceToPlayerParameters);
};

// The numbers start at 0 here, so useful tuning has to come from the loaded asset. A new field
// also needs its FIELD line in the .cpp to be reflected.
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
  // The two ranges belong together, offsets first and the speeds they go with second; widening one
  // alone changes what the other yields.
  FloatRange CarDistanceFromStartOffsetBySpeed, SpeedRangeForCarDistanceFromStartOffset;
  FloatRange TargetPointOffsetOverDistanceToObstacleRange, DistanceToObstacleForTargetPointOffsetRange;
  FloatRange MinVelocityVectorAngleDeviationToSkipSpeedClamping;
  // Here the distances come first and the values second, the other way round than for the target
  // point above. The speeds are in km per hour, so convert them before comparing with metres per
  // second.
  FloatRange DistanceToObstacleForSpeedClampingRange, MaxSpeedInKMPerHourByDistanceToObstacleRange;
  engine::Curve MaxSpeedChangeOverDistanceToObstacleCurve;

  // Skill.
  float AISkillChangingTime = 0;
  // Of two leading bots the second is so much better, and the first worse: they pass in turns.
  float AISkillDeviationInFightForLead = 0;
  FloatRange MaxSpeedFactorByAISkill, ObstacleDetectionDistanceFactorByAISkill;
  // Two ranges, one for each end of the skill scale, where the fields named ByAISkill above make
  // do with one.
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

  // Each entry brings its own minimum and maximum, and nothing here checks that the minimum is the
  // smaller.
  std::vector<AICarProfileUsageDefinition> AICarProfiles;
  // Pointers from the lookup below lead into this vector, so adding or removing entries while one
  // is held would leave it dangling.
  std::vector<AICarByGameDifficultyParameters> AICarByGameDifficultyLevelParameters;

  /// Null, and logged, when there is none.
  const AICarByGameDifficultyParameters* GetAICarByGameDifficultyParameters(EGameDifficultyLevel level) const;

  REFLECTED(AIParameters);
};

namespace The {
// The word class makes the lookup take the type, even where the function of the same name would
// hide it.
engine::Ref<class AIParameters> AIParameters();
}

}  // namespace Ortavia::Velodash
