// A switch whose owner decides whether it turns.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::UI {

/// A click only tells; SetToggle shows what came of it. engine::Toggle switches by itself.
class ToggleAnimated : public engine::Component {
 public:
  engine::Event<> OnClick;
  engine::Ref<AnimatedButton> clickBtn;
  engine::Ref<engine::Animator> anim;
  std::string onAnimName, offAnimName;

  bool IsOn() const { return isOn_; }
  void SetToggle(bool isOn);

 protected:
  void OnCreate() override;

 private:
  bool isOn_ = true;
  REFLECTED(ToggleAnimated);
};

}  // namespace Ortavia::UI
