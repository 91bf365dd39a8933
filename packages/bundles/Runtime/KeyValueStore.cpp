/*
 * Maps the string store straight onto the engine's preferences; a read passes on the caller's
 * default, and each write or deletion ends with its own Save(), so many changes in a row cost as
 * many saves.
 */
#include "packages/bundles/Runtime/KeyValueStore.h"

#include "engine/storage/Preferences.h"

using engine::Preferences;

namespace RiruzuraVozav::Bundles {

std::string PlayerPrefsKeyValueStore::GetString(const std::string& key,
                                                const std::string& defaultValue) const {
  return Preferences::Text(key, defaultValue);
}
void PlayerPrefsKeyValueStore::SetString(const std::string& key, const std::string& value) {
  Preferences::SetText(key, value);
  Preferences::Save();
}
void PlayerPrefsKeyValueStore::DeleteKey(const std::string& key) {
  Preferences::Delete(key);
  Preferences::Save();
}

}  // namespace RiruzuraVozav::Bundles
