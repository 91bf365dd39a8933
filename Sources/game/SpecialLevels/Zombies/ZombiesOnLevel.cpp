/*
 * Keeps the list of enabled zombies, each once and in order of arrival, and announces those that
 * join.
 */
#include "Sources/game/SpecialLevels/Zombies/ZombiesOnLevel.h"

#include <algorithm>

#include "Sources/game/SpecialLevels/Zombies/ZombieObstacleInteractionBehaviour.h"
#include "engine/core/Log.h"

using namespace engine;

namespace Ortavia::Velodash {

void ZombiesOnLevel::AddZombie(const Zombie& zombie) {
  if (std::ranges::find(zombieObstacleInteractionBehaviours, zombie) !=
      zombieObstacleInteractionBehaviours.end()) {
    return LogError("ZombiesOnLevel already has ZombieObstacleInteractionBehaviour " + zombie->Name());
  }
  zombieObstacleInteractionBehaviours.push_back(zombie);
  // Raised after the insertion, so listeners already find the newcomer in the list. A refused
  // duplicate is logged and not announced.
  ZombieAdded(zombie);
}

void ZombiesOnLevel::RemoveZombie(const Zombie& zombie) {
  std::erase(zombieObstacleInteractionBehaviours, zombie);
}

}  // namespace Ortavia::Velodash
