// A season with steps, tokens on the road, offers and deals.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEventConfigData.h"
#include "Sources/game/ProgressionMechanics/Store/EProductName.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/assets/Asset.h"
#include "packages/base/Runtime/Serialization/JsonList.h"

namespace engine {
class SceneObject;
}

namespace Ortavia::Velodash::MonthlyEvent {

// ---- Steps ----

enum class DefaultMonthlyEventStepType : int {
  Regular = 0,
  First = 1,       // reached from the start
  Repeatable = 2,  // the last one, reached again and again
};
enum class DefaultMonthlyEventRewardType : int {
  Currency = 0,
  PremiumCurrency = 1,
  Customization = 2,
  Booster = 3,
  AdsSkipTicket = 4,
  LootBox = 5,
  MonthlyEventCurrency = 6,
};
struct DefaultMonthlyEventRewardTypeExtensions {
  static ERewardItemType ToRewardItemType(DefaultMonthlyEventRewardType rewardType);
};

struct DefaultMonthlyEventRewardConfig {
  DefaultMonthlyEventRewardType monthlyEventRewardType = DefaultMonthlyEventRewardType::Currency;
  int amount = 0;
  EUnlockableItemType customizationType = EUnlockableItemType::Neon;
  int customizationItemId = 0;
  int previewTireId = -1, previewSkinId = -1;  // -1: none
  EBoosterType boosterType = EBoosterType::Shield;
  LootboxChestSize chestSize = LootboxChestSize::S;

  ECurrencyType GetCurrencyType() const;
  /// Not for a lootbox, which has to be rolled.
  RewardItem ToRewardItem() const;
  void RefuseFaults() const;
  REFLECTED(DefaultMonthlyEventRewardConfig);
};

struct DefaultMonthlyEventStepConfig {
  int stepIndex = 0;  // for people: its place in the list counts
  int requiredTokens = 3;
  int softPricePerMissingToken = 200;  // for who skips to it
  DefaultMonthlyEventStepType stepType = DefaultMonthlyEventStepType::Regular;
  DefaultMonthlyEventRewardConfig rewardConfig;
  void RefuseFaults() const;
  REFLECTED(DefaultMonthlyEventStepConfig);
};

struct LootboxChestSizeExtensions {
  /// For S, M and L; the second when an ad has doubled the reward.
  static ERewardItemSource ToMonthlyEventItemSource(LootboxChestSize size);
  static ERewardItemSource ToMonthlyEventItemSourceX2(LootboxChestSize size);
};

// ---- Offers and deals ----

enum class PurchaseType : int { IAP = 0, Seasonal = 1, Soft = 2, Rewarded = 3 };
enum class OfferType : int { Standard = 0, Premium = 1 };
enum class ActionType : int { Purchase = 0, View = 1 };
enum class DealItemType : int { RewardItem = 0, Tokens = 1, BoosterX2Currency = 2, BoosterX2Tokens = 3 };

/// May be bought once a season.
struct OfferCardConfig {
  std::string offerId;
  int position = 0;
  OfferType offerType = OfferType::Standard;
  PurchaseType purchaseType = PurchaseType::IAP;
  ActionType action = ActionType::Purchase;
  int price = 0;
  EProductName productStoreName{};  // for real money
  std::optional<RewardItem> reward;
  int starMultiplierPoints = 0;
  bool enabled = true;
  void RefuseFaults() const;
  bool Uses(std::string_view) const { return enabled; }
  REFLECTED(OfferCardConfig);
};

struct DealItemPool {
  DealItemType itemType = DealItemType::RewardItem;
  std::optional<RewardItem> reward;
  int tokenAmount = 0;
  PurchaseType purchaseType = PurchaseType::IAP;
  int price = 0;
  int durationMinutes = 0;  // as its card says
  int weight = 1;           // beside the others of its slot
  void RefuseFaults() const;
  REFLECTED(DealItemPool);
};
struct LimitedDealSlotConfig {
  int slotIndex = 0;
  RiruzuraVozav::Base::JsonList<DealItemPool> itemPool;
  REFLECTED(LimitedDealSlotConfig);
};

// ---- Its look ----

struct MonthlyEventSeasonSkin {
  enum class SlotType : int {
    Logo = 0,
    Banner = 1,
    Background = 2,
    CurrencyIcon = 3,
    CurrencyIconSmall = 4,
    TokenIcon = 6,
    X2OfferIcon = 7,
    CurrencyAnimationIcon = 8,
    LoadingScreen = 9,
    ContentIcon = 10,
    TokenIconX2 = 11,
    OfferAdsContent = 12,
    EventInfoPanel = 13,
  };
  using Template = engine::AssetRef<engine::SceneObject>;
  Template logoPrefab, bannerPrefab, backgroundPrefab, currencyIconPrefab, currencyIconSmallPrefab;
  Template collectablePrefab;  // on the road
  Template tokenIconPrefab, tokenIconX2Prefab, x2OfferIconPrefab, currencyAnimationIconPrefab;
  Template loadingScreenPrefab, contentIconPrefab, offerAdsContentPrefab, eventInfoPanelPrefab;

  Template GetPrefab(SlotType slot) const;
  REFLECTED(MonthlyEventSeasonSkin);
};

class DefaultMonthlyEventConfigData final : public MonthlyEventConfigData {
 public:
  template <class T>
  using List = RiruzuraVozav::Base::JsonList<T>;

  MonthlyEventSeasonSkin seasonSkin;
  int collectablesPerLevel = 3;  // at most
  List<DefaultMonthlyEventStepConfig> stepsConfigs;
  int doubleTokensDurationMinutes = 15, doubleTokensCooldownMinutes = 1440;  // older games read them
  float eventCurrencyConversionRate = 10;  // money for a season coin that is left at the end
  std::string musicOverrideId;             // may be empty
  std::string funnelId;                    // of reports
  List<LootboxChest> lootboxPresets;
  List<OfferCardConfig> contentOffers;
  List<LimitedDealSlotConfig> limitedDealSlots;
  int x2CurrencyDurationMinutes = 10;
  int x2CurrencyCooldownMinutes = 60;  // from one beginning to the next
  int starMultiplierBase = 1, starMultiplierCap = 20;
  int showOffersAdsInterval = 20;     // levels
  int eventCurrencyOfferAmount = 50;  // older games read it
  int stepsCompetedToShowX2Widget = 5;
  int catchUpActivationWindowDays = 10;  // who begins later than that before the end is helped

  /// As a new record. A lootbox is rolled each time.
  RewardItem GetRewardItemForStep(const DefaultMonthlyEventStepConfig& step) const;
  /// Null when the season has none of the size.
  const LootboxChest* FindLootbox(LootboxChestSize size) const;
  /// Whatever its steps, their lootboxes and its offers may give.
  std::vector<RewardItem> AllPossibleRewards() const;
  void RefuseFaults() const;

 private:
  RewardItem RollLootbox(const DefaultMonthlyEventRewardConfig& reward) const;
  REFLECTED(DefaultMonthlyEventConfigData);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
