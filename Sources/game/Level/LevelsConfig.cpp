/*
 * Keeps the ordered list of levels as a reflected asset and finds levels by index or by kind.
 * ExportToJson writes the order as a list of prefab addresses, and ImportFromJson arranges the
 * levels already in the list by such a text, then raises DataChanged. An import can reorder,
 * repeat or drop levels, but it can't bring in new ones.
 */
#include "Sources/game/Level/LevelsConfig.h"

#include "Sources/game/Level/LevelConfig.h"
#include "engine/assets/Assets.h"
#include "engine/core/Strings.h"
#include "engine/json/General.h"
#include "engine/render/Material.h"

namespace Ortavia::Velodash {

REFLECT(LevelsConfig) {
  BASE(Asset);
  FIELD(m_LevelConfigs);
}

namespace {
struct LevelData {
  std::string LevelPrefabAddress;
};
struct LevelsDataAll {
  std::vector<LevelData> LevelDatas;
};
}  // namespace
REFLECT_PUBLIC(LevelData) { FIELD(LevelPrefabAddress); }
REFLECT_PUBLIC(LevelsDataAll) { FIELD(LevelDatas); }

engine::Ref<LevelsConfig> LevelsConfig::Instance() {
  return engine::Assets::Get<LevelsConfig>("LevelConfigs/RELEASE_LevelsConfig");
}
// With 3 levels, 0 to 2 are valid and 3 throws. The reference points into m_LevelConfigs and ends
// with the next import, so copy the Ref to keep a level longer.
const engine::Ref<LevelConfig>& LevelsConfig::GetLevelConfigByIndex(int levelIndex) const {
  if (levelIndex < 0 || levelIndex >= LevelsCount()) {
    throw engine::RangeError("no level with index " + std::to_string(levelIndex));
  }
  return m_LevelConfigs[size_t(levelIndex)];
}

std::vector<int> LevelsConfig::GetLevelIndices(bool boss) const {
  std::vector<int> indices;
  for (int i = 0; i < LevelsCount(); ++i) {
    const engine::Ref<LevelConfig>& level = m_LevelConfigs[size_t(i)];
    // Unset entries are skipped but still count as places: regular, unset, boss gives 2 for the
    // bosses and 0 for the others.
    if (level && level->bossLevel == boss) indices.push_back(i);
  }
  return indices;
}

std::string LevelsConfig::ExportToJson() const {
  LevelsDataAll all;
  for (const engine::Ref<LevelConfig>& level : m_LevelConfigs)
    all.LevelDatas.push_back({level->LevelPrefabAddress()});
  return engine::json::Write(all);
}
void LevelsConfig::ImportFromJson(const std::string& json) {
  if (engine::IsBlank(json)) {
    engine::LogWarning("Json is empty!");
    return;
  }
  auto all = engine::json::Read<LevelsDataAll>(json);
  // Like a blank text, one without levels changes nothing and raises no event.
  if (all.LevelDatas.empty()) return;
  std::vector<engine::Ref<LevelConfig>> levels;
  for (const LevelData& data : all.LevelDatas) {
    // Searches the old list, which stays whole until the loop is over. With A, B, C in it, the
    // text C, A, X leaves C, A and an error for X.
    auto found =
        std::ranges::find(m_LevelConfigs, data.LevelPrefabAddress,
                          [](const engine::Ref<LevelConfig>& level) { return level->LevelPrefabAddress(); });
    if (found != m_LevelConfigs.end()) {
      levels.push_back(*found);
    } else {
      engine::LogError("Can't find level with prefab name <b>" + data.LevelPrefabAddress +
                       "</b> in levels config");
    }
  }
  m_LevelConfigs = std::move(levels);
  engine::LogError("LEVELCONFIG Changed. Length: " + std::to_string(LevelsCount()));
  DataChanged();
}

engine::Ref<LevelsConfig> The::LevelsConfig() { return Velodash::LevelsConfig::Instance(); }

}  // namespace Ortavia::Velodash
