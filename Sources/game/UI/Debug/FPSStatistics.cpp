#include "Sources/game/UI/Debug/FPSStatistics.h"

#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Format.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

using Ortavia::Velodash::The;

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

void FpsBands::OnSample(float currentFps) {
  ++Samples[size_t(std::clamp(int(currentFps / 10), 0, SamplesCount - 1))];
  ++FramesCount;
}
float FpsBands::GetTimeNormalizedPerSample(int band) const {
  if (band < 0 || band >= SamplesCount || FramesCount == 0) return 0;
  return float(Samples[size_t(band)]) / float(FramesCount);
}
int FpsBands::GetAverageFps() const {
  float sum = 0;
  for (int band = 0; band < SamplesCount; ++band)
    sum += GetTimeNormalizedPerSample(band) * float(MaxFpsPerSample(band));
  return int(sum);
}

using Service = FPSStatisticsService;

void Service::Initialize() {
  auto events = The::EventManager();
  events->LevelStarting.Subscribe<&Service::HandleLevelStarting>(this);
  events->LevelCleared.Subscribe<&Service::HandleLevelCleared>(this);
  events->LevelCompleted.Subscribe<&Service::HandleLevelCompleted>(this);
  The::UpdateSender()->OnUpdate().Subscribe<&Service::HandleOnUpdate>(this);
}
void Service::Dispose() {
  if (auto events = The::EventManager()) {
    events->LevelStarting.Unsubscribe<&Service::HandleLevelStarting>(this);
    events->LevelCleared.Unsubscribe<&Service::HandleLevelCleared>(this);
    events->LevelCompleted.Unsubscribe<&Service::HandleLevelCompleted>(this);
  }
  if (The::UpdateSender()) The::UpdateSender()->OnUpdate().Unsubscribe<&Service::HandleOnUpdate>(this);
}

void Service::HandleLevelStarting(const Velodash::StartingLevelInfo& info) {
  if (std::exchange(_isRecording, true)) return;
  _frameCount = 0;
  _frameCountTime = 0;
  _recordingLevelData = {};
  _recordingLevelData.LevelName = The::LevelsConfig()->GetLevelConfigByIndex(info.levelIndex)->Name();
  _recordingLevelData.TargetFPS = engine::Screen::FrameRateTarget();
}
void Service::HandleLevelCleared() {
  if (std::exchange(_isRecording, false)) _levelDatas.push_back(std::move(_recordingLevelData));
}
void Service::HandleOnUpdate(float) {
  if (!_isRecording) return;
  ++_frameCount;
  _frameCountTime += engine::Time::UnscaledStep();
  if (_frameCountTime <= DeltaTimeToMeasureFps) return;
  _recordingLevelData.OnSample(float(_frameCount) / _frameCountTime);
  _frameCount = 0;
  _frameCountTime = 0;
}

void FPSIndicatorWidget::OnCreate() {
  if (dontDestroyOnLoad) sceneObject().KeepThroughLoads();
}
void FPSIndicatorWidget::OnLateUpdate() {
  ++_framesCount;
  _updateIntervalTimer += engine::Time::Step();
  if (_updateIntervalTimer < updateInterval || _updateIntervalTimer <= 0) return;
  int target = engine::Screen::FrameRateTarget();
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
