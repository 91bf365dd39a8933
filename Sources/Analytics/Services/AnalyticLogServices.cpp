/*
 * Holds two independent services that share only their base class. One turns log entries that
 * carry an error into events. The other waits for the first completed level transition, flattens
 * the logger's JSON tree of timings into one set of parameters, sends it once and flushes the
 * records.
 */
#include "Sources/Analytics/Services/AnalyticLogServices.h"

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

using engine::json::Value;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;

namespace Ortavia::Analytics::Velodash {

// ---- Exceptions ----

AnalyticLogService::AnalyticLogService(engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  listens_.To<&AnalyticLogService::OnLogged>(engine::LogListeners(), this);
}
void AnalyticLogService::OnLogged(const engine::LogEntry& entry) {
  if (!entry.error) return;
  // The active scene is asked for only on the main thread; entries from elsewhere get the fixed
  // word "thread".
  Send(EventsIds::UnityExceptions,
       {{"exception_type", engine::ErrorInfo(entry.error).fullTypeName},
        {"exception_body", entry.text + "\n" + entry.stack},
        {"scene", entry.isOfMainThread ? engine::Scene::Active().Name() : "thread"}});
}

// ---- Loading ----

AnalyticsPerformanceLoggerService::AnalyticsPerformanceLoggerService(
    engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  listens_.To<&AnalyticsPerformanceLoggerService::HandleLevelTransitionCompleted>(
      Ortavia::Velodash::The::LevelEvents()->LevelTransitionCompleted, this);
}

void AnalyticsPerformanceLoggerService::HandleLevelTransitionCompleted() {
  // The flag is set before the work, so a failed export is not tried again at the next transition.
  if (std::exchange(_firstLevelTransitionHandled, true)) return;
  try {
    const Value tree = PerformanceLogger::GetResultsAsJson(PerformanceLogger::GetResults());
    Send(EventsIds::LoadingPerformance, ConvertToParameters(tree, 2));
  } catch (const std::exception&) {
    // Logged and not passed on, so that the flush below still runs.
    engine::LogException(std::current_exception());
  }
  PerformanceLogger::FlushRecords("InitialLoadCompleted");
}

// At depth 2, a step "Load" with time 5 and a child "Bank" with time 2 gives pl__Load__time = 5
// and pl__Load__Bank__time = 2; children of "Bank" are dropped.
static void AddSteps(EventService::Parameters& parameters, const Value& steps, const std::string& path,
                     int depth) {
  auto add = [&](const Value& step, const std::string& key) {
    for (const auto& [name, value] : step.Members()) {
      if (name == "children") continue;
      const bool isPlain = !value.IsNull() && !value.IsArray() && !value.IsObject();
      // Null becomes empty text, and arrays and objects become their JSON text, so that the
      // parameters stay flat.
      parameters[key + "__" + name] = isPlain ? value : value.IsNull() ? Value("") : Value(value.ToText());
    }
    if (depth > 1 && step["children"].IsObject()) AddSteps(parameters, step["children"], key, depth - 1);
  };
  for (const auto& [name, step] : steps.Members()) {
    const std::string key = path + "__" + name;
    if (step.IsObject()) add(step, key);
    for (size_t i = 0; step.IsArray() && i < step.Size(); ++i) {
      // The index keeps steps of the same name from overwriting each other.
      if (step[i].IsObject()) add(step[i], key + "_" + std::to_string(i));
    }
  }
}
EventService::Parameters AnalyticsPerformanceLoggerService::ConvertToParameters(const Value& data,
                                                                                int maximumDepth) {
  Parameters parameters;
  // Anything but an object yields no parameters.
  if (data.IsObject()) AddSteps(parameters, data, "pl", maximumDepth);
  return parameters;
}

}  // namespace Ortavia::Analytics::Velodash
