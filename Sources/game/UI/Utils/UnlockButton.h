// Buys something, and shows when it can't be pressed.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::Velodash {

class UnlockButton : public UI::AnimatedButton {
 public:
  engine::Ref<engine::SceneObject> activeState, inactiveState;  // one is seen; either may be unset

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  void ShowState();
  bool isActiveState_ = true;
  REFLECTED(UnlockButton);
};

}  // namespace Ortavia::Velodash
