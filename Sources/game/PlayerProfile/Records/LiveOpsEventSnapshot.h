// A live event that has begun for the player.
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The profile and the event share it.
struct LiveOpsEventSnapshot : engine::Object {
  std::string Id, EventId;           // both the config's
  std::string _startTime, _endTime;  // as "03/06/2026 13:05:09", the month first

  /// In UTC, to the second. What can't be read is DateTime::min.
  engine::DateTime StartTime() const { return Read(_startTime); }
  engine::DateTime EndTime() const { return Read(_endTime); }
  void SetStartTime(engine::DateTime time) { _startTime = time.ToText(); }
  void SetEndTime(engine::DateTime time) { _endTime = time.ToText(); }

 private:
  static engine::DateTime Read(const std::string& text) {
    return engine::DateTime::TryParse(text).value_or(engine::DateTime::min);
  }
  REFLECTED(LiveOpsEventSnapshot);
};

}  // namespace Ortavia::Velodash
