// What a road is made of.
#pragma once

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

}  // namespace Ortavia::Velodash
