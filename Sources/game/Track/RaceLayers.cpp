#include "Sources/game/Track/RaceLayers.h"

#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"

namespace Ortavia::Velodash {

void SeparateRaceLayers() {
  auto separate = [](const char* layer, std::initializer_list<const char*> others) {
    for (const char* other : others) {
      engine::Physics::SetLayersMeet(engine::LayerByName(layer), engine::LayerByName(other), false);
    }
  };
  // Cars pick things up with a trigger of its own, and must not touch them otherwise. What is pulled to a car
  // must not set off what it passes.
  for (const char* layer : {"TriggerCollector", "Collectable"}) {
    separate(layer, {"Default", "Road", "Vehicle", "ObstacleTrigger", "CarTrigger", layer});
  }
  // Obstacles hear of cars by their triggers alone: a shell that comes first would use up what works once.
  separate("ObstacleTrigger", {"Default", "Road", "Vehicle", "ObstacleTrigger"});
  // The sights of a car's weapons reach far: they see nothing but targets.
  separate("CarWeapon", {"Default", "Road", "Vehicle", "ObstacleTrigger", "TriggerCollector", "CarTrigger",
                         "Bumper", "Collectable", "Zombie", "ZombieBumper"});
  // A car meets what stands on the road with its bumper alone, so that it can do without.
  separate("Vehicle", {"Default"});
  separate("Bumper",
           {"Road", "Vehicle", "ObstacleTrigger", "TriggerCollector", "Collectable", "CarTrigger", "Bumper"});
  // Zombies fly over the road and against what stands there. A car pushes them, and they never push it.
  for (const char* layer : {"Zombie", "ZombieBumper"}) {
    separate(layer, {"Vehicle", "ObstacleTrigger", "TriggerCollector", "CarTrigger", "Bumper", "Collectable",
                     layer});
  }
  separate("ZombieBumper", {"Default", "Road"});
}

}  // namespace Ortavia::Velodash
