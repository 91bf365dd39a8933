// What happens in the game, for those who make it.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Analytics::Velodash {

class AnalyticsManager : public engine::Object {
 public:
  AnalyticsManager(engine::Ref<RiruzuraVozav::Base::ILogger> logger, std::string applicationVersion)
      : logger_(std::move(logger)), applicationVersion_(std::move(applicationVersion)) {
    NOT_BUILT;
  }
  engine::Task<> Initialize() { co_return; }
  void Dispose() {}
  const engine::Ref<RiruzuraVozav::Base::ILogger>& Logger() const { return logger_; }
  const std::string& ApplicationVersion() const { return applicationVersion_; }
  void SendButtonPressed(const std::string& /*buttonName*/) {}
  /// What is reported once in it may be reported again.
  void ClearFunnel(const std::string& /*funnelId*/) {}
  engine::Task<std::string> GetAttributionIdAsync() { co_return ""; }
  /// For people to read.
  engine::Task<std::string> GetAdvertisingIdAsync() { co_return ""; }
  /// How often the game was started.
  int SessionId() const { return 0; }

 private:
  const engine::Ref<RiruzuraVozav::Base::ILogger> logger_;
  const std::string applicationVersion_;
};

}  // namespace Ortavia::Analytics::Velodash
