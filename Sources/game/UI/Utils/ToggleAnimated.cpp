/*
 * Forwards the button's clicks to the OnClick event, while SetToggle alone changes the state and
 * plays the animation that belongs to it.
 */
#include "Sources/game/UI/Utils/ToggleAnimated.h"

#include "engine/animation/Animator.h"

namespace Ortavia::UI {

REFLECT(ToggleAnimated) {
  BASE(Component);
  FIELD(clickBtn);
  FIELD(anim);
  FIELD(onAnimName);
  FIELD(offAnimName);
}

void ToggleAnimated::OnCreate() {
  clickBtn->Clicked += {this, [this] { OnClick(); }};
}
void ToggleAnimated::SetToggle(bool isOn) {
  isOn_ = isOn;
  anim->Play(isOn ? onAnimName : offAnimName);
}

}  // namespace Ortavia::UI
