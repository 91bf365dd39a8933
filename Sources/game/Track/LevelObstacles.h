// All obstacles of the level.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

// Holds the registered obstacles and tells subscribers when one comes or goes.
class Obstacle;

class LevelObstacles final : public Singleton<LevelObstacles> {
 public:
  engine::Event<const engine::Ref<Obstacle>&> ObstacleRegistered, ObstacleUnregistered;

  // This is the live list: registering or unregistering during a loop over it can invalidate the
  // iterators, so loop over a copy if that may happen.
  const std::vector<engine::Ref<Obstacle>>& RegisteredObstacles() const { return registeredObstacles; }
  void RegisterObstacle(const engine::Ref<Obstacle>& obstacle);
  void UnregisterObstacle(const engine::Ref<Obstacle>& obstacle);

 private:
  std::vector<engine::Ref<Obstacle>> registeredObstacles;
};

}  // namespace Ortavia::Velodash
