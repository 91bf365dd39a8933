/*
 * Loads the asset that lists the special levels, finds levels in it and exchanges it with JSON.
 * Export puts the common data and, for each level, its id with its own JSON as a string into one
 * wrapper. Import goes the other way: it matches entries to loaded levels by id, gathers their
 * changes and applies them at the end. It changes levels in place, so the list keeps its length
 * and order whatever the text holds.
 */
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsData) {
  FIELD(needCompletedLevelsCountToUnlockSpecialLevels);
  FIELD(timeBeforeAvailableLevelsWillBeReset);
}
REFLECT(SpecialLevelsConfig) {
  BASE(Asset);
  FIELD(specialLevelConfigs);
  FIELD(data);
}

namespace {
struct SpecialLevelEntryJson {
  int specialLevelID = 0;
  std::string specialLevelDataJson;
};
struct SpecialLevelConfigsDataJsonWrapper {
  // Optional, so that import can tell a text without this record from one that holds default
  // values.
  std::optional<SpecialLevelsData> specialLevelsConfigData;
  std::vector<SpecialLevelEntryJson> specialLevelConfigDataJsonWrappers;
};
}  // namespace
REFLECT_PUBLIC(SpecialLevelEntryJson) {
  FIELD(specialLevelID);
  FIELD(specialLevelDataJson);
}
REFLECT_PUBLIC(SpecialLevelConfigsDataJsonWrapper) {
  FIELD(specialLevelsConfigData);
  FIELD(specialLevelConfigDataJsonWrappers);
}

Ref<SpecialLevelsConfig> SpecialLevelsConfig::Instance() {
  return engine::Assets::Get<SpecialLevelsConfig>("LevelConfigs/" + std::string(DefaultLevesConfigFileName));
}
// The class is named with its namespace, because inside The the plain name finds this function.
Ref<SpecialLevelsConfig> The::SpecialLevelsConfig() { return Velodash::SpecialLevelsConfig::Instance(); }

// Empty entries go at loading, since the lookups and the export dereference every entry without a
// check.
void SpecialLevelsConfig::OnLoaded() { std::erase(specialLevelConfigs, nullptr); }

Ref<SpecialLevelConfig> SpecialLevelsConfig::GetByID(int id) const {
  auto found = std::ranges::find(specialLevelConfigs, id, [](const auto& level) { return level->ID(); });
  if (found != specialLevelConfigs.end()) return *found;
  engine::LogError(engine::Format("Can't find SpecialLevelConfig with ID: {0}", id));
  return nullptr;
}

Ref<SpecialLevelConfig> SpecialLevelsConfig::GetByLevelPrefabAddress(const std::string& address) const {
  auto found = std::ranges::find(specialLevelConfigs, address,
                                 [](const auto& level) { return level->LevelPrefabAddress(); });
  // Unlike in GetByID, a miss is not logged here.
  return found == specialLevelConfigs.end() ? nullptr : *found;
}

const engine::TypeInfo& SpecialLevelsConfig::SerializedType() const {
  return engine::TypeOf<SpecialLevelConfigsDataJsonWrapper>();
}

std::string SpecialLevelsConfig::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                              EJsonType jsonType) const {
  SpecialLevelConfigsDataJsonWrapper wrapper{data, {}};
  for (const Ref<SpecialLevelConfig>& level : specialLevelConfigs)
    wrapper.specialLevelConfigDataJsonWrappers.push_back({level->ID(), level->ExportToJson()});
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, settings, jsonType, true);
}

void SpecialLevelsConfig::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                         EJsonType jsonType) {
  auto wrapper = ImportedRecord<SpecialLevelConfigsDataJsonWrapper>(json, settings, jsonType);
  if (!wrapper.specialLevelsConfigData) throw engine::json::Error("special levels without their main record");
  // Changes are collected first and run last: if reading an entry throws, data is untouched and no
  // change has been run.
  std::vector<std::function<void()>> changes;
  for (const SpecialLevelEntryJson& entry : wrapper.specialLevelConfigDataJsonWrappers) {
    // An entry with an unknown id is logged by GetByID and skipped, while the others still apply.
    // With levels 1 and 2 loaded, entries 1, 2 and 7 give two changes.
    if (Ref<SpecialLevelConfig> level = GetByID(entry.specialLevelID))
      changes.push_back(level->ReadJson(entry.specialLevelDataJson));
  }
  data = *wrapper.specialLevelsConfigData;
  for (const std::function<void()>& change : changes) change();
}

}  // namespace Ortavia::Velodash
