/*
 * Turns records into JSON and back, in the general form or field by field, and stores texts in the
 * preferences. Both directions treat failures alike: with throwWhenFail the caller gets the
 * exception, otherwise it goes to the given logger, or to the static Log without one, and the
 * result is empty or false. The converter in the second half plugs into the general form through
 * the settings, so callers have to enrich these before they pass them in.
 */
#include "packages/base/Runtime/Serialization/JsonExtensions.h"

#include "engine/core/Maths.h"
#include "engine/core/Strings.h"
#include "engine/json/FieldByField.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"

using engine::Place;
namespace json = engine::json;

namespace RiruzuraVozav::Base {

// An enum can hold any int after a cast. Both callers check inside their try, so an unknown kind
// is thrown or logged like other failures.
static void RequireKnown(EJsonType type) {
  if (type != EJsonType::General && type != EJsonType::FieldByField) {
    throw engine::RangeError("no such kind of JSON: " + std::to_string(int(type)));
  }
}

std::optional<std::string> JsonExtensions::SerializeToJson(Place data, bool prettyPrint,
                                                           const json::Settings& settings, EJsonType jsonType,
                                                           bool throwWhenFail, ILogger* logger) {
  if (!data) return "null";
  try {
    RequireKnown(jsonType);
    if (jsonType == EJsonType::FieldByField) return json::WriteFields(data, prettyPrint);
    // A copy, as the caller's settings are const; prettyPrint wins over the indentation they ask
    // for. The field-by-field form above doesn't look at the settings.
    json::Settings own = settings;
    own.indented = prettyPrint;
    return json::Write(data, own);
  } catch (...) {
    if (throwWhenFail) throw;
    LogException(logger, std::current_exception(), "exception when SerializeToJson");
    return {};
  }
}

bool JsonExtensions::DeserializeFromJson(const std::string& text, Place place, const json::Settings& settings,
                                         EJsonType jsonType, bool throwWhenFail, ILogger* logger) {
  // Checked before the try, so a blank text gets a message of its own: thrown with the type's
  // name, or logged as a plain error without an exception.
  if (engine::IsBlank(text)) {
    if (throwWhenFail) {
      throw engine::ArgumentError("empty string to deserialize: " + std::string(place.type->fullName));
    }
    LogError(logger, "text is empty event to try to deserialize");
    return false;
  }
  // Not a failure: nothing is thrown or logged, even with throwWhenFail, and the place stays
  // untouched. Only the exact text counts; " null " with spaces goes on to the reader.
  if (text == "null") return false;
  try {
    RequireKnown(jsonType);
    if (jsonType == EJsonType::FieldByField) {
      json::ReadFieldsInto(place, text);
    } else {
      json::ReadInto(place, text, settings);
    }
    return true;
  } catch (...) {
    if (throwWhenFail) throw;
    LogException(logger, std::current_exception(), "exception when DeserializeFromJson");
    return false;
  }
}

void JsonExtensions::SetPlayerPrefs(const std::string& key, const std::string& data, bool savePlayerPrefs) {
  engine::Preferences::SetText(key, data);
  // Without the flag the change is only handed to the preferences, so a caller with several
  // changes can ask for one save with the last.
  if (savePlayerPrefs) engine::Preferences::Save();
}
void JsonExtensions::RemovePlayerPrefs(const std::string& key, bool savePlayerPrefs) {
  engine::Preferences::Delete(key);
  if (savePlayerPrefs) engine::Preferences::Save();
}

void JsonExtensions::LogError(ILogger* logger, const std::string& message) {
  if (logger) {
    logger->Error(message);
  } else {
    Log::Error(message);
  }
}
void JsonExtensions::LogException(ILogger* logger, const std::exception_ptr& e, const std::string& message) {
  if (logger) {
    logger->Exception(e, message);
  } else {
    // Log takes the exception first and the message as an error line of its own; a given logger
    // gets both in one call.
    Log::Exception(e);
    Log::Error(message);
  }
}

namespace {

/// Values of a few floats: each part has its name, and its default where the text leaves it out.
class PartsConverter final : public json::Converter {
 public:
  bool IsFor(const engine::TypeInfo& type) const override { return PartsOf(type) != nullptr; }

  json::Value Write(Place value, json::General&) const override {
    json::Value object = json::Value::Object();
    // Not checked for null: this relies on IsFor having accepted the type.
    const Parts& parts = *PartsOf(*value.type);
    for (size_t i = 0; i < parts.names.size(); ++i)
      object.Add(std::string(1, parts.names[i]), PartAt(value, parts, i));
    return object;
  }
  void Read(const json::Value& json, Place value, json::General& general) const override {
    if (!json.IsObject()) general.Fail("an object of the parts is expected");
    const Parts& parts = *PartsOf(*value.type);
    for (size_t i = 0; i < parts.names.size(); ++i) {
      std::string_view name = parts.names.substr(i, 1);
      float& part = PartAt(value, parts, i);
      // The default is set before the look into the text, so a part that is left out doesn't keep
      // its old value. {"x": 1, "y": 2} read into a Quat gives z = 0 and w = 1; into a Vec4 it
      // gives w = 0.
      part = i == 3 && parts.lastIsOne ? 1.f : 0.f;
      if (const json::Value* given = json.Find(name)) general.ReadAt(name, *given, engine::PlaceOf(part));
    }
  }

 private:
  // Each letter of names is the key of one part, in the order of the parts. lastIsOne is only
  // looked at for the fourth part, index 3.
  struct Parts {
    const engine::TypeInfo* type;
    std::string_view names;
    bool lastIsOne;
  };
  static const Parts* PartsOf(const engine::TypeInfo& type) {
    static const Parts all[] = {{&engine::TypeOf<engine::Color>(), "rgba", true},
                                {&engine::TypeOf<engine::Vec2>(), "xy", false},
                                {&engine::TypeOf<engine::Vec3>(), "xyz", false},
                                {&engine::TypeOf<engine::Vec4>(), "xyzw", false},
                                {&engine::TypeOf<engine::Quat>(), "xyzw", true}};
    for (const Parts& parts : all) {
      // Types are compared by address, so this needs TypeOf to return the same object for a type
      // each time.
      if (parts.type == &type) return &parts;
    }
    return nullptr;
  }
  static float& PartAt(Place value, const Parts& parts, size_t i) {
    // A Quat is reached through its named members. The other types are read as a row of floats, so
    // their letters in the table have to follow the order in memory.
    if (parts.type == &engine::TypeOf<engine::Quat>()) {
      auto& q = *static_cast<engine::Quat*>(value.address);
      return i == 0 ? q.x : i == 1 ? q.y : i == 2 ? q.z : q.w;
    }
    return static_cast<float*>(value.address)[i];
  }
};

}  // namespace

json::Settings UnityDataConverterExtensions::EnrichWithUnityDataConverters(json::Settings settings) {
  // Looks for the converter by its type, not by its address, as each call that adds one makes a
  // new object.
  bool has = std::ranges::any_of(settings.converters, [](const auto& converter) {
    return dynamic_cast<const PartsConverter*>(converter.get()) != nullptr;
  });
  if (!has) settings.converters.push_back(std::make_shared<PartsConverter>());
  return settings;
}

}  // namespace RiruzuraVozav::Base
