/*
 * Listens to the engine log from construction until Dispose and turns entries into messages,
 * coloured for warnings and errors, which it keeps in a list and announces by an event.
 */
#include "Sources/Common/Debug/OVLogger.h"

namespace Ortavia::Common {

OVLogger::OVLogger() {
  _logEntries.reserve(1024);
  listens_.To<&OVLogger::Add>(engine::LogListeners(), this);
}

void OVLogger::Dispose() { listens_.Clear(); }

void OVLogger::Add(const engine::LogEntry& entry) {
  LogEntryData data{LogEntryData::ELogType::Log, entry.text};
  if (entry.level == engine::LogLevel::Error || entry.level == engine::LogLevel::Exception) {
    data = {LogEntryData::ELogType::Error, "<color=red>" + entry.text + "</color>"};
  } else if (entry.level == engine::LogLevel::Warning) {
    data = {LogEntryData::ELogType::Warning, "<color=yellow>" + entry.text + "</color>"};
  }
  if (ShouldLogStackTrace) data.Message += "\n" + entry.stack;
  _logEntries.push_back(data);
  // Raised after storing, so a handler finds the entry already in the list.
  OnLogEntryAdded(data);
}

}  // namespace Ortavia::Common
