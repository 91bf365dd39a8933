// Lets objects pass through each other for a while.
#pragma once

#include <utility>
#include <vector>

#include "Sources/game/Services/Service.h"
#include "engine/core/Map.h"
#include "engine/core/Object.h"

namespace engine {
class Collider;
}

namespace Ortavia::Velodash {

/// Several may ask for the same two objects, in either order; they touch again when the last one lets go.
/// Reached as The::CollisionIgnoreSystem().
class CollisionIgnoreSystem final : public engine::Object {
 public:
  using Colliders = std::vector<engine::Ref<engine::Collider>>;
  /// While the two are ignored already, the colliders of the first call count.
  void EnableCollisionIgnoreBetweenObjects(int objectID, int objectToIgnoreID,
                                           const Colliders& objectColliders,
                                           const Colliders& collidersToIgnore);
  void DisableCollisionIgnoreBetweenObjects(int objectID, int objectToIgnoreID);

 private:
  struct Pair {
    Colliders first, second;
    int usageCount = 0;
    void Ignore(bool ignore) const;
  };
  engine::Map<int64_t, Pair> pairs_;
};

SERVICE(CollisionIgnoreSystem, CollisionIgnoreSystem);

}  // namespace Ortavia::Velodash
