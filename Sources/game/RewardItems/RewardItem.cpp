#include "Sources/game/RewardItems/RewardItem.h"

#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Services/The.h"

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
REFLECT(LootboxChance) {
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

RewardItem RewardItem::Copy() const {
  RewardItem copy = *this;
  copy.CurrencyType = ECurrencyType::Money;
  return copy;
}

std::vector<RewardItem> RewardItems::AccumulateRewardItems(const std::vector<RewardItem>& items) {
  std::vector<RewardItem> all;
  for (const RewardItem& item : items) {
    if (item.RewardItemType == ERewardItemType::UnlockableItem) all.push_back(item);
  }
  auto sum = [&](auto fits) {
    std::optional<RewardItem> total;
    for (const RewardItem& item : items) {
      if (!fits(item)) continue;
      if (total) {
        total->Amount += item.Amount;
      } else {
        total = item.Copy();
      }
    }
    if (total) all.push_back(*total);
  };
  auto booster = [](EBoosterType type) {
    return [type](const RewardItem& i) {
      return i.RewardItemType == ERewardItemType::Booster && i.BoosterType == type;
    };
  };
  auto kind = [](ERewardItemType type) {
    return [type](const RewardItem& i) { return i.RewardItemType == type; };
  };
  sum([](const RewardItem& i) {
    return i.RewardItemType == ERewardItemType::Currency && i.CurrencyType == ECurrencyType::Money;
  });
  sum(booster(EBoosterType::Shield));
  sum(booster(EBoosterType::Nitro));
  sum(kind(ERewardItemType::MonthlyEventCurrency));
  sum(kind(ERewardItemType::AdsSkipTicket));
  for (ERarity rarity : {ERarity::Common, ERarity::Rare, ERarity::Legendary}) {
    sum([rarity](const RewardItem& i) {
      return i.RewardItemType == ERewardItemType::RandomCarDetail && i.CarDetailRarity == rarity;
    });
  }
  return all;
}

void RewardItems::ConvertRandomCarDetailRewardToCarDetailReward(RewardItem& reward) {
  if (reward.RewardItemType != ERewardItemType::RandomCarDetail) return;
  reward = reward.Copy();
  reward.RewardItemType = ERewardItemType::CarDetail;
  reward.ItemID = The::CarDetailsBank()->GetRandomCarDetailByRarity(reward.CarDetailRarity)->ID();
}

}  // namespace Ortavia::Velodash
