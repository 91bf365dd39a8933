/*
 * Registers the delay, the time range and the curve of the shrinking as an asset's fields.
 */
#include "Sources/game/Track/ObstaclePartsDownScaleAnimationParameters.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObstaclePartsDownScaleAnimationParameters) {
  BASE(Asset);
  FIELD(animationStartDelay);
  FIELD(downScaleAnimationTimeRange);
  FIELD(downScaleAnimationCurve);
}

}  // namespace Ortavia::Velodash
