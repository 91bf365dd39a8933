/*
 * Loads the configs that the bank refers to and hands them out in the bank's order.
 */
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsBankVelodash.h"

#include "engine/assets/Assets.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(LiveOpsEventsBankData) { FIELD(enabled); }
REFLECT(LiveOpsEventsBankVelodash) {
  BASE(Asset);
  FIELD(data);
  FIELD(_configs);
}

LiveOpsEventsBankVelodash::Configs LiveOpsEventsBankVelodash::GetAllConfigs() const {
  Configs loaded;
  if (!data.enabled) return loaded;
  for (const auto& reference : _configs) {
    // An empty result is skipped, so callers get no null and mustn't match positions with
    // _configs.
    if (auto config = engine::Assets::Get<LiveOpsEventConfig>(reference.Address())) loaded.push_back(config);
  }
  return loaded;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
