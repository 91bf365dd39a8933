// Keeps what the game logs, for the console inside the game.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Common {

struct LogEntryData {
  enum class ELogType : int { None = 0, Log = 1, Warning = 2, Error = 4 };
  ELogType LogType = ELogType::None;
  std::string Message;
};

class OVLogger final : public engine::Object {
 public:
  OVLogger();

  /// On the main thread.
  engine::Event<const LogEntryData&> OnLogEntryAdded;
  bool ShouldLogStackTrace = true;

  const std::vector<LogEntryData>& LogEntries() const { return _logEntries; }
  void Clear() { _logEntries.clear(); }
  /// Stops listening; what was kept stays.
  void Dispose();

 private:
  void Add(const engine::LogEntry& entry);
  std::vector<LogEntryData> _logEntries;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Common
