/*
 * Registers the tuning of bots with the engine's reflection and gives access to it.
 * The::AIParameters fetches the loaded asset, and its GetAICarByGameDifficultyParameters then
 * picks the entry for a game difficulty. Both can come back with null, so callers check twice.
 */
#include "Sources/game/Parameters/AIParameters.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

// FIELD takes the member's own name, so renaming a member in the header means renaming it here
// too.
REFLECT(AICarProfileUsageDefinition) {
  FIELD(aiCarProfile);
  FIELD(minNumber);
  FIELD(maxNumber);
}

// difficultyLevel is the key that the lookup below compares; the other fields are the values it
// leads to.
REFLECT(AICarByGameDifficultyParameters) {
  FIELD(difficultyLevel);
  FIELD(AISkillRemap);
  FIELD(pointOfOvertakingByPlayerStartOffset);
  FIELD(pointOfOvertakingPlayerEndOffset);
  FIELD(catchUpModeDistanceMultiplier);
  FIELD(AISkillDecreaseFactorDuringPlayerNitroBooster);
  FIELD(AISkillDecreaseFactorDuringPlayerNitroBoosterFadeOutTime);
}

REFLECT(SpeedTuningOverDistanceToPlayerParameters) {
  FIELD(DistanceToPlayerCarRange);
  FIELD(PercentOfPlayerCarSpeedOverDistanceToPlayer);
  FIELD(BotCarSpeedFactorChangingOverDistanceToPlayerCurve);
}

// The profiles and the entries by difficulty at the end are lists of the records registered above.
REFLECT(AIParameters) {
  BASE(Asset);
  FIELD(RespawnDelayAfterCrash);
  FIELD(LateralOffsetChangeSmoothingTime);
  FIELD(LateralOffsetSmoothingMaxSpeed);
  FIELD(DeviationFromTargetDistanceToPlayerToAlterRespawnPosition);
  FIELD(OffsetFromPlayerOnRespawnIfBotTooFarBehind);
  FIELD(BotMinDistanceToFinishOnRespawn);
  FIELD(MaxSpeedBoostFactorIfNearPlayer);
  FIELD(DistanceBehindPlayerForMaxSpeedBoostClamping);
  FIELD(DistanceAheadOfPlayerForMaxSpeedBoostClamping);
  FIELD(CarSpeedRangeForObstacleDetectionDistance);
  FIELD(ObstaclesDetectionDistanceRangeOverCarSpeed);
  FIELD(ObstacleDetectionDistanceRandomOffsetRange);
  FIELD(OtherCarsDetectionDistance);
  FIELD(DistanceFromLethalObstacleToIgnoreNonLethalObstacles);
  FIELD(ObstaclesDetectionTimeInterval);
  FIELD(CarDistanceFromStartOffsetBySpeed);
  FIELD(SpeedRangeForCarDistanceFromStartOffset);
  FIELD(TargetPointOffsetOverDistanceToObstacleRange);
  FIELD(DistanceToObstacleForTargetPointOffsetRange);
  FIELD(MinVelocityVectorAngleDeviationToSkipSpeedClamping);
  FIELD(DistanceToObstacleForSpeedClampingRange);
  FIELD(MaxSpeedInKMPerHourByDistanceToObstacleRange);
  FIELD(MaxSpeedChangeOverDistanceToObstacleCurve);
  FIELD(AISkillChangingTime);
  FIELD(AISkillDeviationInFightForLead);
  FIELD(MaxSpeedFactorByAISkill);
  FIELD(ObstacleDetectionDistanceFactorByAISkill);
  FIELD(NormalizedLateralOffsetRangeAtMinAISkill);
  FIELD(NormalizedLateralOffsetRangeAtMaxAISkill);
  FIELD(DistanceToObstacleForSpeedClampingFactorByAISkill);
  FIELD(MotorTorqueFactorAtMinAISkill);
  FIELD(MotorTorqueFactorAtMaxAISkill);
  FIELD(WheelsForwardFrictionStiffnessByAISkill);
  FIELD(WheelsForwardFrictionStiffnessInterpolationCurve);
  FIELD(VelocityAngleDeviationOffsetAtMinAISkill);
  FIELD(VelocityAngleDeviationOffsetAtMaxAISkill);
  FIELD(YAngleDeviationFromRoadDirectionOffsetAtMinAISkill);
  FIELD(YAngleDeviationFromRoadDirectionOffsetAtMaxAISkill);
  FIELD(MaxSpeedMultiplierInCatchUpModeByAISkill);
  FIELD(MotorTorqueMultiplierInCatchUpModeByAISkill);
  FIELD(WheelsFrictionStiffnessMultiplierInCatchUpModeByAISkill);
  FIELD(AICarProfiles);
  FIELD(AICarByGameDifficultyLevelParameters);
}

// Searches the list from the front and returns the entry itself, not a copy, so what it points to
// lives no longer than this asset and its list.
const AICarByGameDifficultyParameters* AIParameters::GetAICarByGameDifficultyParameters(
    EGameDifficultyLevel level) const {
  // The projection compares only difficultyLevel. With entries for levels A, B and B, asking for B
  // gives the one at index 1, and the last is never reached.
  auto found = std::ranges::find(AICarByGameDifficultyLevelParameters, level,
                                 &AICarByGameDifficultyParameters::difficultyLevel);
  // Turns the iterator into a plain pointer into the vector.
  if (found != AICarByGameDifficultyLevelParameters.end()) return &*found;
  // A missing level is a gap in the config, so the log names the level to add.
  engine::LogError("Can't find 'AICarByGameDifficultyLevelParameters' for game difficulty level: " +
                   engine::NameOf(level));
  return nullptr;
}

// Velodash:: is needed because inside this function the bare name means the function, not the
// class.
engine::Ref<AIParameters> The::AIParameters() { return ParametersOf<Velodash::AIParameters>(); }

}  // namespace Ortavia::Velodash
