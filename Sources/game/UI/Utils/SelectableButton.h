// Buttons of which one is selected: the tabs of a window, the cars of a garage.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"
#include "engine/ui/SelectionGroup.h"

namespace Ortavia::UI {

class SelectableButton : public AnimatedButton {
 public:
  engine::Event<const engine::Ref<SelectableButton>&, bool> Selected;      // or no longer
  engine::Ref<engine::SceneObject> unselectedObj, selectedObj, alertIcon;  // each may be unset

  bool IsSelected() const { return isSelected; }
  void SetIsSelected(bool selected);
  void EnableAlertedIcon(bool value);
  virtual void ToggleSelectedUIState(bool selected);

 protected:
  void OnCreate() override;

 private:
  bool isSelected = false;
  REFLECTED(SelectableButton);
};

/// Selects what is clicked, unless it is disabled. UI/Parts/Tabs has it:
///   tabs->SelectionChange.Subscribe<&Garage::ShowPage>(this);
/// TabWidget is for tabs that code makes; these stand in the template.
class SwitchButtonsGroup : public engine::SelectionGroup {
 public:
  std::vector<engine::Ref<SelectableButton>> buttons;  // empty: all below

  /// The first one always stays.
  void ToggleTabEnabledState(int tabIndex, bool enabled);
  void EnableAlertedIcon(int id, bool value) { buttons.at(size_t(id))->EnableAlertedIcon(value); }

 protected:
  void OnCreate() override;
  int Count() const override { return int(buttons.size()); }
  void ShowSelected(int index, bool selected) override { buttons[size_t(index)]->SetIsSelected(selected); }
  REFLECTED(SwitchButtonsGroup);
};

}  // namespace Ortavia::UI
