// A hint that opens over a window, and goes again.
#pragma once

#include "Sources/game/UI/Windows/WindowHidingBehaviour/WindowMotions.h"
#include "engine/ui/Control.h"

namespace engine {
class Image;
}

namespace Ortavia::UI {

/// Its object is switched off while nobody reads it.
class SimpleTooltip : public engine::Component, public engine::IPointerClick {
 public:
  engine::Ref<engine::Image> background;  // catches all touches beside the hint; may be unset
  float backgroundTargetAlpha = 0.6f;
  engine::Ref<engine::CanvasGroup> tooltipCanvasGroup;  // the hint itself
  float showDuration = 0.2f, hideDuration = 0.15f;      // seconds
  engine::Ease scaleEase = engine::Ease::OutBack, fadeEase = engine::Ease::OutQuad;

  engine::Ref<engine::RectTransform> TooltipRect() const;
  virtual void Show();
  virtual void Hide();
  /// Beside it, or on it.
  void OnPointerClick(const engine::PointerEvent&) override { Hide(); }
  /// At the height of something, as far as the window's edges allow.
  void ShowBeside(const engine::RectTransform& place);

 protected:
  void OnCreate() override { ShowHidden(); }
  void OnDisable() override { ShowHidden(); }

 private:
  void ShowHidden();
  void Move(bool in);
  void FadeBackground(bool in);
  engine::Ref<Velodash::WindowMotion> motion_;
  engine::Ref<engine::Tween> backgroundFade_;
  bool _isVisible = false;
  REFLECTED(SimpleTooltip);
};

}  // namespace Ortavia::UI
