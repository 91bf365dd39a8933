/*
 * Joins the layer given by UpdateSystem when enabled and leaves it when disabled; the flag,
 * swapped in the same step as it is tested, makes a repeated call do nothing.
 */
#include "Sources/Common/Update/BaseUpdatable.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia {

bool BaseUpdatable::CanBeRemovedFromUpdate() { return !sceneObject().ActiveSelf(); }

void BaseUpdatable::OnEnable() {
  if (!std::exchange(subcribedToUpdate, true)) UpdateSystem().AddToUpdate(engine::Ref<::IUpdatable>(this));
}
void BaseUpdatable::OnDisable() {
  if (std::exchange(subcribedToUpdate, false))
    UpdateSystem().RemoveFromUpdate(engine::Ref<::IUpdatable>(this));
}

}  // namespace Ortavia
