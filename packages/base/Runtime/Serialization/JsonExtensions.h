// Records as JSON texts, in either form, with failures thrown or logged.
#pragma once

#include <optional>
#include <string>

#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"
#include "packages/base/Runtime/Serialization/IJsonExportable.h"

namespace RiruzuraVozav::Base {

struct JsonExtensions {
  /// "null" for an empty place. None only when a failure was logged instead of thrown.
  static std::optional<std::string> SerializeToJson(engine::Place data, bool prettyPrint,
                                                    const engine::json::Settings& settings,
                                                    EJsonType jsonType, bool throwWhenFail,
                                                    ILogger* logger = nullptr);
  template <class T>
  static std::optional<std::string> SerializeToJson(const T& data, bool prettyPrint,
                                                    const engine::json::Settings& settings,
                                                    EJsonType jsonType, bool throwWhenFail,
                                                    ILogger* logger = nullptr) {
    return SerializeToJson(engine::PlaceOf(data), prettyPrint, settings, jsonType, throwWhenFail, logger);
  }

  /// Into a new value at `place`. False for the text "null", and when a failure was logged instead of thrown.
  static bool DeserializeFromJson(const std::string& text, engine::Place place,
                                  const engine::json::Settings& settings, EJsonType jsonType,
                                  bool throwWhenFail, ILogger* logger = nullptr);
  template <class T>
  static std::optional<T> DeserializeFromJson(const std::string& text, const engine::json::Settings& settings,
                                              EJsonType jsonType, bool throwWhenFail,
                                              ILogger* logger = nullptr) {
    T value{};
    if (!DeserializeFromJson(text, engine::PlaceOf(value), settings, jsonType, throwWhenFail, logger))
      return {};
    return value;
  }

  static void SetPlayerPrefs(const std::string& key, const std::string& data, bool savePlayerPrefs);
  static void RemovePlayerPrefs(const std::string& key, bool savePlayerPrefs);
  static void LogError(ILogger* logger, const std::string& message);
  static void LogException(ILogger* logger, const std::exception_ptr& e, const std::string& message);
};

struct UnityDataConverterExtensions {
  /// Vectors, turns and colours as objects of their parts: {"x": 1, "y": 2}. Twice adds nothing.
  static engine::json::Settings EnrichWithUnityDataConverters(engine::json::Settings settings = {});
};

}  // namespace RiruzuraVozav::Base
