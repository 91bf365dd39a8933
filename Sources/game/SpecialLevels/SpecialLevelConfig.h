// A special level: a track, the car that drives there, what is to do, and what it gives.
#pragma once

#include "Sources/game/PlayerProfile/Records/SpecialLevelsPlayerData.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/assets/Asset.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash {

class GameModeParametersBase;
class LevelConfig;
class SpecialLevelUnlockConditionBase;

struct SpecialLevelRewardInfo {
  int NeedRewardedToDropMainPrize = 0;      // ads, until a chest holds the prize below
  int NeedRewardedToDropCustomization = 0;  // the same for those that follow it
  RewardItemWithProbability SpecialLevelRewardToDisplayStartScreen;

  REFLECTED(SpecialLevelRewardInfo);
};

class SpecialLevelConfig final : public engine::Asset {
 public:
  int m_ID = 0;
  bool isEnabled = true;
  bool isBoostersAvailable = false;
  engine::Ref<Velodash::LevelConfig> levelConfig;
  engine::Ref<SpecialLevelUnlockConditionBase> unlockCondition;  // may be unset
  EGameModeType gameMode{};
  engine::Ref<GameModeParametersBase> gameModeParameters;
  int carIDForSpecialMode = 0;    // whatever the player has selected
  float carMaxSpeedOverride = 0;  // km/h; 0: the car's own
  SpecialLevelRewardInfo specialLevelRewardInfo;
  engine::AssetRef<engine::SceneObject> specialLevelUIItemPrefabAssetReference;  // in the list of levels

  int ID() const { return m_ID; }
  bool IsUnlocked() const;
  /// Empty without a level.
  std::string LevelPrefabAddress() const;
  /// The parameters, when they are of this mode; unset otherwise.
  template <class T>
  engine::Ref<T> ModeParameters() const {
    return engine::As<T>(gameModeParameters);
  }

  std::string ExportToJson() const;
  void ImportFromJson(const std::string& json) { ReadJson(json)(); }
  /// Throws, or gives what puts the text's values in place.
  std::function<void()> ReadJson(const std::string& json);

  REFLECTED(SpecialLevelConfig);
};

}  // namespace Ortavia::Velodash
