#include "Sources/game/Track/RaceTrackSurfaceConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RaceTrackSurfaceConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(GizmosColor);
}

}  // namespace Ortavia::Velodash
