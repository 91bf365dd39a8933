/*
 * Turns pointer events into the look of a control and, for a Button, into a click. The handlers
 * note whether it is pressed and the pointer inside; OnPointerDown shows the press at once, while
 * OnLateUpdate chooses the look anew. Show alone changes the graphic and the label, and returns
 * early when the look stays the same.
 */
#include "engine/ui/Control.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace engine {

bool Control::IsInteractable() const {
  return interactable && IsActiveAndEnabled() && Canvas::IsInteractable(sceneObject());
}

void Control::OnPointerDown(const PointerEvent&) {
  pressed_ = inside_ = IsInteractable();
  if (pressed_) Show(Look::Pressed);
}

void Control::OnPointerUp(const PointerEvent&) { pressed_ = false; }
void Control::OnPointerEnter(const PointerEvent&) { inside_ = true; }
void Control::OnPointerExit(const PointerEvent&) { inside_ = false; }

void Control::OnLateUpdate() {
  Show(!IsInteractable() ? Look::Disabled : IsPressed() ? Look::Pressed : Look::Normal);
}

void Control::Deactivated() {
  pressed_ = false;
  Show(Look::Normal);
}

void Control::Show(Look look) {
  if (look == look_) return;
  // The layout may change the picture and its colour at any time, but not while another look covers them.
  if (targetGraphic) {
    // Saved only on leaving Normal: between Pressed and Disabled the graphic wears a borrowed
    // look, which would be kept as the normal one.
    if (look_ == Look::Normal) normalSprite_ = targetGraphic->sprite, normalColor_ = targetGraphic->color;
    targetGraphic->sprite = look == Look::Pressed && pressedSprite ? pressedSprite : normalSprite_;
    targetGraphic->color = look == Look::Disabled && disabledColor.a > 0 ? disabledColor : normalColor_;
  }
  // The label moves by a difference, down on entering Pressed and up on leaving it, so a move by
  // the layout in between is kept.
  if (label && labelSinksBy != 0 && (look == Look::Pressed) != (look_ == Look::Pressed)) {
    float by = look == Look::Pressed ? -labelSinksBy : labelSinksBy;
    label->SetAnchoredPosition(label->AnchoredPosition() + Vec2(0, by));
  }
  look_ = look;
}

void Button::OnPointerClick(const PointerEvent&) {
  // Asked again, as the control may have been disabled since the press.
  if (IsInteractable()) Clicked();
}

REFLECT(Control) {
  BASE(UiComponent);
  FIELD(interactable);
  FIELD(targetGraphic);
  FIELD(pressedSprite);
  FIELD(disabledColor);
  FIELD(label);
  FIELD(labelSinksBy);
}
REFLECT(Button) { BASE(Control); }
REFLECT(DragArea) { BASE(UiComponent); }

}  // namespace engine
