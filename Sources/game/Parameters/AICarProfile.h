// A kind of bot.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "Sources/game/Parameters/GameDifficultyConfig.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

/// A kind of bot. It keeps a distance to the player that changes along the race, and its skill, 0 to 1,
/// follows from how far it is off.
class AICarProfile : public engine::Asset {
 public:
  float trackDistancePercentToMatchWithThePlayer = 0;  // of the race, 0 to 1
  float offsetFromPlayerRange = 0;                     // stored, not used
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

}  // namespace Ortavia::Velodash
