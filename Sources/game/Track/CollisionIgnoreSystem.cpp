/*
 * Counts the requests for each pair of objects and turns to physics only for the first and the
 * last. The colliders are stored with the pair, so that letting go needs just the two ids.
 */
#include "Sources/game/Track/CollisionIgnoreSystem.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace Ortavia::Velodash {

// The smaller id goes into the upper half, so (7, 3) and (3, 7) share a key. The unsigned cast
// keeps a negative id's sign bits out of that half.
static int64_t Key(int a, int b) { return (int64_t(std::min(a, b)) << 32) | uint32_t(std::max(a, b)); }

void CollisionIgnoreSystem::Pair::Ignore(bool ignore) const {
  for (const auto& a : first) {
    for (const auto& b : second) {
      if (a && b) Physics::Ignore(*a, *b, ignore);
    }
  }
}

void CollisionIgnoreSystem::EnableCollisionIgnoreBetweenObjects(int objectID, int objectToIgnoreID,
                                                                const Colliders& objectColliders,
                                                                const Colliders& collidersToIgnore) {
  Pair& pair = pairs_[Key(objectID, objectToIgnoreID)];
  if (pair.usageCount++ > 0) return;
  pair.first = objectColliders;
  pair.second = collidersToIgnore;
  pair.Ignore(true);
}

void CollisionIgnoreSystem::DisableCollisionIgnoreBetweenObjects(int objectID, int objectToIgnoreID) {
  auto found = pairs_.find(Key(objectID, objectToIgnoreID));
  // A count of 2 drops to 1 and returns; an unknown pair is ignored.
  if (found == pairs_.end() || --found->second.usageCount > 0) return;
  found->second.Ignore(false);
  pairs_.erase(Key(objectID, objectToIgnoreID));
}

}  // namespace Ortavia::Velodash
