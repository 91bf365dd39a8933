// What roads are made of.
#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Maths.h"

namespace Ortavia::Velodash {

class RaceTrackSurfaceConfig final : public engine::Asset {
 public:
  int m_ID = 0;
  engine::Color GizmosColor{0.5f, 0.5f, 0.5f};  // for the makers of tracks
  int ID() const { return m_ID; }
  REFLECTED(RaceTrackSurfaceConfig);
};

class RaceTrackSurfacesBank final : public engine::Asset {
 public:
  std::vector<engine::Ref<RaceTrackSurfaceConfig>> items;
  /// Unset for 0, and for an unknown one, which is logged.
  engine::Ref<RaceTrackSurfaceConfig> GetItem(int itemID) const;
  REFLECTED(RaceTrackSurfacesBank);
};

}  // namespace Ortavia::Velodash
