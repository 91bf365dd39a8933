// An explanation that lies over a window while it is read.
#pragma once

#include "Sources/game/UI/Utils/Buttons.h"

namespace Ortavia::UI {

class InfoOverlayUI : public engine::Component {
 public:
  static constexpr float FadeDuration = 0.25f;  // seconds
  engine::Event<> FadeOutIsFinished;
  engine::Ref<AnimatedButton> infoButton;  // shows it; may be unset
  engine::Ref<engine::CanvasGroup> overlayCanvasGroup;
  engine::Ref<AnimatedButton> closeButton;

  /// One more that shows it.
  void SetInfoButton(const engine::Ref<AnimatedButton>& button);
  void ShowOverlay();

 protected:
  void OnStart() override;

 private:
  void HideOverlay();
  engine::Ref<engine::Tween> FadeTo(float alpha);
  engine::Ref<engine::Tween> fade_;
  REFLECTED(InfoOverlayUI);
};

}  // namespace Ortavia::UI
