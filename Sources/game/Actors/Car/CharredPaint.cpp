/*
 * Darkens the car's mesh renderers through a colour override once its explosion object is active
 * during a respawn, and takes the override away when the respawn ends.
 */
#include "Sources/game/Actors/Car/CharredPaint.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CharredPaint) {
  BASE(Component);
  FIELD(explosion);
  FIELD(color);
}

void CharredPaint::OnLateUpdate() {
  static const PropertyId blend = "_BlinkColor";
  if (!car_) car_ = Get<CarActor>();
  // The explosion is over sooner than the wait for the return.
  const bool isCharred = car_ && car_->IsRespawning() && (isCharred_ || explosion->ActiveSelf());
  // Renderers are searched only in the frame in which the state changes.
  if (std::exchange(isCharred_, isCharred) == isCharred) return;
  for (const auto& renderer : sceneObject().GetAllInChildren<MeshRenderer>(true)) {
    if (isCharred) {
      renderer->Overrides().SetColor(blend, color);
    } else {
      renderer->Overrides().Remove(blend);
    }
  }
}

}  // namespace Ortavia::Velodash
