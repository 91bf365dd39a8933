/*
 * Keeps a button's selected look in step with its flag and lets a group choose among such buttons
 * by click. A click goes to the group's SetSelectionIndex, and the group's ShowSelected sets the
 * flag on the button. The group ties each click to a position in buttons when it is created, so
 * that vector must not be reordered later.
 */
#include "Sources/game/UI/Utils/SelectableButton.h"

#include "engine/scene/SceneObject.h"

namespace Ortavia::UI {

REFLECT(SelectableButton) {
  BASE(AnimatedButton);
  FIELD(unselectedObj);
  FIELD(selectedObj);
  FIELD(alertIcon);
  FIELD(isSelected);
}
REFLECT(SwitchButtonsGroup) {
  BASE(SelectionGroup);
  FIELD(buttons);
}

void SelectableButton::OnCreate() {
  AnimatedButton::OnCreate();
  ToggleSelectedUIState(isSelected);
}
void SelectableButton::SetIsSelected(bool selected) {
  // Setting the same value again changes nothing and raises no event.
  if (std::exchange(isSelected, selected) == selected) return;
  ToggleSelectedUIState(selected);
  Selected(this, selected);
}
void SelectableButton::ToggleSelectedUIState(bool selected) {
  if (selectedObj) selectedObj->SetActive(selected);
  if (unselectedObj) unselectedObj->SetActive(!selected);
}
void SelectableButton::EnableAlertedIcon(bool value) {
  if (alertIcon) alertIcon->SetActive(value);
}

void SwitchButtonsGroup::OnCreate() {
  if (buttons.empty()) buttons = sceneObject().GetAllInChildren<SelectableButton>(true);
  for (int i = 0; i < Count(); ++i)
    buttons[size_t(i)]->Clicked += {this, [this, i] {
                                      if (Enabled()) SetSelectionIndex(i);
                                    }};
}
void SwitchButtonsGroup::ToggleTabEnabledState(int tabIndex, bool enabled) {
  if (tabIndex >= 1 && tabIndex < Count()) buttons[size_t(tabIndex)]->sceneObject().SetActive(enabled);
}

}  // namespace Ortavia::UI
