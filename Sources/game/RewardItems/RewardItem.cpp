/*
 * Adds up rewards of a kind, draws car details and lootbox rewards, and refuses faulty rewards in
 * configs. The overloads of AccumulateRewardItems that take a type or a rarity differ just in
 * their test and share SumOf; the one that takes a list alone builds on them. RollLootbox returns
 * a reward as it was written, so a RandomCarDetail still has to go through
 * ConvertRandomCarDetailRewardToCarDetailReward to become a certain detail.
 */
#include "Sources/game/RewardItems/RewardItem.h"

#include <functional>

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/RewardItems/ConfigFaults.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Random.h"

namespace Ortavia::Velodash {

REFLECT(RewardItem) {
  FIELD(RewardItemType);
  FIELD(ItemType);
  FIELD(CurrencyType);
  FIELD(ItemID);
  FIELD(BoosterType);
  FIELD(CarDetailRarity);
  FIELD(Amount);
}
REFLECT(RewardItemWithProbability) {
  BASE(RewardItem);
  FIELD(Probability);
}
REFLECT(SpecialOfferRewardItem) {
  BASE(RewardItem);
  FIELD(displayInPopup);
}
REFLECT(RewardBundle) {
  FIELD(_bundleName);
  FIELD(_rewards);
  FIELD(_probability);
}
REFLECT(RewardChancePair) {
  FIELD(chance);
  FIELD(rewardItem);
}
REFLECT(LootboxChest) {
  FIELD(chestSize);
  FIELD(rewardChancePairs);
}

REFLECT(RewardDataBase) {}
REFLECT(CurrencyRewardData) {
  BASE(RewardDataBase);
  FIELD(amount);
  FIELD(isPremium);
}
REFLECT(BoosterRewardData) {
  BASE(RewardDataBase);
  FIELD(boosterType);
  FIELD(amount);
}
REFLECT(CarDetailRewardData) {
  BASE(RewardDataBase);
  FIELD(detailID);
  FIELD(amount);
}
REFLECT(UnlockableItemRewardData) {
  BASE(RewardDataBase);
  FIELD(itemType);
  FIELD(itemID);
}
REFLECT(AdsSkipTicketRewardData) {
  BASE(RewardDataBase);
  FIELD(amount);
}

void SpecialOfferRewardItem::RefuseFaults() const { RefuseFaulty(*this); }
void RewardChancePair::RefuseFaults() const {
  // 0 is allowed. A chance below 0 would push drawn up in RollLootbox, and spoil the odds of the
  // pairs after it.
  Refuse(chance < 0, "a chance below 0");
  RefuseFaulty(rewardItem);
}

RewardItem RewardItem::Copy() const {
  RewardItem copy = *this;
  // All other fields are kept, so this differs from a plain assignment just when the currency
  // isn't Money.
  copy.CurrencyType = ECurrencyType::Money;
  return copy;
}

using List = std::vector<RewardItem>;
using Sum = RewardItem::Sum;

// The first item that fits lends the sum its other fields, and later ones add just their Amount:
// 100 and 250 give one item of 350. When none fits, the sum is unset, not 0.
static Sum SumOf(const List& items, const std::function<bool(const RewardItem&)>& fits) {
  Sum total;
  for (const RewardItem& item : items) {
    if (!fits(item)) continue;
    if (total) {
      total->Amount = SaturatingSum(total->Amount, item.Amount);
    } else {
      total = item.Copy();
    }
  }
  return total;
}

Sum RewardItem::AccumulateRewardItems(const List& items, ERewardItemType type) {
  return SumOf(items, [=](const RewardItem& item) { return item.RewardItemType == type; });
}
Sum RewardItem::AccumulateRewardItems(const List& items, ERewardItemType type, ECurrencyType currency) {
  return SumOf(items, [=](const RewardItem& item) {
    return item.RewardItemType == type && item.CurrencyType == currency;
  });
}
Sum RewardItem::AccumulateRewardItems(const List& items, ERewardItemType type, EBoosterType booster) {
  return SumOf(items, [=](const RewardItem& item) {
    return item.RewardItemType == type && item.BoosterType == booster;
  });
}
Sum RewardItem::AccumulateRewardItems(const List& items, ERarity rarity) {
  return SumOf(items, [=](const RewardItem& item) {
    return item.RewardItemType == ERewardItemType::RandomCarDetail && item.CarDetailRarity == rarity;
  });
}

List RewardItem::AccumulateRewardItems(const List& items) {
  List all;
  // Unlockable items stay single, each with its own id, and keep their order.
  std::ranges::copy_if(items, std::back_inserter(all), [](const RewardItem& item) {
    return item.RewardItemType == ERewardItemType::UnlockableItem;
  });
  // A sum gets into the result only if it is listed here, and in this order, behind the unlockable
  // items.
  for (const Sum& sum :
       {AccumulateRewardItems(items, ERewardItemType::Currency, ECurrencyType::Money),
        AccumulateRewardItems(items, ERewardItemType::PremiumCurrency),
        AccumulateRewardItems(items, ERewardItemType::Booster, EBoosterType::Shield),
        AccumulateRewardItems(items, ERewardItemType::Booster, EBoosterType::Nitro),
        AccumulateRewardItems(items, ERewardItemType::MonthlyEventCurrency),
        AccumulateRewardItems(items, ERewardItemType::AdsSkipTicket),
        AccumulateRewardItems(items, ERarity::Common), AccumulateRewardItems(items, ERarity::Rare),
        AccumulateRewardItems(items, ERarity::Legendary)}) {
    if (sum) all.push_back(*sum);
  }
  return all;
}

void RewardItem::ConvertRandomCarDetailRewardToCarDetailReward(RewardItem& reward) {
  if (reward.RewardItemType != ERewardItemType::RandomCarDetail) return;
  reward = reward.Copy();
  reward.RewardItemType = ERewardItemType::CarDetail;
  // One detail is drawn for the whole Amount: a reward of 5 becomes 5 of the same. The bank must
  // be loaded by now.
  reward.ItemID = The::CarDetailsBank()->GetRandomCarDetailByRarity(reward.CarDetailRarity)->ID();
}

RewardItem LootboxChest::RollLootbox() const {
  if (rewardChancePairs.empty()) throw engine::StateError("a lootbox without rewards");
  int total = 0;
  for (const RewardChancePair& pair : rewardChancePairs) total = SaturatingSum(total, pair.chance);
  int drawn = engine::Random::Rules().Range(0, total);
  // Chances are weights and needn't add up to 100. With 70, 20 and 10, a draw of 75 goes down to 5
  // and then to -15, so the second pair wins.
  for (const RewardChancePair& pair : rewardChancePairs) {
    drawn -= pair.chance;
    if (drawn < 0) return pair.rewardItem;
  }
  // Reached when all chances are 0, for then nothing takes drawn below 0.
  return rewardChancePairs.back().rewardItem;
}

}  // namespace Ortavia::Velodash
