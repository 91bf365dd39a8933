// The seasons of the months.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEventConfigData.h"
#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventsBank final : public engine::Asset, public IJsonExportable {
 public:
  struct Data {
    bool enabled = false;
    int requiredLevel = 0;
    std::string contentGenericLabel;  // of content that every season needs; may be empty
    /// Who lacks season coins is offered the chest, else a fixed amount.
    bool isLootboxEnabled = false;
    std::optional<LootboxChest> coinsLootbox;
    void RefuseFaults() const;
    bool Uses(std::string_view field) const {
      return enabled && (field != "coinsLootbox" || isLootboxEnabled);
    }
    REFLECTED(Data);
  };
  Data data;
  std::vector<engine::Ref<MonthlyEventConfigData>> configs;  // of two whose time has come, the first one runs
  engine::AssetRef<engine::SceneObject> x2OfferButtonReference;  // unset: double tokens have no button

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(MonthlyEventsBank);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
