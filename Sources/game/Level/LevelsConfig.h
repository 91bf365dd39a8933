// The regular levels, in the order in which they are played.
#pragma once

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Level/LevelConfig.h"
#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/render/Environment.h"

namespace Ortavia::Velodash {

class LevelsConfig : public engine::Asset {
 public:
  std::vector<engine::Ref<LevelConfig>> m_LevelConfigs;

  engine::Event<> DataChanged;  // another order

  static engine::Ref<LevelsConfig> Instance();
  int LevelsCount() const { return int(m_LevelConfigs.size()); }
  const engine::Ref<LevelConfig>& GetLevelConfigByIndex(int levelIndex) const;
  /// Of those against a boss, or of the others; in their order.
  std::vector<int> GetLevelIndices(bool boss) const;
  bool IsTutorialLevel(int levelIndex) const { return GetLevelConfigByIndex(levelIndex)->isTutorialLevel; }

  std::string ExportToJson() const;
  /// The levels that the text names, in its order.
  void ImportFromJson(const std::string& json);

  REFLECTED(LevelsConfig);
};

namespace The {
engine::Ref<class LevelsConfig> LevelsConfig();
}

}  // namespace Ortavia::Velodash
