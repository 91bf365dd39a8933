/*
 * Turns the event's config into a daily window, its chests into rewards, and its values to and
 * from JSON. An import replaces `data` and drops the window, so that the next question builds one
 * from the new values.
 */
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"

#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventRecordOfTheDay.h"
#include "Sources/game/RewardItems/ConfigFaults.h"

using engine::TimeSpan;

namespace Ortavia::Velodash::LiveOpsEvents {

// The wrapper around the values in JSON. The optional tells a text without "data" from one whose
// values are all defaults.
struct RecordOfTheDayJson {
  std::optional<RecordOfTheDayData> data;
  REFLECTED(RecordOfTheDayJson);
};

REFLECT(RecordOfTheDayReward) {
  FIELD(RewardItemType);
  FIELD(Currency);
  FIELD(Booster);
}
REFLECT(RecordOfTheDayChest) {
  FIELD(CheckAmount);
  FIELD(Rewards).With(JsonListConverter());
}
REFLECT(RecordOfTheDayData) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(startHours);
  FIELD(startMinutes);
  FIELD(endHours);
  FIELD(endMinutes);
  FIELD(raceScoreByPlace).With(JsonListConverter());
  FIELD(steps).With(JsonListConverter());
  FIELD(chestRewards).With(JsonListConverter());
}
REFLECT(RecordOfTheDayJson) { FIELD(data); }
REFLECT(LiveOpsEventConfigRecordOfTheDay) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

std::vector<RewardItem> RecordOfTheDayChest::RewardItems() const {
  std::vector<RewardItem> items;
  for (const RecordOfTheDayReward& reward : Rewards) {
    const bool isBooster = reward.RewardItemType == ERecordOfTheDayRewardItemType::Booster;
    if (!isBooster && reward.Currency) items.push_back(reward.Currency->ToRewardItem());
    // Only the reference that RewardItemType names counts: a Booster entry that also has a
    // Currency yields just the booster, and one without its Booster yields nothing.
    if (!isBooster || !reward.Booster) continue;
    const EBoosterType type = reward.Booster->boosterType;
    // Other booster types are left out without a word.
    if (type == EBoosterType::Shield || type == EBoosterType::Nitro)
      items.push_back(reward.Booster->ToRewardItem());
  }
  return items;
}

// Looks only at what RewardItems lets through, so an entry dropped there isn't refused.
void RecordOfTheDayChest::RefuseFaults() const { std::ranges::for_each(RewardItems(), RefuseFaulty); }

using Config = LiveOpsEventConfigRecordOfTheDay;

engine::Ref<LiveOpsEvent> Config::CreateEvent() const { return engine::New<LiveOpsEventRecordOfTheDay>(); }

engine::Ref<ILiveOpsEventsLenghtProvider> Config::CreateStateProvider() const {
  using Provider = DailyWindowActivationStateProvider;
  // No day is set, so the window's default applies. The hours go in even when all are 0, unlike in
  // Lucky Lap.
  return engine::New<Provider>(_playerProfile,
                               Provider::Window{.enabled = data.enabled,
                                                .requiredLevel = data.requiredLevel,
                                                .start = TimeSpan(data.startHours, data.startMinutes, 0),
                                                .end = TimeSpan(data.endHours, data.endMinutes, 0)});
}

// Must name the type that export and import use.
const engine::TypeInfo& Config::SerializedType() const { return engine::TypeOf<RecordOfTheDayJson>(); }

std::string Config::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                 EJsonType jsonType) const {
  return *JsonExtensions::SerializeToJson(RecordOfTheDayJson{data}, prettyPrint, settings, jsonType, true);
}

void Config::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                            EJsonType jsonType) {
  // Read into a local first: a text that fails to parse throws while `data` is still the old one.
  auto imported = ImportedRecord<RecordOfTheDayJson>(json, settings, jsonType);
  if (!imported.data) throw engine::json::Error("a config without data");
  data = *std::move(imported.data);
  // The base's import isn't called, so the window has to be renewed here.
  RenewStateProvider();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
