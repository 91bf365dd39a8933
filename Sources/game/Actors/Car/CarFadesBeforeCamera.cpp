#include "Sources/game/Actors/Car/CarFadesBeforeCamera.h"

#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarFadesBeforeCamera) {
  BASE(Component);
  FIELD(nearest);
  FIELD(aside);
  FIELD(nearestAside);
  FIELD(fadeTime);
  FIELD(comesBackAfter);
}

void CarFadesBeforeCamera::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vec3 place = camera->transform().PointToLocal(transform().Position());
  const float margin = isBeforeCamera_ ? comesBackAfter : 0;
  const bool isInTheMiddle = std::abs(place.x) < aside + margin;
  isBeforeCamera_ = place.z < (isInTheMiddle ? nearest : nearestAside) + margin;
  const float fade = MoveTowards(fade_, isBeforeCamera_ ? 1 : 0, Time::Step() / fadeTime);
  if (fade == fade_) return;
  fade_ = fade;
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
