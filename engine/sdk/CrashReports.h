// Crashes and errors as their makers see them, with a log of events.
#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/sdk/Outside.h"
#include "engine/tasks/Task.h"

namespace engine::sdk {

class CrashReports : public Outside<CrashReports> {
 public:
  static Ref<CrashReports> MakeStandIn();

  using Parameters = std::vector<std::pair<std::string, std::variant<std::string, int64_t, double>>>;

  /// "Available", or the name of what is missing.
  virtual Task<std::string> CheckDependencies() = 0;
  virtual void SetCollectsCrashes(bool collects) = 0;
  virtual void SetReportsErrorsAsFatal(bool fatal) = 0;
  virtual void SetCollectsAnalytics(bool collects) = 0;
  virtual void SetUser(const std::string& id) = 0;
  virtual void SetKey(const std::string& key, const std::string& value) = 0;
  virtual void Log(const std::string& line) = 0;
  virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
};

}  // namespace engine::sdk
