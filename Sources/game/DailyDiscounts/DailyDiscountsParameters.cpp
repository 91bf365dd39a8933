/*
 * Turns the daily discounts' settings and offers into JSON and back. The outer text holds the main
 * record and a list of entries, each with an offer's id and that offer's own JSON as a string.
 * Import first reads everything and collects the changes as functions, then runs them, so a text
 * that fails to parse leaves the assets as they were.
 */
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"

#include <algorithm>

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "engine/core/Format.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(DailyDiscountOfferConfig) {
  BASE(Asset);
  FIELD(m_ID);
  FIELD(isEnabled);
  FIELD(isFree);
  FIELD(productName);
  FIELD(benefit);
  FIELD(rewards);
}
REFLECT(DailyDiscountsParameters::Data) {
  FIELD(isDailyDiscountsEnabled);
  FIELD(numberOfCompletedLevelsRequiredToUnlockDailyDiscounts);
  FIELD(offersRefreshInterval);
  FIELD(takeIntoAccountWatchingAdForDailyPurchaseReward);
  FIELD(dailyPurchaseRewards);
}
REFLECT(DailyDiscountsParameters) {
  BASE(Asset);
  FIELD(data);
  FIELD(dayRewardItemsUIContentConfig);
  FIELD(offerRewardItemsUIContentConfig);
  FIELD(cardRewardItemsUIContentConfig);
  FIELD(dailyDiscountOffers);
}

namespace {
// An offer as its JSON has it. The id is missing on purpose: it stands in the entry around it and
// can't be changed by an import.
struct DailyDiscountOfferConfigDataJsonWrapper {
  bool IsEnabled = true, IsFree = false;
  std::vector<RewardItem> Rewards;
  EProductName ProductName{};
  float Benefit = 0;
};
struct DailyDiscountOfferEntryJson {
  int dailyDiscountOfferID = 0;
  std::string dailyDiscountOfferDataJson;
};
struct DailyDiscountOfferConfigsDataJsonWrapper {
  // Optional, so that a text without this record can be told from one that holds default values.
  std::optional<DailyDiscountsParameters::Data> dailyDiscountsParametersData;
  std::vector<DailyDiscountOfferEntryJson> dailyDiscountOfferConfigDataJsonWrappers;
};
}  // namespace
REFLECT_PUBLIC(DailyDiscountOfferConfigDataJsonWrapper) {
  FIELD(IsEnabled);
  FIELD(IsFree);
  FIELD(Rewards);
  FIELD(ProductName);
  FIELD(Benefit);
}
REFLECT_PUBLIC(DailyDiscountOfferEntryJson) {
  FIELD(dailyDiscountOfferID);
  FIELD(dailyDiscountOfferDataJson);
}
REFLECT_PUBLIC(DailyDiscountOfferConfigsDataJsonWrapper) {
  FIELD(dailyDiscountsParametersData);
  FIELD(dailyDiscountOfferConfigDataJsonWrappers);
}

Ref<DailyDiscountsParameters> The::DailyDiscountsParameters() {
  return ParametersOf<Velodash::DailyDiscountsParameters>();
}

// ---- An offer ----

const engine::TypeInfo& DailyDiscountOfferConfig::SerializedType() const {
  return engine::TypeOf<DailyDiscountOfferConfigDataJsonWrapper>();
}
std::string DailyDiscountOfferConfig::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                   EJsonType jsonType) const {
  // Filled by position, in the order of the wrapper and not of the asset, where rewards come last.
  // Swapping the two bools in the wrapper would still compile and mix up their values.
  return *JsonExtensions::SerializeToJson(
      DailyDiscountOfferConfigDataJsonWrapper{isEnabled, isFree, rewards, productName, benefit}, prettyPrint,
      settings, jsonType, true);
}
std::function<void()> DailyDiscountOfferConfig::ReadJson(const std::string& json,
                                                         const engine::json::Settings& settings,
                                                         EJsonType jsonType) {
  // Parsing happens now, so errors are thrown before any field changes. The function returned
  // holds its own copy of the record but only a plain pointer to the offer, which must outlive it.
  const auto read = ImportedRecord<DailyDiscountOfferConfigDataJsonWrapper>(json, settings, jsonType);
  return [this, read] {
    isEnabled = read.IsEnabled;
    isFree = read.IsFree;
    rewards = read.Rewards;
    productName = read.ProductName;
    benefit = read.Benefit;
  };
}

// ---- All of them ----

Ref<DailyDiscountOfferConfig> DailyDiscountsParameters::GetDailyDiscountOfferConfigByID(int id) const {
  // Goes through the list in order, so the first offer wins if two share an id.
  auto found = std::ranges::find(dailyDiscountOffers, id, &DailyDiscountOfferConfig::ID);
  if (found != dailyDiscountOffers.end()) return *found;
  engine::LogError(engine::Format("Can't find DailyDiscountOfferConfig with ID: {0}", id));
  return nullptr;
}

const engine::TypeInfo& DailyDiscountsParameters::SerializedType() const {
  return engine::TypeOf<DailyDiscountOfferConfigsDataJsonWrapper>();
}

std::string DailyDiscountsParameters::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                                   EJsonType jsonType) const {
  DailyDiscountOfferConfigsDataJsonWrapper wrapper{data, {}};
  // The inner text is written without pretty printing whatever the caller asked for, since it ends
  // up as a string within the outer one.
  for (const Ref<DailyDiscountOfferConfig>& offer : dailyDiscountOffers)
    wrapper.dailyDiscountOfferConfigDataJsonWrappers.push_back(
        {offer->ID(), offer->ExportToJson(false, settings, jsonType)});
  return *JsonExtensions::SerializeToJson(wrapper, prettyPrint, settings, jsonType, true);
}

void DailyDiscountsParameters::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                              EJsonType jsonType) {
  auto wrapper = ImportedRecord<DailyDiscountOfferConfigsDataJsonWrapper>(json, settings, jsonType);
  // Checked before anything is touched; the dereference further down relies on it.
  if (!wrapper.dailyDiscountsParametersData) throw engine::json::Error("discounts without their main record");
  std::vector<std::function<void()>> changes;
  for (const DailyDiscountOfferEntryJson& entry : wrapper.dailyDiscountOfferConfigDataJsonWrappers) {
    // An unknown id is logged and passed over, and the other entries still count. Import adds and
    // removes no offers: those the text doesn't name keep their values. If an id comes twice, the
    // later entry wins, as the changes run in order.
    if (const auto offer = GetDailyDiscountOfferConfigByID(entry.dailyDiscountOfferID))
      changes.push_back(offer->ReadJson(entry.dailyDiscountOfferDataJson, settings, jsonType));
  }
  // Replaces the whole record, calendar included. It must stay below the loop, where ReadJson()
  // can still throw.
  data = *std::move(wrapper.dailyDiscountsParametersData);
  for (const std::function<void()>& change : changes) change();
}

}  // namespace Ortavia::Velodash
