// What the game gives: one record for every kind of reward.
#pragma once

#include <optional>
#include <string>
#include <vector>
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Values/Currency.h"

namespace Ortavia::Velodash {

enum class ERewardItemType : int {
  Currency = 0,
  PremiumCurrency = 1,
  UnlockableItem = 2,
  Booster = 3,
  CarDetail = 4,
  RandomCarDetail = 5,
  AdsSkipTicket = 6,
  MonthlyEventCurrency = 7,
};

struct RewardItem {
  ERewardItemType RewardItemType = ERewardItemType::Currency;
  EUnlockableItemType ItemType = EUnlockableItemType::Car;
  ECurrencyType CurrencyType = ECurrencyType::Money;  // of older configs
  int ItemID = -1;                                    // of an item or a car detail
  EBoosterType BoosterType = EBoosterType::Shield;
  ERarity CarDetailRarity = ERarity::Common;
  int Amount = 0;

  /// The same reward as a new record. An older config's kind of currency is left behind.
  RewardItem Copy() const;
  bool operator==(const RewardItem&) const = default;

  /// For display: items first, then one line for each kind, with the sum of its amounts.
  static std::vector<RewardItem> AccumulateRewardItems(const std::vector<RewardItem>& items);
  // One line of it; unset when there is none of that kind.
  using Sum = std::optional<RewardItem>;
  static Sum AccumulateRewardItems(const std::vector<RewardItem>& items, ERewardItemType rewardItemType);
  static Sum AccumulateRewardItems(const std::vector<RewardItem>& items, ERewardItemType rewardItemType,
                                   ECurrencyType currencyType);
  static Sum AccumulateRewardItems(const std::vector<RewardItem>& items, ERewardItemType rewardItemType,
                                   EBoosterType boosterType);
  /// Of car details by chance.
  static Sum AccumulateRewardItems(const std::vector<RewardItem>& items, ERarity rarity);

  /// A car detail by chance becomes a certain one of its rarity, in the record itself: pass a copy of a
  /// config's.
  static void ConvertRandomCarDetailRewardToCarDetailReward(RewardItem& reward);

  REFLECTED(RewardItem);
};

struct RewardItemWithProbability : public RewardItem {
  float Probability = 1;
  RewardItemWithProbability Copy() const { return {RewardItem::Copy(), Probability}; }

  REFLECTED(RewardItemWithProbability);
};

struct SpecialOfferRewardItem : public RewardItem {
  bool displayInPopup = false;
  void RefuseFaults() const;
  SpecialOfferRewardItem Copy() const { return {RewardItem::Copy(), displayInPopup}; }

  REFLECTED(SpecialOfferRewardItem);
};

/// Rewards that are given together.
struct RewardBundle {
  std::string _bundleName;
  std::vector<RewardItem> _rewards;
  float _probability = 1;  // stored, not used: each comes once before any comes again

  REFLECTED(RewardBundle);
};

enum class LootboxChestSize : int { S = 0, M = 1, L = 2, Money = 3, EventCurrency = 4 };

struct RewardChancePair {
  int chance = 0;  // beside those of the others; content keeps to percents
  RewardItem rewardItem;

  void RefuseFaults() const;
  REFLECTED(RewardChancePair);
};

struct LootboxChest {
  LootboxChestSize chestSize = LootboxChestSize::S;
  std::vector<RewardChancePair> rewardChancePairs;

  /// One of its rewards, as a new record. It must hold any.
  RewardItem RollLootbox() const;

  REFLECTED(LootboxChest);
};

// Rewards of certain kinds, as configs of special levels list them.
class RewardDataBase : public engine::Object {
 public:
  virtual RewardItem ToRewardItem() const = 0;
  REFLECTED(RewardDataBase);
};
class CurrencyRewardData final : public RewardDataBase {
 public:
  int amount = 0;
  bool isPremium = false;
  RewardItem ToRewardItem() const override {
    return {.RewardItemType = isPremium ? ERewardItemType::PremiumCurrency : ERewardItemType::Currency,
            .Amount = amount};
  }
  REFLECTED(CurrencyRewardData);
};
class BoosterRewardData final : public RewardDataBase {
 public:
  EBoosterType boosterType = EBoosterType::Shield;
  int amount = 0;
  RewardItem ToRewardItem() const override {
    return {.RewardItemType = ERewardItemType::Booster, .BoosterType = boosterType, .Amount = amount};
  }
  REFLECTED(BoosterRewardData);
};
class CarDetailRewardData final : public RewardDataBase {
 public:
  int detailID = 0, amount = 0;
  RewardItem ToRewardItem() const override {
    return {.RewardItemType = ERewardItemType::CarDetail, .ItemID = detailID, .Amount = amount};
  }
  REFLECTED(CarDetailRewardData);
};
class UnlockableItemRewardData final : public RewardDataBase {
 public:
  EUnlockableItemType itemType = EUnlockableItemType::Car;
  int itemID = 0;
  RewardItem ToRewardItem() const override {
    return {.RewardItemType = ERewardItemType::UnlockableItem, .ItemType = itemType, .ItemID = itemID};
  }
  REFLECTED(UnlockableItemRewardData);
};
class AdsSkipTicketRewardData final : public RewardDataBase {
 public:
  int amount = 0;
  RewardItem ToRewardItem() const override {
    return {.RewardItemType = ERewardItemType::AdsSkipTicket, .Amount = amount};
  }
  REFLECTED(AdsSkipTicketRewardData);
};

}  // namespace Ortavia::Velodash
