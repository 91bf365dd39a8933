// All special levels.
#pragma once

#include <algorithm>

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"

namespace Ortavia::Velodash {

struct SpecialLevelsData {
  int needCompletedLevelsCountToUnlockSpecialLevels = 1;  // regular levels and those of bosses
  int timeBeforeAvailableLevelsWillBeReset = 15;          // seconds that an offer lasts

  REFLECTED(SpecialLevelsData);
};

/// A JSON text changes the levels by their ids.
class SpecialLevelsConfig final : public engine::Asset, public IJsonExportable {
 public:
  static constexpr std::string_view DefaultLevesConfigFileName = "SPECIAL_LevelsConfig";
  std::vector<engine::Ref<SpecialLevelConfig>> specialLevelConfigs;  // the first three are offered
  SpecialLevelsData data;

  static engine::Ref<SpecialLevelsConfig> Instance();
  const std::vector<engine::Ref<SpecialLevelConfig>>& LevelConfigs() const { return specialLevelConfigs; }
  int NeedCompletedLevelsCountToUnlockSpecialLevels() const {
    return data.needCompletedLevelsCountToUnlockSpecialLevels;
  }
  int TimeBeforeAvailableLevelsWillBeReset() const {
    return std::max(data.timeBeforeAvailableLevelsWillBeReset, 1);  // or one offer would chase the other
  }
  /// Unset for an unknown one, which is logged.
  engine::Ref<SpecialLevelConfig> GetByID(int id) const;
  /// Unset for the track of another level.
  engine::Ref<SpecialLevelConfig> GetByLevelPrefabAddress(const std::string& levelPrefabAddress) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 protected:
  void OnLoaded() override;

  REFLECTED(SpecialLevelsConfig);
};

namespace The {
engine::Ref<class SpecialLevelsConfig> SpecialLevelsConfig();
}

}  // namespace Ortavia::Velodash
