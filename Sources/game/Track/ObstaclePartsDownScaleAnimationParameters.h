// How the pieces of an obstacle shrink away.
#pragma once

#include <vector>

#include "Sources/Common/Paths/DirectedPoint.h"
#include "Sources/Common/Update/LayerComponent.h"
#include "Sources/Common/Values/FloatRange.h"
#include "Sources/Common/Values/PropertyHandles.h"
#include "Sources/game/Track/MovementByDirectedPath.h"
#include "engine/core/Curve.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

class ObstaclePartsDownScaleAnimationParameters final : public engine::Asset {
 public:
  float animationStartDelay = 0;           // seconds
  FloatRange downScaleAnimationTimeRange;  // seconds
  engine::Curve downScaleAnimationCurve;
  REFLECTED(ObstaclePartsDownScaleAnimationParameters);
};

}  // namespace Ortavia::Velodash
