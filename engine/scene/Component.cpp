/*
 * Keeps a component's running state in step with its own switch and with the activity of its
 * object. SetEnabled leads to UpdateActivity, which opens and closes the routines around
 * UpdateRunning, where the callbacks are called. Those callbacks may disable or destroy the
 * component, so state is set before each call and asked for again after it.
 */
#include "engine/scene/Component.h"

#include "engine/scene/Callbacks.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Updates.h"

namespace engine {

Component::~Component() = default;

void Component::RequireSceneObject() const {
  // A destroyed component has no object either, so this check comes first and gives that case its
  // own error.
  RequireAlive();
  throw StateError("a component that was made without an object: use Add");
}
Transform& Component::transform() const { return sceneObject().transform(); }
const std::string& Component::Name() const { return sceneObject().Name(); }

void Component::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (sceneObject_) UpdateActivity();
}

void* Component::Search(Within within, bool inactiveToo, CastTo cast) const {
  return sceneObject().Search(within, inactiveToo, cast);
}

void Component::UpdateActivity() {
  // Routines open before OnCreate and OnEnable, which may start some, and close only after
  // OnDisable.
  if (sceneObject_->activeInTree_) routines_.Open();
  UpdateRunning();
  if (!sceneObject_ || !sceneObject_->activeInTree_) routines_.Close();
}

void Component::UpdateRunning() {
  if (!created_ && sceneObject_->activeInTree_) {
    // Set before the call: if OnCreate leads back here, it isn't called a second time.
    created_ = true;
    Callbacks::Call<&Component::OnCreate>(*this);
  }
  // Asked anew, because the callback may have changed it.
  bool run = enabled_ && sceneObject_ && sceneObject_->activeInTree_;
  // Also ends nested calls: when OnCreate has already switched the component on through
  // SetEnabled, nothing is left to do here.
  if (run == running_) return;
  running_ = run;
  if (run) {
    Updates::Join(*this);
    Callbacks::Call<&Component::Activated>(*this);
    Callbacks::Call<&Component::OnEnable>(*this);
  } else {
    Updates::Leave(*this);
    Callbacks::Call<&Component::OnDisable>(*this);
    Callbacks::Call<&Component::Deactivated>(*this);
  }
}

REFLECT(Component) { type.Property<&Component::Enabled, &Component::SetEnabled>("enabled"); }

}  // namespace engine
