#include "Sources/game/Track/ObstaclePartsDownScaleAnimationParameters.h"

#include "Sources/Common/Animations/CurveAnimations.h"
#include "Sources/Common/Animations/RendererAnimations.h"
#include "Sources/Common/VFX/BaseVFX.h"
#include "Sources/Common/VFX/VFXManager.h"
#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Track/Obstacle.h"
#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ObstaclePartsDownScaleAnimationParameters) {
  BASE(Asset);
  FIELD(animationStartDelay);
  FIELD(downScaleAnimationTimeRange);
  FIELD(downScaleAnimationCurve);
}

}  // namespace Ortavia::Velodash
