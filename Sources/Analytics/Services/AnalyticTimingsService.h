// Counts sessions, and the time that the player spends in races and between them.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "engine/core/DateTime.h"

namespace Ortavia::Velodash {
struct StartingLevelInfo;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticsConfig;

/// A session begins with it, and after a long pause.
class AnalyticTimingsService final : public EventService {
 public:
  enum class GameMode : int { Meta = 0, Race = 1 };
  AnalyticTimingsService(engine::Ref<RiruzuraVozav::Base::ILogger> logger,
                         engine::Ref<IAnalyticsService> analyticsService,
                         engine::Ref<AnalyticsConfig> config);

 private:
  void StartNewSession();
  void OnUpdate(float);
  void ProcessPause(bool isPaused);
  void OnLevelStarting(const Ortavia::Velodash::StartingLevelInfo&) { _gameMode = GameMode::Race; }
  void OnLevelCompleted(bool) { _gameMode = GameMode::Meta; }
  void OnLevelCleared() { _gameMode = GameMode::Meta; }

  const engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  const engine::Ref<AnalyticsConfig> _config;
  bool _fromBackground = false;
  GameMode _gameMode = GameMode::Meta;
  engine::DateTime _pauseDateTime;
};

}  // namespace Ortavia::Analytics::Velodash
