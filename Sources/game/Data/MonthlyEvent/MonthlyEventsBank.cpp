/*
 * Describes the bank of the seasons and moves it to and from JSON. The text carries the common
 * data and the list of configs, while the button reference belongs to the asset alone. An import
 * replaces the data and the whole list, rather than patching entries by place.
 */
#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"

#include "Sources/game/RewardItems/ConfigFaults.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventsBank::Data) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(contentGenericLabel);
  FIELD(isLootboxEnabled);
  FIELD(coinsLootbox);
}
// An empty chest is a fault only while lootboxes are enabled. An unset chest passes, and it is
// tested before its rewards are looked at.
void MonthlyEventsBank::Data::RefuseFaults() const {
  Refuse(isLootboxEnabled && coinsLootbox && coinsLootbox->rewardChancePairs.empty(),
         "a lootbox without rewards");
}
REFLECT(MonthlyEventsBank) {
  BASE(Asset);
  FIELD(data);
  FIELD(configs);
  FIELD(x2OfferButtonReference);
}

namespace {
struct MonthlyEventsBankJson {
  std::optional<MonthlyEventsBank::Data> data;
  JsonList<engine::Ref<MonthlyEventConfigData>> configs;
  // Without data, or with the seasons disabled, no field counts as used.
  bool Uses(std::string_view) const { return data && data->enabled; }
};
}  // namespace
REFLECT_PUBLIC(MonthlyEventsBankJson) {
  FIELD(data);
  FIELD(configs).With(RiruzuraVozav::Base::JsonListOrNullConverter());
}

const engine::TypeInfo& MonthlyEventsBank::SerializedType() const {
  return engine::TypeOf<MonthlyEventsBankJson>();
}
std::string MonthlyEventsBank::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                            EJsonType jsonType) const {
  return *JsonExtensions::SerializeToJson(MonthlyEventsBankJson{data, JsonList(configs)}, prettyPrint,
                                          settings, jsonType, true);
}
void MonthlyEventsBank::ImportFromJson(const std::string& text, const engine::json::Settings& settings,
                                       EJsonType jsonType) {
  auto json = ImportedRecord<MonthlyEventsBankJson>(text, settings, jsonType);
  // Checked before the first assignment, so a text without data leaves the bank as it was.
  if (!json.data) throw engine::json::Error("the months have no data");
  data = *std::move(json.data);
  configs = std::move(json.configs.data);
  // The order of the rest is kept: A, a gap and B become A and B. That matters because the first
  // of two seasons whose time has come is the one that runs.
  std::erase(configs, nullptr);  // gaps in the list
}

}  // namespace Ortavia::Velodash::MonthlyEvent
