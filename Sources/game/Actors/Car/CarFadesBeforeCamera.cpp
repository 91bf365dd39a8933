#include "Sources/game/Actors/Car/CarFadesBeforeCamera.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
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

bool CarFadesBeforeCamera::HidesWhoFinishes(const Camera& camera, Vec3 place, float margin) const {
  const Ref<PlayerCarActor>& player = PlayerCarActor::Current();
  if (!player || !player->IsFinished()) return false;
  const Vec3 finisher = camera.transform().PointToLocal(player->transform().Position());
  return place.z < finisher.z - length + margin &&
         std::abs(place.x - finisher.x * place.z / finisher.z) < aside + margin;
}

void CarFadesBeforeCamera::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vec3 place = camera->transform().PointToLocal(transform().Position());
  const float margin = isBeforeCamera_ ? comesBackAfter : 0;
  const bool isInTheMiddle = std::abs(place.x) < aside + margin;
  isBeforeCamera_ =
      place.z < (isInTheMiddle ? nearest : nearestAside) + margin || HidesWhoFinishes(*camera, place, margin);
  const float fade = MoveTowards(fade_, isBeforeCamera_ ? 1 : 0, Time::Step() / fadeTime);
  if (fade == 0 && fade_ == 0) return;
  fade_ = fade;
  // Also when nothing has changed: it may have got another body meanwhile.
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
