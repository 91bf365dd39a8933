// What a day's stars and coins are worth.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventConfig.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash::LiveOpsEvents {

enum class ERecordOfTheDayRewardItemType : int { Currency = 0, Booster = 1 };

struct RecordOfTheDayReward {
  ERecordOfTheDayRewardItemType RewardItemType{};  // which of these it is
  engine::Ref<CurrencyRewardData> Currency;
  engine::Ref<BoosterRewardData> Booster;
  REFLECTED(RecordOfTheDayReward);
};

struct RecordOfTheDayChest {
  int CheckAmount = 0;  // from which it is the player's
  JsonList<RecordOfTheDayReward> Rewards;

  /// Without those that can't be given.
  std::vector<RewardItem> RewardItems() const;
  void RefuseFaults() const;
  REFLECTED(RecordOfTheDayChest);
};

struct RecordOfTheDayData {
  bool enabled = true;
  int requiredLevel = 2;  // of the player
  int startHours = 0, startMinutes = 0, endHours = 0, endMinutes = 0;
  JsonList<int> raceScoreByPlace;                     // in stars; [0]: the winner's
  JsonList<RecordOfTheDayChest> steps, chestRewards;  // for stars and for coins, ascending
  bool Uses(std::string_view) const { return enabled; }
  REFLECTED(RecordOfTheDayData);
};

class LiveOpsEventConfigRecordOfTheDay final : public LiveOpsEventConfigWithData<RecordOfTheDayData> {
 public:
  static constexpr std::string_view ID = "record_of_the_day";

  std::string_view Name() const override { return "Record Of The Day"; }
  std::string_view Id() const override { return ID; }
  engine::Ref<LiveOpsEvent> CreateEvent() const override;
  void SetEnabled(bool enabled) override { ForceEnabled(enabled); }

  // Its JSON text has the values within a member "data".
  const engine::TypeInfo& SerializedType() const override;
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 protected:
  engine::Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override;
  REFLECTED(LiveOpsEventConfigRecordOfTheDay);
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
