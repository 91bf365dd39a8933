/*
 * Draws a value from 0 to 1 as a bar, and shows a waiting sign after a delay. One bar keeps its
 * value in a field and draws it as scale or fill amount; the other keeps none and reads it back
 * from the anchors of its fill. The sign waits between Begin and End, which share one cancel
 * source.
 */
#include "Sources/game/UI/Utils/Progress.h"

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::UI {

REFLECT(ProgressBarWidget) {
  BASE(Component);
  FIELD(progressBarFill);
  FIELD(fillType);
  FIELD(m_NormalizedValue);
}
REFLECT(RectProgressBar) {
  BASE(Component);
  FIELD(fill);
  FIELD(fillHighlight);
}
REFLECT(DelayedLoadingIndicator) {
  BASE(Component);
  FIELD(indicatorRoot);
  FIELD(showDelaySeconds);
}

void ProgressBarWidget::SetNormalizedValue(float value) {
  value = std::clamp(value, 0.f, 1.f);
  // Listeners hear of it before the fill is redrawn, and only of a real change; the redraw comes
  // every time.
  if (std::exchange(m_NormalizedValue, value) != value) ValueChanged(value);
  RefreshView();
}
void ProgressBarWidget::RefreshView() {
  if (fillType == FillType::ImageFill) {
    progressBarFill->fillAmount = m_NormalizedValue;
    return;
  }
  engine::Vec3 scale = progressBarFill->transform().LocalScale();
  (fillType == FillType::TransformHorizontalScale ? scale.x : scale.y) = m_NormalizedValue;
  progressBarFill->transform().SetLocalScale(scale);
}
float ProgressBarWidget::EdgePosition(int axis, float value) const {
  const engine::RectTransform& fill = progressBarFill->rect();
  // Size 200, pivot 0.5 and position 10 put the value 0.25 at 50 + 10 - 100 = -40.
  return fill.Size()[axis] * value + fill.AnchoredPosition()[axis] - fill.Size()[axis] * fill.Pivot()[axis];
}

float RectProgressBar::ValueOf(const engine::Ref<engine::RectTransform>& fill) {
  return fill ? fill->AnchorMax().x - fill->AnchorMin().x : 0;
}
void RectProgressBar::Set(const engine::Ref<engine::RectTransform>& fill, float value) {
  if (!fill) return;
  const engine::Vec2 from = fill->AnchorMin(), to = fill->AnchorMax();
  fill->SetAnchors(from, {from.x + value, to.y});
}
void RectProgressBar::Glide(engine::Ref<engine::Tween>& tween, const engine::Ref<engine::RectTransform>& fill,
                            float value, float duration) {
  // Two tweens on one fill would both write its right anchor.
  if (tween) tween->Kill();
  tween = engine::Tween::To(
      this, [=] { return ValueOf(fill); }, [=](float now) { Set(fill, now); }, value, duration);
}

void DelayedLoadingIndicator::Begin() {
  // A second Begin hides the sign again and starts the delay anew.
  End();
  ShowLater(pending_.Renew()).Forget();
}
void DelayedLoadingIndicator::End() {
  pending_.Cancel();
  indicatorRoot->SetActive(false);
}
engine::Task<> DelayedLoadingIndicator::ShowLater(engine::CancelToken token) {
  co_await engine::Delay(showDelaySeconds, engine::TimeFlow::Unscaled, token);
  indicatorRoot->SetActive(true);
}

}  // namespace Ortavia::UI
