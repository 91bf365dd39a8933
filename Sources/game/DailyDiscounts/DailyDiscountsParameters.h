// What is cheaper for a day, and what each day with a purchase brings.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;

class DailyDiscountOfferConfig final : public engine::Asset, public IJsonExportable {
 public:
  int m_ID = 0;  // saves and products know it
  bool isEnabled = true;
  bool isFree = false;  // for an ad; else the product is bought
  EProductName productName{};
  float benefit = 0;  // 0.3: worth 30 % more than it costs
  std::vector<RewardItem> rewards;

  int ID() const { return m_ID; }

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  /// All but the id.
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override {
    ReadJson(json, settings, jsonType)();
  }
  /// Throws, or gives what puts the text's values in place.
  std::function<void()> ReadJson(const std::string& json, const engine::json::Settings& settings,
                                 EJsonType jsonType);

  REFLECTED(DailyDiscountOfferConfig);
};

/// A JSON text changes the offers by their ids.
class DailyDiscountsParameters final : public engine::Asset, public IJsonExportable {
 public:
  struct Data {
    bool isDailyDiscountsEnabled = true;
    int numberOfCompletedLevelsRequiredToUnlockDailyDiscounts = 0;  // regular levels and those of bosses
    int offersRefreshInterval = 0;                                  // seconds
    bool takeIntoAccountWatchingAdForDailyPurchaseReward = false;  // or only purchases count for the calendar
    std::vector<RewardItem> dailyPurchaseRewards;                  // the calendar; the last is the main prize
    REFLECTED(Data);
  };
  Data data;
  // What rewards look like in the calendar, in an offer, and in the popup.
  engine::Ref<RewardItemsUIContentConfig> dayRewardItemsUIContentConfig, offerRewardItemsUIContentConfig,
      cardRewardItemsUIContentConfig;
  std::vector<engine::Ref<DailyDiscountOfferConfig>> dailyDiscountOffers;

  /// Unset when there is none, which is logged.
  engine::Ref<DailyDiscountOfferConfig> GetDailyDiscountOfferConfigByID(int id) const;

  const engine::TypeInfo& SerializedType() const override;
  EJsonType JsonType() const override { return EJsonType::General; }
  std::string ExportToJson(bool prettyPrint, const engine::json::Settings& settings,
                           EJsonType jsonType) const override;
  void ImportFromJson(const std::string& json, const engine::json::Settings& settings,
                      EJsonType jsonType) override;

  REFLECTED(DailyDiscountsParameters);
};

namespace The {
engine::Ref<class DailyDiscountsParameters> DailyDiscountsParameters();
}

}  // namespace Ortavia::Velodash
