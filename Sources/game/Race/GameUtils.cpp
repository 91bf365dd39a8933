/*
 * Keeps one shared list of the cars in the race, and finds the height of the road with a ray cast.
 */
#include "Sources/game/Race/GameUtils.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Values/Constants.h"
#include "engine/core/Format.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

void GameUtils::SetBotCars(std::vector<Ref<CarActor>> cars) {
  *s_AllCarsInRaceCache = std::move(cars);
  if (The::PlayerCar()) s_AllCarsInRaceCache->push_back(The::PlayerCar());
}

void GameUtils::DisableAllActiveCars() {
  for (const auto& car : *s_AllCarsInRaceCache) {
    if (car) car->sceneObject().SetActive(false);
  }
}

bool GameUtils::TryGetRoadYAtPosition(Vec3 position, float& roadY) {
  // The ray reaches from 100 above the position to 900 below it, so a point a little under the
  // road still finds it.
  RayHit hit =
      Physics::Raycast(position + Vec3(0, 100, 0), -up, 1000, RaycastMasksAndLayers::RoadLayerMask());
  // A miss gives 0 too, so only the return value tells it from a road at height 0.
  roadY = hit ? hit.point.y : 0;
  return bool(hit);
}

float GameUtils::GetRoadYAtPosition(Vec3 position) {
  float y = 0;
  if (!TryGetRoadYAtPosition(position, y)) {
    LogError(Format("Can't detect ground at position ({0:F2}, {1:F2}, {2:F2})", position.x, position.y,
                    position.z));
  }
  return y;
}

}  // namespace Ortavia::Velodash
