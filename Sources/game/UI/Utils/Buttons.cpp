/*
 * Plays the motion, sound and callbacks of a pressed button. AnimatedButton passes a click through
 * its animation, its own hook, its listeners and the scene's calls; SimpleButton scales itself
 * with one tween at a time, and a new scaling or a disabling kills the old one first. The small
 * components at the end switch an image's look and touches, and report a touched link.
 */
#include "Sources/game/UI/Utils/Buttons.h"

#include "Sources/game/Sound/SoundParameters.h"
#include "engine/animation/Animator.h"

using engine::PointerEvent;

namespace Ortavia::UI {

REFLECT(PlayAnimationOnButtonClick) {
  BASE(Component);
  FIELD(m_Animator);
  FIELD(onClickAnimationProperty);
}
REFLECT(AnimatedButton) {
  BASE(PlayAnimationOnButtonClick);
  FIELD(_playSound);
  FIELD(onClick);
  FIELD(interactable_).Named("interactable");
  METHOD(OnClickAnimationCompletedCallbeck);
}
REFLECT(AnimatedButtonText) {
  BASE(AnimatedButton);
  FIELD(textField);
}
REFLECT(SimpleButton) {
  BASE(Button);
  FIELD(enableAnimation);
  FIELD(pressedScale);
  FIELD(animationDuration);
  FIELD(animationEase);
  FIELD(playSound);
}
REFLECT(PlayHapticOnButtonClick) {
  BASE(Component);
  FIELD(haptic);
}
REFLECT(ImageInteractionStateAndSpriteSwitcher) {
  BASE(Component);
  FIELD(targetGraphic);
  FIELD(activeSprite);
  FIELD(inactiveSprite);
}
REFLECT(TMProTextLinkClickEventSender) {
  BASE(Component);
  FIELD(textComponent);
}

void PlayClickSound() {
  if (auto parameters = Velodash::The::SoundParameters()) parameters->ClickSound.Play();
}

void PlayAnimationOnButtonClick::OnCreate() {
  if (!m_Animator) m_Animator = Get<engine::Animator>();
}
void PlayAnimationOnButtonClick::PlayClickAnimation() {
  if (m_Animator && !onClickAnimationProperty.IsNullOrEmpty())
    m_Animator->Play(onClickAnimationProperty.PropertyHash());
}

// The sound flag is read last, so a listener that calls SetPlaySound still decides about this very
// click.
void AnimatedButton::SimulateOnPointerClicked() {
  if (!interactable_) return;
  PlayClickAnimation();
  OnClick();
  Clicked();
  onClick();
  if (_playSound) PlayClickSound();
}
void AnimatedButton::PlayCustomAnimation(int animationStateID) { m_Animator->Play(animationStateID); }
// Only these two events are emptied; the calls in onClick stay.
void AnimatedButton::ClearAllEventsSubscriptions() {
  Clicked.Clear();
  ClickAnimationCompleted.Clear();
}

void SimpleButton::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  _isPressed = true;
  ScaleTo(pressedScale);
}
void SimpleButton::OnPointerUp(const PointerEvent& event) {
  Button::OnPointerUp(event);
  LetGo();
}
void SimpleButton::OnPointerExit(const PointerEvent& event) {
  Button::OnPointerExit(event);
  LetGo();
}
void SimpleButton::OnPointerClick(const PointerEvent& event) {
  Button::OnPointerClick(event);
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  if (transform().LocalScale().x != 1) ScaleTo(1);
  if (playSound) PlayClickSound();
}
void SimpleButton::OnDisable() {
  // The tween has to end before the scale is set, or it would go on from its own value; a button
  // switched off while pressed thus comes back at full size.
  StopTween();
  transform().SetLocalScale(engine::Vec3(1));
}
void SimpleButton::LetGo() {
  // Release and exit may both follow one press; the first clears the flag, so the second starts no
  // new tween.
  if (std::exchange(_isPressed, false)) ScaleTo(1);
}
void SimpleButton::StopTween() {
  if (_scaleTween) std::exchange(_scaleTween, nullptr)->Kill();
  _isPressed = false;
}
void SimpleButton::ScaleTo(float scale) {
  if (_scaleTween) _scaleTween->Kill();
  // Without animation the asked scale is ignored and the size is set to 1, so pressedScale has no
  // effect.
  if (!enableAnimation) {
    _scaleTween = nullptr;
    transform().SetLocalScale(engine::Vec3(1));
    return;
  }
  _scaleTween =
      engine::Tween::Scale(transform(), scale, std::max(animationDuration, 0.01f))->SetEase(animationEase);
}

void ImageInteractionStateAndSpriteSwitcher::SetState(bool isActive) {
  targetGraphic->raycastTarget = isActive;
  targetGraphic->sprite = isActive ? activeSprite : inactiveSprite;
}

void TMProTextLinkClickEventSender::OnPointerClick(const PointerEvent& event) {
  engine::Text::Link link = textComponent->LinkAt(event.position);
  // An empty id means that the touch met no link.
  if (!link.id.empty()) LinkClicked(link);
}

}  // namespace Ortavia::UI
