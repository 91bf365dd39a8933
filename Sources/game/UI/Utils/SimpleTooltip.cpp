/*
 * Opens and closes a hint with two animations side by side, a motion on the hint and a fade on the
 * background. Show and Hide flip _isVisible and act only on a change; Move then replaces whatever
 * is running. Once the hide has played out, the object is switched off, and OnDisable puts
 * everything back to the hidden state that the next Show starts from.
 */
#include "Sources/game/UI/Utils/SimpleTooltip.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"

using namespace engine;
using Ortavia::Velodash::TweenedWindowMotion;

namespace Ortavia::UI {

REFLECT(SimpleTooltip) {
  BASE(Component);
  FIELD(background);
  FIELD(backgroundTargetAlpha);
  FIELD(tooltipCanvasGroup);
  FIELD(showDuration);
  FIELD(hideDuration);
  FIELD(scaleEase);
  FIELD(fadeEase);
}

constexpr float hiddenScale = 0.95f;

Ref<RectTransform> SimpleTooltip::TooltipRect() const {
  return tooltipCanvasGroup ? As<RectTransform>(Ref<Transform>(&tooltipCanvasGroup->transform())) : nullptr;
}

void SimpleTooltip::Show() {
  if (std::exchange(_isVisible, true)) return;
  sceneObject().SetActive(true);
  _isVisible = true;  // it may have been created just now
  Move(true);
}
void SimpleTooltip::Hide() {
  if (std::exchange(_isVisible, false)) Move(false);
}

void SimpleTooltip::ShowBeside(const RectTransform& place) {
  sceneObject().SetActive(true);
  RectTransform& hint = *TooltipRect();
  // The hint needs its size before its edges can be compared with the window's.
  Layout::RebuildNow(hint);
  Vec3 position = hint.Position();
  position.y = place.Position().y;
  hint.SetPosition(position);
  const Rect window = static_cast<RectTransform&>(transform()).WorldRect(), now = hint.WorldRect();
  // Pushes the hint back inside by what sticks out. In a window from 0 to 1000, a hint from 960 to
  // 1060 goes down by 60, and one from -20 to 80 goes up by 20.
  position.y += std::max(window.y - now.y, 0.f) - std::max(now.Max().y - window.Max().y, 0.f);
  hint.SetPosition(position);
  // If the hint is open already, this does nothing and the hint has merely moved.
  Show();
}

void SimpleTooltip::Move(bool in) {
  if (motion_) motion_->Stop();
  FadeBackground(in);
  motion_ = New<TweenedWindowMotion>(
      TweenedWindowMotion::Settings{tooltipCanvasGroup, TooltipRect(), in ? showDuration : hideDuration,
                                    hiddenScale, in ? fadeEase : Ease::InQuad, in ? scaleEase : Ease::InQuad},
      in);
  motion_->Start(in ? Action<>() : Action<>{this, [this] { sceneObject().SetActive(false); }});
}
void SimpleTooltip::FadeBackground(bool in) {
  if (backgroundFade_) backgroundFade_->Kill();
  if (!background) return;
  // The background stops catching touches as the hide begins, not when it has faded.
  background->raycastTarget = in;
  float& alpha = background->color.a;
  backgroundFade_ = Tween::To(
      this, [&alpha] { return alpha; }, [&alpha](float value) { alpha = value; },
      in ? backgroundTargetAlpha : 0, in ? showDuration : hideDuration);
  backgroundFade_->SetUnscaled()->SetEase(in ? fadeEase : Ease::InQuad);
}

void SimpleTooltip::ShowHidden() {
  _isVisible = false;
  if (motion_) motion_->Stop();
  if (backgroundFade_) backgroundFade_->Kill();
  if (tooltipCanvasGroup) {
    tooltipCanvasGroup->alpha = 0;
    tooltipCanvasGroup->interactable = tooltipCanvasGroup->blocksRaycasts = false;
    tooltipCanvasGroup->transform().SetLocalScale(Vec3(hiddenScale, hiddenScale, 1));
  }
  if (background) {
    background->color.a = 0;
    background->raycastTarget = false;
  }
}

}  // namespace Ortavia::UI
