#include "Sources/game/Track/ObstacleFadesBeforeCamera.h"

#include "Sources/game/Actors/Car/CarInvulnerability.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "engine/host/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

// Half a car stands out of it at most; one that drives past is farther away.
static constexpr float aside = 0.4f, ahead = 2;  // metres
static constexpr float middleOfCar = 0.7f;       // metres above the road

REFLECT(ObstacleFadesBeforeCamera) {
  BASE(Component);
  FIELD(hides);
  FIELD(fadeTime);
}

bool ObstacleFadesBeforeCamera::HidesPlayer() const {
  const Ref<Camera> camera = Camera::Main();
  const Ref<PlayerCarActor>& player = PlayerCarActor::Current();
  if (!camera || !player) return false;
  // Whoever runs into it shall see what stopped him.
  const Ref<CarInvulnerability>& invulnerability = player->Invulnerability();
  if (fade_ == 0 && !(invulnerability && invulnerability->IsInvulnerabilityEnabled())) return false;
  const Vec3 from = transform().PointToLocal(camera->transform().Position()) - hides.center;
  const Vec3 to = transform().PointToLocal(player->transform().Position() + up * middleOfCar) - hides.center;
  const Vec3 reach = hides.extents + Vec3(aside, 0, ahead);
  float enters = 0, leaves = 1;  // shares of the way from the camera to the car
  for (int axis = 0; axis < 3; ++axis) {
    const float way = to[axis] - from[axis];
    if (std::abs(way) < 1e-4f) {
      if (std::abs(from[axis]) > reach[axis]) return false;
      continue;
    }
    const float one = (-reach[axis] - from[axis]) / way, other = (reach[axis] - from[axis]) / way;
    enters = std::max(enters, std::min(one, other));
    leaves = std::min(leaves, std::max(one, other));
  }
  return enters < leaves;
}

void ObstacleFadesBeforeCamera::OnLateUpdate() {
  const float fade = MoveTowards(fade_, HidesPlayer() ? 1 : 0, Time::Step() / fadeTime);
  if (fade == fade_) return;
  fade_ = fade;
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
