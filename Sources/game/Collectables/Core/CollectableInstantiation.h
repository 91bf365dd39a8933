// Puts a thing at its place.
#pragma once

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

struct CollectableInstantiation {
  /// An object that can't be loaded is logged, and the place stays without one.
  static engine::Task<> Instantiate(engine::Ref<Placement> placement, CollectableParameters parameters);
};

}  // namespace Ortavia::Velodash
