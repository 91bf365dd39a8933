// Bars that fill, and what is shown while the player waits.
#pragma once

#include "Sources/Common/Values/SmoothDampers.h"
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
