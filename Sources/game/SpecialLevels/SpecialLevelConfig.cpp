/*
 * Registers a special level's config for reflection and turns its adjustable part into text and
 * back: the mode's parameters, the unlock condition, the speed limit and the reward info. The
 * first two are written by their own classes and travel as JSON strings inside the outer JSON.
 * Reading has two stages, so that a text that fails to parse, inside or outside, leaves the whole
 * config as it was.
 */
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"

#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelUnlockConditions.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelRewardInfo) {
  FIELD(NeedRewardedToDropMainPrize);
  FIELD(NeedRewardedToDropCustomization);
  FIELD(SpecialLevelRewardToDisplayStartScreen);
}
REFLECT(SpecialLevelConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(isEnabled);
  FIELD(isBoostersAvailable);
  FIELD(levelConfig);
  FIELD(unlockCondition);
  FIELD(gameMode);
  FIELD(gameModeParameters);
  FIELD(carIDForSpecialMode);
  FIELD(carMaxSpeedOverride);
  FIELD(specialLevelRewardInfo);
  FIELD(specialLevelUIItemPrefabAssetReference);
}

namespace {
struct SpecialLevelConfigDataJsonWrapper {
  std::string gameModeParametersJsonData, unlockConditionJsonData;  // empty for a level without one
  float carMaxSpeedOverride = 0;
  SpecialLevelRewardInfo specialLevelRewardInfo;
};
}  // namespace
REFLECT_PUBLIC(SpecialLevelConfigDataJsonWrapper) {
  FIELD(gameModeParametersJsonData);
  FIELD(unlockConditionJsonData);
  FIELD(carMaxSpeedOverride);
  FIELD(specialLevelRewardInfo);
}

bool SpecialLevelConfig::IsUnlocked() const { return !unlockCondition || unlockCondition->IsCompleted(); }

std::string SpecialLevelConfig::LevelPrefabAddress() const {
  return levelConfig ? levelConfig->LevelPrefabAddress() : "";
}

std::string SpecialLevelConfig::ExportToJson() const {
  // The values are matched to the wrapper's fields by position, so their order here must follow
  // the struct.
  return engine::json::Write(SpecialLevelConfigDataJsonWrapper{
      gameModeParameters ? gameModeParameters->ExportToJson() : "",
      unlockCondition ? unlockCondition->ExportToJson() : "", carMaxSpeedOverride, specialLevelRewardInfo});
}

std::function<void()> SpecialLevelConfig::ReadJson(const std::string& json) {
  auto read = ImportedRecord<SpecialLevelConfigDataJsonWrapper>(json, {}, EJsonType::General);
  std::function<void()> setParameters, setCondition;
  // The text can't create parameters or say which mode they are of; it only fills those that the
  // config already has. An empty text leaves them unchanged.
  if (gameModeParameters && !read.gameModeParametersJsonData.empty())
    setParameters = gameModeParameters->ReadJson(read.gameModeParametersJsonData);
  if (unlockCondition && !read.unlockConditionJsonData.empty())
    setCondition = unlockCondition->ReadJson(read.unlockConditionJsonData);
  // By now all the texts are parsed. Only this function changes the config, which must still exist
  // when it is called.
  return [this, read, setParameters, setCondition] {
    if (setParameters) setParameters();
    if (setCondition) setCondition();
    carMaxSpeedOverride = read.carMaxSpeedOverride;
    specialLevelRewardInfo = read.specialLevelRewardInfo;
  };
}

}  // namespace Ortavia::Velodash
