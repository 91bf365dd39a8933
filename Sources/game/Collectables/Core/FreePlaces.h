// Where events lay things out when a race starts.
#pragma once

#include <vector>

#include "Sources/game/Collectables/Core/ICollectable.h"

namespace Ortavia::Velodash {

class CollectablesController;

struct FreePlaces {
  /// Evenly over the whole way that the player has before him; fewer when fewer are free. Places that refuse
  /// this kind come into it only when the others aren't enough.
  static std::vector<engine::Ref<Placement>> Spread(const CollectablesController& controller,
                                                    ECollectableKind kind, size_t count);
  /// Of a list: the first, the last and others evenly between them; the middle when it is only one.
  static std::vector<size_t> SelectEvenly(size_t size, size_t count);
};

}  // namespace Ortavia::Velodash
