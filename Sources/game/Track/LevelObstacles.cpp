/*
 * Keeps each obstacle in the list once and announces a change after making it, so listeners find
 * the list up to date. A repeated registration or an unknown removal is logged and sends no event.
 */
#include "Sources/game/Track/LevelObstacles.h"

#include <algorithm>

#include "Sources/game/Track/Obstacle.h"
#include "engine/core/Log.h"

using namespace engine;

namespace Ortavia::Velodash {

void LevelObstacles::RegisterObstacle(const Ref<Obstacle>& obstacle) {
  if (std::find(registeredObstacles.begin(), registeredObstacles.end(), obstacle) !=
      registeredObstacles.end()) {
    LogError("Obstacle with name:" + obstacle->Name() + " is already registered");
    return;
  }
  registeredObstacles.push_back(obstacle);
  ObstacleRegistered(obstacle);
}

void LevelObstacles::UnregisterObstacle(const Ref<Obstacle>& obstacle) {
  auto found = std::find(registeredObstacles.begin(), registeredObstacles.end(), obstacle);
  if (found == registeredObstacles.end()) {
    LogError("Can't find registered obstacle with name:" + obstacle->Name());
    return;
  }
  registeredObstacles.erase(found);
  // `obstacle` must not refer into the vector itself, or after the erase it would no longer name
  // the removed one.
  ObstacleUnregistered(obstacle);
}

}  // namespace Ortavia::Velodash
