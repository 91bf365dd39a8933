// Lays a season's tokens on the road.
#pragma once

#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {
class CollectablesController;
}

namespace Ortavia::Velodash::MonthlyEvent {

struct CollectablesLocator {
  /// Over the whole way that the player has before him, on places that are still free; fewer when there are
  /// fewer. They go with the level.
  static void LocateCollectables(const engine::Ref<CollectablesController>& collectablesController,
                                 const engine::AssetRef<engine::SceneObject>& collectable, int maxCount);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
