// How smoothly each level ran.
#pragma once

#include <array>

#include "Sources/game/Services/Service.h"
#include "Sources/game/UI/Debug/FpsBands.h"
#include "engine/core/Subscriptions.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::UI {

/// For each level that was played.
class FPSStatisticsService : public engine::Object {
 public:
  static constexpr float DeltaTimeToMeasureFps = 0.5f;  // seconds a sample
  // The bands of one level, with its name and the target frame rate read when the recording began.
  struct LevelData : FpsBands {
    std::string LevelName;
    int TargetFPS = 0;
  };

  void Initialize();
  void Dispose();
  // Holds finished levels only; the running one is added when it ends. The vector may then move
  // its elements, so keep no reference to one across the end of a level.
  const std::vector<LevelData>& LevelDatas() const { return _levelDatas; }

 private:
  void HandleLevelStarting(const Velodash::StartingLevelInfo& info);
  void HandleLevelCleared();
  // The flag makes no difference: the record is closed and kept either way.
  void HandleLevelCompleted(bool) { HandleLevelCleared(); }
  void HandleOnUpdate(float);

  engine::GuardedSubscriptions listens_;
  std::vector<LevelData> _levelDatas;
  int _frameCount = 0;
  float _frameCountTime = 0;
  bool _isRecording = false;
  LevelData _recordingLevelData;
};

}  // namespace Ortavia::UI

namespace Ortavia::Velodash {
SERVICE(::Ortavia::UI::FPSStatisticsService, FPSStatisticsService);
}  // namespace Ortavia::Velodash
