/*
 * Finds offers by ID, type or reward, and carries the offers and their start orders to JSON and
 * back. Export copies the data into a SerializableData record in list order. Import matches
 * entries to the existing ones by their place and not by ID, so both lists must keep the same
 * order between the two.
 */
#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"

#include "Sources/game/Data/ItemBank.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(SpecialOffersStartOrderDefinition) {
  FIELD(startOrderType);
  FIELD(clampedConsequentOffersNumber);
  FIELD(specialOfferIds).With(JsonListConverter());
}
// The form used for JSON. It leaves out rewardItemsUIContentConfig, which therefore is neither
// exported nor changed by an import.
REFLECT(SpecialOffersConfig::SerializableData) {
  FIELD(specialOfferConfigs).With(JsonListConverter());
  FIELD(specialOffersStartOrders).With(JsonListConverter());
}
REFLECT(SpecialOffersConfig) {
  BASE(Asset);
  FIELD(rewardItemsUIContentConfig);
  FIELD(specialOfferConfigs);
  FIELD(specialOffersStartOrders);
}

// Searches from the front and returns the first fit. Without one it logs the message, with the
// wanted value in place of {0}, and returns null, so callers have to check.
static Ref<SpecialOfferConfig> FirstOf(const std::vector<Ref<SpecialOfferConfig>>& offers, auto fits,
                                       std::string_view missing, const engine::FormatValue& wanted) {
  auto found = std::ranges::find_if(offers, fits);
  if (found != offers.end()) return *found;
  engine::LogError(engine::Format(missing, wanted));
  return nullptr;
}
Ref<SpecialOfferConfig> SpecialOffersConfig::GetOfferConfig(int offerId) const {
  return FirstOf(
      specialOfferConfigs, [&](const Ref<SpecialOfferConfig>& offer) { return offer->ID() == offerId; },
      "Can't find special offer config with ID: {0}", offerId);
}
// Where several offers share the type, the earliest in the list is returned.
Ref<SpecialOfferConfig> SpecialOffersConfig::GetOfferConfig(ESpecialOfferType type) const {
  return FirstOf(
      specialOfferConfigs, [&](const Ref<SpecialOfferConfig>& offer) { return offer->data.type == type; },
      "Can't find special offer config with type: {0}", engine::NameOf(type));
}

// Looks through all configured offers, running or not. Type and ID must match in the same reward;
// a match of each in two different rewards doesn't count.
bool SpecialOffersConfig::ContainsItemInRewards(int itemID, EUnlockableItemType itemType) const {
  return std::ranges::any_of(specialOfferConfigs, [&](const Ref<SpecialOfferConfig>& offer) {
    return std::ranges::any_of(offer->data.rewards, [&](const SpecialOfferRewardItem& reward) {
      return reward.ItemType == itemType && reward.ItemID == itemID;
    });
  });
}

std::string SpecialOffersConfig::ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                                              EJsonType jsonType) const {
  SerializableData record;
  for (const Ref<SpecialOfferConfig>& offer : specialOfferConfigs)
    record.specialOfferConfigs.data.emplace_back(offer->data);
  for (const SpecialOffersStartOrderDefinition& order : specialOffersStartOrders)
    record.specialOffersStartOrders.data.emplace_back(order);
  return *JsonExtensions::SerializeToJson(record, prettyPrint, settings, jsonType, true);
}

void SpecialOffersConfig::ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                                         EJsonType jsonType) {
  const auto record = ImportedRecord<SerializableData>(json, settings, jsonType);
  // The offers are patched in place, so whoever holds a Ref to one, as
  // SpecialOfferImplementationBase does, sees the new data.
  PatchByPlace(specialOfferConfigs, record.specialOfferConfigs, "SpecialOffersConfig",
               [](SpecialOfferConfig& offer, const auto& data) { offer.Patch(data); });
  const auto& orders = record.specialOffersStartOrders;
  CheckCount(orders.size(), specialOffersStartOrders.size(), "SpecialOffersConfig, start orders");
  // Import neither adds nor removes orders: with 3 in the JSON and 2 here, the third is ignored.
  // An empty entry leaves its place as it was, and any other replaces the whole definition.
  for (size_t i = 0; i < std::min(orders.size(), specialOffersStartOrders.size()); ++i) {
    if (orders[i]) specialOffersStartOrders[i] = *orders[i];
  }
}

// Within The, the bare name would mean this function, so the class is named with its namespace.
Ref<SpecialOffersConfig> The::SpecialOffersConfig() { return ParametersOf<Velodash::SpecialOffersConfig>(); }

}  // namespace Ortavia::Velodash
