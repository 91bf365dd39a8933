/*
 * Fades a car out while it is too near to the camera or stands in the line of sight to the
 * player's car. Each late update decides anew in camera space, moves the fade towards its goal and
 * hands it to the renderers.
 */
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

bool CarFadesBeforeCamera::HidesPlayer(const Camera& camera, Vec3 place, float margin) const {
  const Ref<PlayerCarActor>& player = PlayerCarActor::Current();
  if (!player) return false;
  const Vec3 hidden = camera.transform().PointToLocal(player->transform().Position());
  // Compares the car with the sight line at its own depth: for a player at x 2, z 10 and this car
  // at z 5 the line passes x 1, so a car at x 1.5 is 0.5 apart.
  const float behind = hidden.z - place.z, apart = std::abs(place.x - hidden.x * place.z / hidden.z);
  if (player->IsFinished()) return behind > length - margin && apart < aside + margin;
  return behind > within - margin && apart < withinAside + margin;
}

void CarFadesBeforeCamera::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vec3 place = camera->transform().PointToLocal(transform().Position());
  const float margin = isBeforeCamera_ ? comesBackAfter : 0;
  const bool isInTheMiddle = std::abs(place.x) < aside + margin;
  isBeforeCamera_ =
      place.z < (isInTheMiddle ? nearest : nearestAside) + margin || HidesPlayer(*camera, place, margin);
  const float fade = MoveTowards(fade_, isBeforeCamera_ ? 1 : 0, Time::Step() / fadeTime);
  // The step that gets back to 0 still passes, or the renderers would keep a remnant of the fade.
  if (fade == 0 && fade_ == 0) return;
  fade_ = fade;
  // Also when nothing has changed: it may have got another body meanwhile.
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
