// Switches, alone or in a group of which one is on.
#pragma once

#include "engine/ui/Control.h"

namespace engine {

class ToggleGroup;

class Toggle : public Control, public IPointerClick {
 public:
  Event<bool> ValueChanged;
  Ref<SceneObject> shownWhileOn, shownWhileOff;
  Ref<ToggleGroup> group;

  bool IsOn() const { return isOn; }
  void SetIsOn(bool on);
  void SetWithoutNotify(bool on);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnEnable() override;

 private:
  void Show();

  bool isOn = false;
  REFLECTED(Toggle);
};

/// Of its toggles at most one is on.
class ToggleGroup : public UiComponent {
 public:
  bool allowSwitchOff = false;

  REFLECTED(ToggleGroup);
};

}  // namespace engine
