// How much of each thing to pick up lies on a level.
#pragma once

#include <vector>

#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/assets/Asset.h"
#include "engine/core/Map.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

using CollectableCounts = engine::Map<ECollectableKind, int>;

class LevelCollectablesBalance final : public engine::Asset {
 public:
  struct Slot {
    ECollectableKind _collectableKind = ECollectableKind::Unknown;
    int _count = 0;
    REFLECTED(Slot);
  };
  std::vector<Slot> _collectables;  // each kind once

  CollectableCounts CollectablesCount() const;
  REFLECTED(LevelCollectablesBalance);
};

}  // namespace Ortavia::Velodash
