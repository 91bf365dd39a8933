// A short message that comes and goes by itself.
#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {

class ShortTimeNotificationUI : public engine::UiComponent {
 public:
  enum class AnimationMode : int { Fade = 0, FadeAndSlide = 1, FadeAndScale = 2, FadeSlideAndScale = 3 };

  engine::Ref<engine::Text> messageText;
  engine::Ref<engine::CanvasGroup> canvasGroup;     // none: its own
  engine::Ref<engine::RectTransform> animatedRect;  // none: its own
  AnimationMode animationMode = AnimationMode::FadeAndSlide;
  float showDuration = 0.25f, visibleDuration = 1.5f, hideDuration = 0.25f;  // seconds
  engine::Vec2 slideOffset{0, 64};  // where it comes from and goes to
  float scaleFrom = 0.9f;
  engine::Ease fadeEaseIn = engine::Ease::OutQuad, fadeEaseOut = engine::Ease::InQuad;
  engine::Ease moveEaseIn = engine::Ease::OutQuad, moveEaseOut = engine::Ease::InQuad;
  engine::Ease scaleEaseIn = engine::Ease::OutBack, scaleEaseOut = engine::Ease::InQuad;
  bool deactivateAfterHide = true, allowActivateWhenInactive = true;
  bool playOnEnable = false, startHidden = true;

  /// A copy of the template, which is destroyed when it has gone. Unset without a template. The position is
  /// one of the world; without it the template's counts.
  static engine::Ref<ShortTimeNotificationUI> Show(const engine::Ref<ShortTimeNotificationUI>& prefab,
                                                   const std::string& message, engine::Transform* parent,
                                                   std::optional<engine::Vec3> position = {});
  void SetMessage(const std::string& message);
  /// From the beginning, also while it is seen.
  void TriggerShow();
  void TriggerShow(const std::string& message);
  void HideImmediately();

 protected:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void Prepare();
  void Glide(bool in, float seconds, engine::Ease fade, engine::Ease move, engine::Ease scale);
  void Rest();
  engine::Ref<engine::Sequence> _sequence;
  engine::Vec2 _initialAnchoredPos{0};
  engine::Vec3 _initialScale{1};
  bool _spawnedRuntime = false;
  REFLECTED(ShortTimeNotificationUI);
};

}  // namespace Ortavia::UI
