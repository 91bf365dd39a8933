// What goes wrong in the game, and how long it takes to load.
#pragma once

#include "Sources/Analytics/Services/EventService.h"

namespace engine {
struct LogEntry;
}

namespace Ortavia::Analytics::Velodash {

/// Each exception that is logged. A failure of that very report is only logged.
class AnalyticLogService final : public EventService {
 public:
  explicit AnalyticLogService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void OnLogged(const engine::LogEntry& entry);
};

/// The steps of the start, once the first level is there.
class AnalyticsPerformanceLoggerService final : public EventService {
 public:
  explicit AnalyticsPerformanceLoggerService(engine::Ref<IAnalyticsService> analyticsService);
  /// Of the tree of steps, as far down as `maximumDepth`: "pl__login__server_check__elapsedMs".
  static Parameters ConvertToParameters(const engine::json::Value& data, int maximumDepth);

 private:
  void HandleLevelTransitionCompleted();
  bool _firstLevelTransitionHandled = false;
};

}  // namespace Ortavia::Analytics::Velodash
