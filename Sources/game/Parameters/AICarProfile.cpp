/*
 * Registers the fields of AICarProfile with the engine's reflection, on top of those of Asset. The
 * names must match the members in the header, so a renamed field has to change in both places.
 */
#include "Sources/game/Parameters/AICarProfile.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(AICarProfile) {
  BASE(Asset);
  FIELD(trackDistancePercentToMatchWithThePlayer);
  FIELD(offsetFromPlayerRange);
  FIELD(targetDistanceFromPlayerAtTheStart);
  FIELD(targetDistanceFromPlayerAtTheEnd);
  FIELD(AISkillNearTargetDistance);
  FIELD(offsetFromTargetDistanceForMaxSkillDeviation);
  FIELD(AISkillMultiplierAtRaceStart);
  FIELD(AISkillMultiplierAtRaceStartFadeOutTime);
  FIELD(distanceBehindPlayerToIgnoreObstacles);
  FIELD(offsetFromTargetDistanceFromPlayerToEnableCatchUpMode);
  FIELD(movementParameters);
  FIELD(difficulty);
}

}  // namespace Ortavia::Velodash
