/*
 * Moves one record between memory and a preferences key as JSON text, and keeps state_ in step
 * with the outcome. An exception while reading or serializing is logged, if there is a logger, and
 * leaves EState::None, on which Get of the storages loads again.
 */
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

#include "engine/core/Strings.h"
#include "engine/storage/Preferences.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"

namespace RiruzuraVozav::Base {

bool PlayerPrefsSlot::Load(engine::Place place) {
  try {
    state_ = EState::Null;
    if (!engine::Preferences::Has(_key)) return false;
    std::string text = engine::Preferences::Text(_key);
    if (engine::IsBlank(text)) {
      JsonExtensions::RemovePlayerPrefs(_key, false);
      return false;
    }
    if (JsonExtensions::DeserializeFromJson(text, place, _serializerSettings, _jsonType, true)) {
      state_ = EState::Exists;
      return true;
    }
    JsonExtensions::LogError(_logger ? &*_logger : nullptr, "Deserialize failed with null");
    // Parsing gave no record, so the key is deleted and state_ stays Null from the top of the
    // method. A thrown error skips this line and leaves the stored text.
    JsonExtensions::RemovePlayerPrefs(_key, true);
  } catch (...) {
    state_ = EState::None;
    if (_logger) _logger->Exception(std::current_exception(), "");
  }
  return false;
}

void PlayerPrefsSlot::Write(engine::Place record, bool savePlayerPrefs) {
  if (!record) {
    JsonExtensions::RemovePlayerPrefs(_key, savePlayerPrefs);
    state_ = EState::Null;
    return;
  }
  try {
    auto text = JsonExtensions::SerializeToJson(record, false, _serializerSettings, _jsonType, true);
    JsonExtensions::SetPlayerPrefs(_key, *text, savePlayerPrefs);
    state_ = EState::Exists;
  } catch (...) {
    state_ = EState::None;
    if (_logger) _logger->Exception(std::current_exception(), "");
  }
}

}  // namespace RiruzuraVozav::Base
