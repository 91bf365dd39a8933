// Puts a thing at its place.
#pragma once

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

struct CollectableInstantiation {
  /// The place is taken at once. It is free again, and the task fails, when the object can't be loaded.
  /// Unset when the place has gone meanwhile.
  static engine::Task<engine::Ref<engine::SceneObject>> Instantiate(engine::Ref<Placement> placement,
                                                                    CollectableParameters parameters);
};

}  // namespace Ortavia::Velodash
