/*
 * Fades an overlay in and out over a window. The overlay takes touches from the moment it is asked
 * for and lets them through from the moment it is closed, whatever the fade still shows.
 */
#include "Sources/game/UI/Utils/InfoOverlayUI.h"

using engine::Tween;

namespace Ortavia::UI {

REFLECT(InfoOverlayUI) {
  BASE(Component);
  FIELD(infoButton);
  FIELD(overlayCanvasGroup);
  FIELD(closeButton);
}

void InfoOverlayUI::OnStart() {
  overlayCanvasGroup->alpha = 0;
  overlayCanvasGroup->blocksRaycasts = false;
  if (infoButton) SetInfoButton(infoButton);
  closeButton->Clicked.Subscribe<&InfoOverlayUI::HideOverlay>(this);
}
void InfoOverlayUI::SetInfoButton(const engine::Ref<AnimatedButton>& button) {
  button->Clicked.Subscribe<&InfoOverlayUI::ShowOverlay>(this);
}

void InfoOverlayUI::ShowOverlay() {
  overlayCanvasGroup->blocksRaycasts = true;
  FadeTo(1);
}
void InfoOverlayUI::HideOverlay() {
  overlayCanvasGroup->blocksRaycasts = false;
  FadeTo(0)->OnComplete({this, [this] { FadeOutIsFinished(); }});
}
engine::Ref<Tween> InfoOverlayUI::FadeTo(float alpha) {
  // Two running fades would both write alpha. The new one begins at the current value, so closing
  // at 0.4 goes from 0.4 to 0.
  if (fade_) fade_->Kill();
  // A reference to the field itself, which the two lambdas go on using after this method returns.
  auto& shown = overlayCanvasGroup->alpha;
  fade_ = Tween::To(
      this, [&shown] { return shown; }, [&shown](float value) { shown = value; }, alpha, FadeDuration);
  return fade_->SetUnscaled();
}

}  // namespace Ortavia::UI
