// What roads are made of.
#pragma once

#include <vector>

#include "Sources/game/Track/RaceTrackSurfaceConfig.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class RaceTrackSurfacesBank final : public engine::Asset {
 public:
  std::vector<engine::Ref<RaceTrackSurfaceConfig>> items;
  /// Unset for 0, and for an unknown one, which is logged.
  engine::Ref<RaceTrackSurfaceConfig> GetItem(int itemID) const;
  REFLECTED(RaceTrackSurfacesBank);
};

namespace The {
engine::Ref<class RaceTrackSurfacesBank> RaceTrackSurfacesBank();
}

}  // namespace Ortavia::Velodash
