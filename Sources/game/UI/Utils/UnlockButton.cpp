/*
 * Shows one of two objects by whether the button can be pressed, and switches them on an update
 * only when that has changed since they were last set.
 */
#include "Sources/game/UI/Utils/UnlockButton.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(UnlockButton) {
  BASE(AnimatedButton);
  FIELD(activeState);
  FIELD(inactiveState);
}

void UnlockButton::OnCreate() {
  AnimatedButton::OnCreate();
  ShowState();
}
void UnlockButton::OnUpdate() {
  if (Interactable() != isActiveState_) ShowState();
}
void UnlockButton::ShowState() {
  isActiveState_ = Interactable();
  if (activeState) activeState->SetActive(isActiveState_);
  if (inactiveState) inactiveState->SetActive(!isActiveState_);
}

}  // namespace Ortavia::Velodash
