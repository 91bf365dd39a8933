// Which quests a day may have, and what they give.
#pragma once

#include "Sources/game/DailyQuests/DailyQuestConfig.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;

/// Of one rarity.
struct DailyQuestRewardList {
  EDailyQuestRarity rarity{};
  std::vector<RewardItem> RewardList;
  REFLECTED(DailyQuestRewardList);
};
/// At least nine, beside items that the player may have.
struct DailyQuestsDeckRewardList {
  std::vector<RewardItemWithProbability> RewardList;
  REFLECTED(DailyQuestsDeckRewardList);
};

/// A JSON text replaces all but what rewards look like.
class DailyQuestsParameters final : public engine::Asset, public IJsonExportable {
 public:
  struct Data {
    bool isDailyQuestsEnabled = true;
    int numberOfCompletedLevelsRequiredToUnlockDailyQuests = 0;  // regular levels and those of bosses
    int timeBeforeCurrentQuestsWillBeReset = 0;                  // seconds
    int minTimeBetweenQuestsListResets = 0;  // seconds between two lists that the player pays for
    bool useDeckInsteadOfChestAsMainPrize = false;
    float rareQuestProbability = 0;
    float epicQuestProbability = 0;  // of those that didn't become rare
    int questPointsToGetMainPrize = 0;
    std::vector<DailyQuestsDeckRewardList> mainPrizeDecks;
    std::vector<DailyQuestRewardList> dailyQuestRewards;
    std::vector<RewardItem> dailyQuestChests;
    REFLECTED(Data);
  };
  Data data;
  engine::Ref<RewardItemsUIContentConfig> questRewardItemsUIContentConfig;  // in the list
  engine::Ref<RewardItemsUIContentConfig> chestRewardItemsUIContentConfig;  // of the chest and on cards
  std::vector<engine::Ref<DailyQuestConfig>> dailyQuestConfigs;

  /// Unset when there is none, which is logged.
  engine::Ref<DailyQuestConfig> GetQuestByID(int id) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(DailyQuestsParameters);
};

namespace The {
engine::Ref<class DailyQuestsParameters> DailyQuestsParameters();
}

}  // namespace Ortavia::Velodash
