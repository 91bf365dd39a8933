// Lays out what can be picked up in a level.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/NotBuilt.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CollectablesController final : public engine::Component {
 public:
  /// With what the events of these days and the level's balance allow.
  void FillPlacements() { NOT_BUILT; }
  REFLECTED(CollectablesController);
};

class LevelCollectablesBalance final : public engine::Asset {
  REFLECTED(LevelCollectablesBalance);
};

}  // namespace Ortavia::Velodash
