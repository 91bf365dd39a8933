// Which special offers there are, and in which order they come.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/SpecialOffers/SpecialOfferConfig.h"

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;

/// Offers that take turns. The first definition that lists an offer counts for it.
struct SpecialOffersStartOrderDefinition {
  ESpecialOffersStartOrder startOrderType{};
  int clampedConsequentOffersNumber = 0;  // so many take turns while they are available
  JsonList<int> specialOfferIds;
  REFLECTED(SpecialOffersStartOrderDefinition);
};

/// A JSON text replaces offers and orders by their places, never by their ids.
class SpecialOffersConfig final : public engine::Asset, public IJsonExportable {
 public:
  struct SerializableData {
    JsonList<std::optional<SpecialOfferConfig::SerializableData>> specialOfferConfigs;
    JsonList<std::optional<SpecialOffersStartOrderDefinition>> specialOffersStartOrders;
    REFLECTED(SerializableData);
  };

  const std::vector<engine::Ref<SpecialOfferConfig>>& SpecialOfferConfigs() const {
    return specialOfferConfigs;
  }
  const std::vector<SpecialOffersStartOrderDefinition>& SpecialOffersStartOrders() const {
    return specialOffersStartOrders;
  }
  /// What rewards look like in the popups.
  const engine::Ref<class RewardItemsUIContentConfig>& RewardItemsUIContentConfig() const {
    return rewardItemsUIContentConfig;
  }

  /// The first one. Unset when there is none, which is logged.
  engine::Ref<SpecialOfferConfig> GetOfferConfig(int offerId) const;
  engine::Ref<SpecialOfferConfig> GetOfferConfig(ESpecialOfferType type) const;
  bool ContainsItemInRewards(int itemID, EUnlockableItemType itemType) const;

  const engine::TypeInfo& SerializedType() const override { return engine::TypeOf<SerializableData>(); }
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

 private:
  engine::Ref<class RewardItemsUIContentConfig> rewardItemsUIContentConfig;
  std::vector<engine::Ref<SpecialOfferConfig>> specialOfferConfigs;
  std::vector<SpecialOffersStartOrderDefinition> specialOffersStartOrders;
  REFLECTED(SpecialOffersConfig);
};

namespace The {
engine::Ref<class SpecialOffersConfig> SpecialOffersConfig();
}

}  // namespace Ortavia::Velodash
