/*
 * Records how the frame rate was spread over each level. A starting level opens a record,
 * HandleOnUpdate adds a sample whenever a little over half a second has gathered, and the end of
 * the level appends the record to the list. _isRecording ties these together: of two ending events
 * in a row, the second stores nothing.
 */
#include "Sources/game/UI/Debug/FPSStatisticsService.h"

#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/StartingLevelInfo.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace The = Ortavia::Velodash::The;

namespace Ortavia::UI {

using Service = FPSStatisticsService;

void Service::Initialize() {
  auto events = The::LevelEvents();
  listens_.To<&Service::HandleLevelStarting>(events->LevelStarting, this);
  listens_.To<&Service::HandleLevelCleared>(events->LevelCleared, this);
  listens_.To<&Service::HandleLevelCompleted>(events->LevelCompleted, this);
  listens_.To<&Service::HandleOnUpdate>(The::UpdateSender()->OnUpdate(), this);
}
void Service::Dispose() { listens_.Clear(); }

void Service::HandleLevelStarting(const Velodash::StartingLevelInfo& info) {
  // A start during a recording is ignored, and the record already open goes on.
  if (std::exchange(_isRecording, true)) return;
  _frameCount = 0;
  _frameCountTime = 0;
  // The last record was moved into the list, so it is made new before use.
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
  // 26 frames in 0.52 s give a sample of 50. Frames after the last full interval of a level are
  // dropped.
  _recordingLevelData.OnSample(float(_frameCount) / _frameCountTime);
  _frameCount = 0;
  _frameCountTime = 0;
}

}  // namespace Ortavia::UI
