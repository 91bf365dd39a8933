#include "Sources/game/Actors/Car/CarFadesBeforeCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarFadesBeforeCamera) {
  BASE(Component);
  FIELD(distances);
  FIELD(most);
}

void CarFadesBeforeCamera::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Transform& eye = camera->transform();
  const float ahead = glm::dot(transform().Position() - eye.Position(), eye.Forward());
  const float fade = most * InverseLerp(distances.y, distances.x, ahead);
  if (fade == fade_) return;
  fade_ = fade;
  for (const auto& renderer : sceneObject().GetAllInChildren<Renderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
