// What all triggers that pick things up have in common.
#pragma once

#include <optional>

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/tasks/Task.h"

namespace engine {
class SphereCollider;
}

namespace Ortavia::Velodash {

class CarActor;

struct Collecting {
  /// The object's own, or a new one that meets nothing but what can be picked up.
  static engine::Ref<engine::SphereCollider> SphereOn(engine::SceneObject& object);
  /// Half of the larger side of the car's trigger; unset without one.
  static std::optional<float> RadiusOfTrigger(const engine::SceneObject& car);
  /// In game time. `onCollected` is called even when the car has gone by then, but not for a thing that has.
  static engine::Task<> CollectLater(engine::Ref<ICollectablePhysical> collectable,
                                     engine::Ref<engine::SceneObject> car, engine::Action<> onCollected,
                                     float delay);
};

}  // namespace Ortavia::Velodash
