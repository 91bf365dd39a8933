/*
 * Makes a road surface's number and its gizmo colour known to reflection.
 */
#include "Sources/game/Track/RaceTrackSurfaceConfig.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RaceTrackSurfaceConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(GizmosColor);
}

}  // namespace Ortavia::Velodash
