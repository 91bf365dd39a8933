// Bars that fill, and what is shown while the player waits.
#pragma once

#include "Sources/Common/Animations/AnimationBase.h"
#include "Sources/Common/Values/SmoothDampers.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Image.h"

namespace Ortavia::UI {

class ProgressBarWidget : public engine::Component {
 public:
  enum class FillType : int { TransformHorizontalScale = 0, TransformVerticalScale = 1, ImageFill = 2 };
  engine::Event<float> ValueChanged;
  engine::Ref<engine::Image> progressBarFill;
  FillType fillType = FillType::TransformHorizontalScale;

  float NormalizedValue() const { return m_NormalizedValue; }
  void SetNormalizedValue(float value);
  // Where the end of the bar stands, in the space of the fill's parent.
  float ProgressBarFillEdgeXPosition() const { return EdgePosition(0, m_NormalizedValue); }
  float ProgressBarFillEdgeYPosition() const { return EdgePosition(1, m_NormalizedValue); }
  float GetProgressBarFillEdgeXPositionByNormalizedValue(float value) const { return EdgePosition(0, value); }
  float GetProgressBarFillEdgeYPositionByNormalizedValue(float value) const { return EdgePosition(1, value); }
  virtual void RefreshView();

 protected:
  void OnCreate() override { RefreshView(); }

 private:
  float EdgePosition(int axis, float value) const;
  float m_NormalizedValue = 0;
  REFLECTED(ProgressBarWidget);
};

/// Lets a bar glide to its value.
class ProgressBarWidgetValueDamper : public FloatValueSmoothDamper {
 public:
  ProgressBarWidgetValueDamper(engine::Ref<ProgressBarWidget> progressBarWidget, float smoothTime,
                               float maxSpeed)
      : FloatValueSmoothDamper(progressBarWidget->NormalizedValue(), smoothTime, maxSpeed),
        progressBarWidget(std::move(progressBarWidget)) {}

 protected:
  void OnValueChanged() override { progressBarWidget->SetNormalizedValue(CurrentValue()); }

 private:
  const engine::Ref<ProgressBarWidget> progressBarWidget;
};

/// Lets a bar follow a curve.
class ProgressBarWidgetAnimation : public Animations::LerpByCurveAnimationBase<ProgressBarWidget, float> {
 public:
  using LerpByCurveAnimationBase::LerpByCurveAnimationBase;

 protected:
  void Assign(ProgressBarWidget& target, const float& value) override { target.SetNormalizedValue(value); }
};

/// Its fill keeps its ends, because it grows instead of being scaled or cut. A second one may lie below it
/// and show what would be added.
class RectProgressBar : public engine::Component {
 public:
  // Both are stretched over their parent; the second may be unset.
  engine::Ref<engine::RectTransform> fill, fillHighlight;

  // 0 to 1.
  float Value() const { return ValueOf(fill); }
  void SetValue(float value) { Set(fill, value); }
  float ValueHighlight() const { return ValueOf(fillHighlight); }
  void SetValueHighlight(float value) { Set(fillHighlight, value); }
  /// Glides there, in seconds.
  void SetAnimated(float value, float duration) { Glide(currentTween, fill, value, duration); }
  void SetAnimated(float value, float highlightValue, float duration) {
    SetAnimated(value, duration);
    Glide(highlightTween, fillHighlight, highlightValue, duration);
  }

 private:
  static float ValueOf(const engine::Ref<engine::RectTransform>& fill);
  static void Set(const engine::Ref<engine::RectTransform>& fill, float value);
  void Glide(engine::Ref<engine::Tween>& tween, const engine::Ref<engine::RectTransform>& fill, float value,
             float duration);
  engine::Ref<engine::Tween> currentTween, highlightTween;
  REFLECTED(RectProgressBar);
};

/// Only for waits that are long enough to be noticed.
class DelayedLoadingIndicator : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> indicatorRoot;
  float showDelaySeconds = 0.5f;  // of real time
  void Begin();
  void End();

 protected:
  void OnDestroy() override { pending_.Cancel(); }

 private:
  engine::Task<> ShowLater(engine::CancelToken token);
  engine::CancelSource pending_;
  REFLECTED(DelayedLoadingIndicator);
};

}  // namespace Ortavia::UI
