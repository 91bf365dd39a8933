/*
 * Fades the meshes under this object by how near the object is to the main camera, and touches
 * them only when the value changes.
 */
#include "Sources/game/Camera/FadesNearCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(FadesNearCamera) {
  BASE(Component);
  FIELD(whole);
  FIELD(gone);
}

void FadesNearCamera::OnLateUpdate() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const float distance = glm::distance(camera->transform().Position(), transform().Position());
  // With 7 and 5 metres: 0 at 7 m or more, 0.5 at 6 m, 1 at 5 m or less.
  const float fade = Clamp01((whole - distance) / (whole - gone));
  if (fade == fade_) return;
  fade_ = fade;
  for (const auto& renderer : sceneObject().GetAllInChildren<MeshRenderer>(true)) renderer->fade = fade;
}

}  // namespace Ortavia::Velodash
