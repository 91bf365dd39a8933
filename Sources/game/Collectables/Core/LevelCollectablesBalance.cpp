/*
 * Exposes a level's kinds and counts to reflection, and turns the slot list into a map for callers
 * that look counts up by kind.
 */
#include "Sources/game/Collectables/Core/LevelCollectablesBalance.h"

namespace Ortavia::Velodash {

REFLECT(LevelCollectablesBalance::Slot) {
  FIELD(_collectableKind);
  FIELD(_count);
}
REFLECT(LevelCollectablesBalance) {
  BASE(Asset);
  FIELD(_collectables);
}

CollectableCounts LevelCollectablesBalance::CollectablesCount() const {
  CollectableCounts counts;
  for (const Slot& slot : _collectables) counts.emplace(slot._collectableKind, slot._count);
  return counts;
}

}  // namespace Ortavia::Velodash
