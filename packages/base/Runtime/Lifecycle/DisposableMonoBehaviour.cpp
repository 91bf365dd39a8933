/*
 * Ends the component, or its whole object, at most once; the flag is set before Destroy, so
 * repeated calls return early.
 */
#include "packages/base/Runtime/Lifecycle/DisposableMonoBehaviour.h"

#include "engine/scene/SceneObject.h"

namespace RiruzuraVozav::Base {

void DisposableMonoBehaviour::Dispose() {
  if (std::exchange(hasDisposed_, true)) return;
  if (IsOwnerOfGameObject()) {
    Destroy(engine::Ref<engine::SceneObject>(&sceneObject()));
  } else {
    Destroy(engine::Ref<engine::Component>(this));
  }
}

}  // namespace RiruzuraVozav::Base
