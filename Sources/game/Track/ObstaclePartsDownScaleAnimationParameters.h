// How the pieces of an obstacle shrink away.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "engine/assets/Asset.h"
#include "engine/core/Curve.h"

namespace Ortavia::Velodash {

class ObstaclePartsDownScaleAnimationParameters final : public engine::Asset {
 public:
  float animationStartDelay = 0;           // seconds
  FloatRange downScaleAnimationTimeRange;  // seconds
  engine::Curve downScaleAnimationCurve;
  REFLECTED(ObstaclePartsDownScaleAnimationParameters);
};

}  // namespace Ortavia::Velodash
