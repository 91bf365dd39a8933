// The buttons of the game, and what sounds and moves when they are pressed.
#pragma once

#include "Sources/Common/Values/PropertyHandles.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Calls.h"
#include "engine/sdk/System.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {

/// The click of every button.
void PlayClickSound();

class PlayAnimationOnButtonClick : public engine::Component, public engine::IPointerClick {
 public:
  engine::Ref<engine::Animator> m_Animator;  // none: that of its own object
  AnimatorPropertyHash onClickAnimationProperty;
  void OnPointerClick(const engine::PointerEvent&) override { PlayClickAnimation(); }

 protected:
  void OnCreate() override;
  void PlayClickAnimation();
  REFLECTED(PlayAnimationOnButtonClick);
};

/// Its click animation calls OnClickAnimationCompletedCallbeck at its end.
class AnimatedButton : public PlayAnimationOnButtonClick {
 public:
  engine::Event<> Clicked, ClickAnimationCompleted;
  engine::Calls onClick;  // after Clicked: ["@CarOfferPopup.Buy"]

  bool PlaySound() const { return _playSound; }
  void SetPlaySound(bool play) { _playSound = play; }
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }

  void OnPointerClick(const engine::PointerEvent&) override { SimulateOnPointerClicked(); }
  /// As a finger does it.
  void SimulateOnPointerClicked();
  void PlayCustomAnimation(int animationStateID);
  virtual void OnClickAnimationCompletedCallbeck() { ClickAnimationCompleted(); }
  virtual void ClearAllEventsSubscriptions();

 protected:
  virtual void OnClick() {}  // before Clicked

 private:
  bool _playSound = true;
  bool interactable_ = true;
  REFLECTED(AnimatedButton);
};

class AnimatedButtonText : public AnimatedButton {
 public:
  engine::Ref<engine::Text> textField;
  const std::string& Text() const { return textField->Value(); }
  void SetText(std::string text) { textField->SetValue(std::move(text)); }
  REFLECTED(AnimatedButtonText);
};

/// Shrinks while it is pressed, and springs back.
class SimpleButton : public engine::Button {
 public:
  bool enableAnimation = true;
  float pressedScale = 0.95f;
  float animationDuration = 0.15f;  // seconds
  engine::Ease animationEase = engine::Ease::OutQuad;
  bool playSound = true;

  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnPointerExit(const engine::PointerEvent& event) override;
  void OnPointerClick(const engine::PointerEvent& event) override;

 protected:
  void OnEnable() override { StopTween(); }
  void OnDisable() override;

 private:
  void ScaleTo(float scale);
  void StopTween();
  void LetGo();
  engine::Ref<engine::Tween> _scaleTween;
  bool _isPressed = false;
  REFLECTED(SimpleButton);
};

class PlayHapticOnButtonClick : public engine::Component, public engine::IPointerClick {
 public:
  engine::sdk::HapticPreset haptic = engine::sdk::HapticPreset::LightImpact;
  void OnPointerClick(const engine::PointerEvent&) override { engine::sdk::Haptics::Current().Play(haptic); }
  REFLECTED(PlayHapticOnButtonClick);
};

/// An image that takes touches, or doesn't and shows it.
class ImageInteractionStateAndSpriteSwitcher : public engine::Component {
 public:
  engine::Ref<engine::Image> targetGraphic;
  engine::Ref<engine::Sprite> activeSprite, inactiveSprite;
  void SetState(bool isActive);

 protected:
  void OnCreate() override { SetState(targetGraphic->raycastTarget); }
  REFLECTED(ImageInteractionStateAndSpriteSwitcher);
};

/// Tells which link of a text was touched.
class TMProTextLinkClickEventSender : public engine::Component, public engine::IPointerClick {
 public:
  engine::Event<const engine::Text::Link&> LinkClicked;
  engine::Ref<engine::Text> textComponent;
  void OnPointerClick(const engine::PointerEvent& event) override;
  REFLECTED(TMProTextLinkClickEventSender);
};

}  // namespace Ortavia::UI
