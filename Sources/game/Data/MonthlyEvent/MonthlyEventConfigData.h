// What all seasons of the months have in common, of whatever type they are.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Object.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Its "eventType" says of which class it is: see MonthlyEventType.
class MonthlyEventConfigData : public engine::Object {
 public:
  std::string eventType;
  bool enabled = true;
  std::string eventId, eventName;  // the name is for people
  std::string minAppVersion;       // of the game that may run it; empty: any
  std::vector<std::string> contentLabels;
  std::string startDate = "2025-01-01 00:00", endDate = "2025-01-31 23:59";  // UTC, both belong to it

  /// A text that is no date leaves that end open.
  engine::DateTime StartDate() const { return ParseDateOrDefault(startDate, engine::DateTime::min); }
  engine::DateTime EndDate() const { return ParseDateOrDefault(endDate, engine::DateTime::max); }
  bool Uses(std::string_view) const { return enabled; }

  /// Only "2025-03-01 18:30".
  static std::optional<engine::DateTime> TryParseDate(const std::string& text);

 private:
  static engine::DateTime ParseDateOrDefault(const std::string& text, engine::DateTime fallback) {
    return TryParseDate(text).value_or(fallback);
  }
  REFLECTED(MonthlyEventConfigData);
};

/// Makes a type of seasons known. One stands beside each config class:
///   static const MonthlyEventType type("default", &TypeOf<DefaultConfig>, &TypeOf<DefaultEvent>);
class MonthlyEventType {
 public:
  MonthlyEventType(std::string_view id, engine::TypeGetter configDataType,
                   engine::TypeGetter eventImplementationType);

 private:
  friend struct MonthlyEventTypeRegistry;
  const std::string_view id_;
  const engine::TypeGetter configDataType_, eventImplementationType_;
  const MonthlyEventType* const next_;
};

/// KeyError for a type that nobody knows.
struct MonthlyEventTypeRegistry {
  static const engine::TypeInfo& GetConfigDataType(const std::string& typeId);
  static const engine::TypeInfo& GetEventImplementationType(const std::string& typeId);

 private:
  static const MonthlyEventType* Find(const std::string& typeId);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
