/*
 * Reads the config of a season into the class that its "eventType" names. MonthlyEventType objects
 * link themselves into a list as they are constructed, and the registry searches that list by id.
 * The converter asks the registry for the config class before it reads the members, so a type has
 * to be registered before its JSON is read.
 */
#include "Sources/game/Data/MonthlyEvent/MonthlyEventConfigData.h"

#include "engine/core/Format.h"
#include "engine/json/General.h"

namespace json = engine::json;

namespace Ortavia::Velodash::MonthlyEvent {

namespace {
class MonthlyEventConfigDataConverter final : public json::Converter {
 public:
  json::Value Write(engine::Place reference, json::General& general) const override {
    // The members are written from the object behind the reference, and an unset reference becomes
    // null.
    const engine::Place config = engine::Target(reference);
    return config ? general.WriteMembers(config) : nullptr;
  }
  void Read(const json::Value& json, engine::Place reference, json::General& general) const override {
    // Null is a valid value and clears the reference, so it is handled before "eventType" is asked
    // for.
    if (json.IsNull()) {
      engine::SetReference(reference, nullptr);
      return;
    }
    const json::Value* type = json.Find("eventType");
    if (!type || !type->IsText() || type->AsText().empty()) {
      general.Fail(
          "[MonthlyEventConfigDataConverter] Missing 'eventType' field in JSON. Cannot determine the "
          "concrete "
          "MonthlyEventConfigData subclass.");
    }
    // An unknown type ends here with the registry's KeyError, before an object is read.
    general.ReadNew(json, reference, MonthlyEventTypeRegistry::GetConfigDataType(type->AsText()));
  }
};
}  // namespace

REFLECT(MonthlyEventConfigData) {
  static const MonthlyEventConfigDataConverter converter;
  type.With(converter);
  FIELD(eventType);
  FIELD(enabled);
  FIELD(eventId);
  FIELD(eventName);
  FIELD(minAppVersion);
  FIELD(contentLabels);
  FIELD(startDate);
  FIELD(endDate);
}

std::optional<engine::DateTime> MonthlyEventConfigData::TryParseDate(const std::string& text) {
  return engine::DateTime::TryParseExact(text, "yyyy-MM-dd HH:mm");
}

// constinit gives the list its empty start before any constructor runs. Registrations in other
// source files can therefore come in whatever order their static objects are initialized.
static constinit const MonthlyEventType* firstType = nullptr;

// Puts itself at the head of the list: after A and then B, the list runs from B to A. The list
// keeps the address and the id only a view, so the object and its text have to live as long as
// lookups are made.
MonthlyEventType::MonthlyEventType(std::string_view id, engine::TypeGetter configDataType,
                                   engine::TypeGetter eventImplementationType)
    : id_(id),
      configDataType_(configDataType),
      eventImplementationType_(eventImplementationType),
      next_(std::exchange(firstType, this)) {}

// Goes from the latest registration to the earliest, so of two with the same id the later one is
// found. Null if none matches.
const MonthlyEventType* MonthlyEventTypeRegistry::Find(const std::string& typeId) {
  const MonthlyEventType* type = firstType;
  while (type && type->id_ != typeId) type = type->next_;
  return type;
}

// The getter is called only now, at lookup, so registering a type doesn't need its type
// information during static initialization.
const engine::TypeInfo& MonthlyEventTypeRegistry::GetConfigDataType(const std::string& typeId) {
  if (const MonthlyEventType* type = Find(typeId)) return type->configDataType_();
  throw engine::KeyError(engine::Format(
      "[MonthlyEventTypeRegistry] No MonthlyEventConfigData registered for eventType '{0}'. Ensure the class "
      "has [MonthlyEventType(\"{0}\", ...)] attribute.",
      typeId));
}
const engine::TypeInfo& MonthlyEventTypeRegistry::GetEventImplementationType(const std::string& typeId) {
  if (const MonthlyEventType* type = Find(typeId)) return type->eventImplementationType_();
  throw engine::KeyError(
      engine::Format("[MonthlyEventTypeRegistry] No MonthlyEvent registered for eventType '{0}'. Ensure the "
                     "config class has "
                     "[MonthlyEventType(\"{0}\", ...)] attribute.",
                     typeId));
}

}  // namespace Ortavia::Velodash::MonthlyEvent
