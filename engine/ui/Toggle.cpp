/*
 * Keeps a switch's state, the objects that picture it and its group in step. Clicks go through
 * SetIsOn, which alone raises ValueChanged; SetWithoutNotify changes state and picture but leaves
 * the rest of the group as it is.
 */
#include "engine/ui/Toggle.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void Toggle::OnEnable() { Show(); }

void Toggle::Show() {
  if (shownWhileOn) shownWhileOn->SetActive(isOn);
  if (shownWhileOff) shownWhileOff->SetActive(!isOn);
}

void Toggle::SetWithoutNotify(bool on) {
  isOn = on;
  Show();
}

void Toggle::SetIsOn(bool on) {
  if (on == isOn) return;
  SetWithoutNotify(on);
  if (on && group) {
    for (const Ref<Toggle>& other : group->transform().Root().sceneObject().GetAllInChildren<Toggle>(true)) {
      // The others go off and report before this one reports. Called with false, they don't walk
      // the group again.
      if (other != this && other->group == group) other->SetIsOn(false);
    }
  }
  ValueChanged(on);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  // This holds for clicks only: SetIsOn(false) from code can leave the group with none on.
  if (isOn && group && !group->allowSwitchOff) return;
  SetIsOn(!isOn);
}

REFLECT(Toggle) {
  BASE(Control);
  FIELD(isOn);
  FIELD(shownWhileOn);
  FIELD(shownWhileOff);
  FIELD(group);
}
REFLECT(ToggleGroup) {
  BASE(UiComponent);
  FIELD(allowSwitchOff);
}

}  // namespace engine
