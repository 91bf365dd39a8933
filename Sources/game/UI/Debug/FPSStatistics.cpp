/*
 * Shows the frame rate in two ways. Both widgets count frames and add up time until their interval
 * is full, then divide one by the other, write the label and start anew. The detailed one also
 * puts each rate into a band and lists what percentage of the samples fell into each.
 */
#include "Sources/game/UI/Debug/FPSStatistics.h"

#include "Sources/game/UI/Debug/FpsBands.h"
#include "engine/core/Format.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"

namespace Ortavia::UI {

REFLECT(FPSIndicatorWidget) {
  BASE(Component);
  FIELD(textFormat);
  FIELD(fpsIndicatorLabel);
  FIELD(updateInterval);
  FIELD(dontDestroyOnLoad);
}
REFLECT(DetailedFPSStatisticWidget) {
  BASE(Component);
  FIELD(fpsLabel);
  FIELD(fpsLabelToggleButton);
}

void FPSIndicatorWidget::OnCreate() {
  if (dontDestroyOnLoad) sceneObject().KeepThroughLoads();
}
void FPSIndicatorWidget::OnLateUpdate() {
  ++_framesCount;
  _updateIntervalTimer += engine::Time::Step();
  // The second test matters when updateInterval is 0: the timer is the divisor below and must be
  // above zero.
  if (_updateIntervalTimer < updateInterval || _updateIntervalTimer <= 0) return;
  int target = engine::Screen::FrameRateTarget();
  // 6 frames in 0.1 s give 60, and 7 give 70, which a target of 60 cuts to 60. The inner max keeps
  // the upper bound from falling below 0, which std::clamp doesn't allow.
  int rate = std::clamp(int(float(_framesCount) / _updateIntervalTimer), 0, std::max(target, 0));
  fpsIndicatorLabel->SetValue(engine::Format(textFormat, rate, target));
  _framesCount = 0;
  _updateIntervalTimer = 0;
}

void DetailedFPSStatisticWidget::OnCreate() {
  fpsLabel->sceneObject().SetActive(false);
  fpsLabelToggleButton->Clicked.Subscribe<&DetailedFPSStatisticWidget::ToggleFPSStatisticsLabel>(this);
}
void DetailedFPSStatisticWidget::ToggleFPSStatisticsLabel() {
  fpsLabel->sceneObject().SetActive(!fpsLabel->sceneObject().ActiveSelf());
}
void DetailedFPSStatisticWidget::OnUpdate() {
  ++countFrames;
  updateTextTimer += engine::Time::UnscaledStep();
  if (updateTextTimer <= 0.5f) return;
  float rate = float(countFrames) / updateTextTimer;
  // Counted before the percentages are worked out, so FramesCount is at least 1 when it divides.
  // The division is of integers: 1 sample of 3 shows as 33%.
  bands_.OnSample(rate);
  std::string text;
  for (int band = 0; band < FpsBands::SamplesCount; ++band) {
    text += engine::Format("{0}-{1} {2}%\n", FpsBands::MinFpsPerSample(band), FpsBands::MaxFpsPerSample(band),
                           bands_.Samples[size_t(band)] * 100 / bands_.FramesCount);
  }
  fpsLabel->SetValue(text + engine::Format("{0:N1}", rate));
  countFrames = 0;
  updateTextTimer = 0;
}

}  // namespace Ortavia::UI
