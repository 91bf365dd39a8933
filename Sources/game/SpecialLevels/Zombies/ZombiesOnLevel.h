// All zombies that are there now.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

class ZombieObstacleInteractionBehaviour;

class ZombiesOnLevel final : public Singleton<ZombiesOnLevel> {
 public:
  using Zombie = engine::Ref<ZombieObstacleInteractionBehaviour>;
  /// Also when one comes back into sight.
  engine::Event<const Zombie&> ZombieAdded;

  const std::vector<Zombie>& ZombieObstacleInteractionBehaviours() const {
    return zombieObstacleInteractionBehaviours;
  }
  void AddZombie(const Zombie& zombie);
  void RemoveZombie(const Zombie& zombie);

 private:
  std::vector<Zombie> zombieObstacleInteractionBehaviours;
};

}  // namespace Ortavia::Velodash
