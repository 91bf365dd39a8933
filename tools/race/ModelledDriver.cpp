#include "tools/race/ModelledDriver.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "engine/core/Random.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ModelledDriver) { BASE(AIDriverBase); }

void ModelledDriver::OnRaceStarted() {
  noticed_.clear();
  AIDriverBase::OnRaceStarted();
  if (!steers) Car()->SetTargetLateralOffset(Car()->LateralOffset());
}
void ModelledDriver::OnCarRespawned() {
  AIDriverBase::OnCarRespawned();
  if (!steers) Car()->SetTargetLateralOffset(Car()->LateralOffset());
}

bool ModelledDriver::Think(float) {
  constexpr float sight = 70;  // metres
  if (Car()->IsRespawning() || !steers) return false;
  Ref<ObstacleBounds> next[1];
  int count = The::RaceTrackObstaclesRegister()->GetNextObstaclesInFrontOfObjectNonAlloc(
      Car()->DistanceFromStart(), sight, next, EObstaclesRequestFlags::Lethal);
  if (count == 0) return true;
  auto [found, isNew] = noticed_.try_emplace(next[0]->InstanceID());
  if (isNew) found->second = !Random::Rules().Chance(overlooks);
  if (!found->second) Car()->EnableAcceleration();
  return found->second;
}

}  // namespace Ortavia::Velodash
