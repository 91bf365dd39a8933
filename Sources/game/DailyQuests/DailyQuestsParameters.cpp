/*
 * Holds the tunable data of daily quests and moves it to and from JSON. Export copies the settings
 * and the quest configs into one wrapper record; import reads that same record, checks it, and
 * only then replaces both members together. The two configs for how rewards look belong to the
 * asset but stay out of the record.
 */
#include "Sources/game/DailyQuests/DailyQuestsParameters.h"

#include <algorithm>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "engine/core/Format.h"
#include "engine/core/Strings.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(DailyQuestRewardList) {
  FIELD(rarity);
  FIELD(RewardList);
}
REFLECT(DailyQuestsDeckRewardList) { FIELD(RewardList); }
REFLECT(DailyQuestsParameters::Data) {
  FIELD(isDailyQuestsEnabled);
  FIELD(numberOfCompletedLevelsRequiredToUnlockDailyQuests);
  FIELD(timeBeforeCurrentQuestsWillBeReset);
  FIELD(minTimeBetweenQuestsListResets);
  FIELD(useDeckInsteadOfChestAsMainPrize);
  FIELD(rareQuestProbability);
  FIELD(epicQuestProbability);
  FIELD(questPointsToGetMainPrize);
  FIELD(mainPrizeDecks);
  FIELD(dailyQuestRewards);
  FIELD(dailyQuestChests);
}
REFLECT(DailyQuestsParameters) {
  BASE(Asset);
  FIELD(data);
  FIELD(questRewardItemsUIContentConfig);
  FIELD(chestRewardItemsUIContentConfig);
  FIELD(dailyQuestConfigs);
}

namespace {
// The settings are optional here so that import can tell a text that lacks them from one that
// holds default values.
struct DailyQuestConfigsDataJsonWrapper {
  std::optional<DailyQuestsParameters::Data> dailyQuestsParametersData;
  std::vector<Ref<DailyQuestConfig>> dailyQuestConfigs;
};
}  // namespace
REFLECT_PUBLIC(DailyQuestConfigsDataJsonWrapper) {
  FIELD(dailyQuestsParametersData);
  FIELD(dailyQuestConfigs);
}

Ref<DailyQuestsParameters> The::DailyQuestsParameters() {
  return ParametersOf<Velodash::DailyQuestsParameters>();
}

// A linear search, so the first of two quests with the same ID wins. Callers must check for null,
// as an ID kept in the profile may no longer be among the configs.
Ref<DailyQuestConfig> DailyQuestsParameters::GetQuestByID(int id) const {
  auto found = std::ranges::find(dailyQuestConfigs, id, [](const auto& quest) { return quest->ID(); });
  if (found != dailyQuestConfigs.end()) return *found;
  engine::LogError(engine::Format("Can't find DailyQuestConfig with ID: {0}", id));
  return nullptr;
}

const engine::TypeInfo& DailyQuestsParameters::SerializedType() const {
  return engine::TypeOf<DailyQuestConfigsDataJsonWrapper>();
}

std::string DailyQuestsParameters::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                EJsonType jsonType) const {
  engine::json::Settings withTypeNames = settings;
  // Set on a copy, so the caller's settings stay as they were.
  withTypeNames.typeNames = true;  // of the quests' parameters
  return *JsonExtensions::SerializeToJson(DailyQuestConfigsDataJsonWrapper{data, dailyQuestConfigs},
                                          prettyPrint, withTypeNames, jsonType, true);
}

void DailyQuestsParameters::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                           EJsonType jsonType) {
  if (engine::IsBlank(json)) return engine::LogError("Json is empty!");
  auto wrapper = ImportedRecord<DailyQuestConfigsDataJsonWrapper>(json, settings, jsonType);
  // Dropped before the check below, so a text whose quests all lack parameters is refused like an
  // empty one. Of three quests with one lacking them, two remain.
  std::erase_if(wrapper.dailyQuestConfigs,
                [](const auto& quest) { return !quest || !quest->questParameters; });
  if (!wrapper.dailyQuestsParametersData || wrapper.dailyQuestConfigs.empty())
    throw engine::json::Error("quests without their settings or without any quest");
  // Nothing is assigned until the checks have passed, so a refused text leaves the old settings
  // and quests in place.
  data = *std::move(wrapper.dailyQuestsParametersData);
  dailyQuestConfigs = std::move(wrapper.dailyQuestConfigs);
}

}  // namespace Ortavia::Velodash
