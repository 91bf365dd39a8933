/*
 * Lists what a lootbox can contain, with the chance of each reward. ApplyWindowParameters names
 * the case and makes one row from the prefab for each pair, and the row fills itself in
 * Initialize. Two functions named NameOf supply the localized names, a member for chest sizes and
 * a local one for rewards.
 */
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"

#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Localization::LocalizedText;

REFLECT(LootboxRewardItem) {
  BASE(Component);
  FIELD(itemName);
  FIELD(chances);
  FIELD(picture);
  FIELD(content);
}
REFLECT(LootboxInfoPopup) {
  BASE(UIPopupWindowBase);
  FIELD(caseName);
  FIELD(rewardItemPrefab);
  FIELD(rewardsContainer);
}

LocalizedText LootboxInfoPopup::NameOf(LootboxChestSize size) {
  switch (size) {
    case LootboxChestSize::S:
      return {"happy_case_small", "Lucky Mini Case"};
    case LootboxChestSize::M:
      return {"happy_case_medium", "Lucky Case"};
    case LootboxChestSize::L:
      return {"happy_case_big", "Lucky Supper Case"};
    case LootboxChestSize::Money:
      return {"money_case", "Money Case"};
    case LootboxChestSize::EventCurrency:
      return {"event_currency_case", "Event Currency Case"};
  }
  // Reached only by a size outside the cases above, which would otherwise leave the popup without
  // a name.
  throw engine::RangeError("size of a lootbox: " + std::to_string(int(size)));
}

// Gives the general name of a kind, so two different tires are both "Tire".
static LocalizedText NameOf(const RewardItem& reward) {
  switch (reward.RewardItemType) {
    case ERewardItemType::Currency:
      return {"money", "Money"};
    case ERewardItemType::PremiumCurrency:
      return {"gems", "Gems"};
    case ERewardItemType::Booster:
      if (reward.BoosterType == EBoosterType::Nitro) return {"nitro", "Nitro"};
      // Every booster that isn't Nitro is named a shield, so a further booster type would need its
      // own line above.
      return {"shield", "Shield"};
    case ERewardItemType::UnlockableItem:
      if (reward.ItemType == EUnlockableItemType::Tire) return {"tire", "Tire"};
      if (reward.ItemType == EUnlockableItemType::Skin) return {"skin", "Skin"};
      if (reward.ItemType == EUnlockableItemType::Neon) return {"neon", "Neon"};
      // Likewise, what is no tire, skin or neon counts as a car.
      return {"car", "Car"};
    case ERewardItemType::CarDetail:
    case ERewardItemType::RandomCarDetail:
      return {"details", "Details"};
    case ERewardItemType::AdsSkipTicket:
      return {"ads_tickets", "Ad Tickets"};
    case ERewardItemType::MonthlyEventCurrency:
      return {"event_currency_short", "Currency"};
  }
  throw engine::RangeError("type of a reward: " + std::to_string(int(reward.RewardItemType)));
}

void LootboxRewardItem::Initialize(int chancePercents, const RewardItem& rewardItem) {
  itemName->SetValue(NameOf(rewardItem));
  // Whole percents only: 25 is shown as "25 %".
  chances->SetValue(std::to_string(chancePercents) + " %");
  RewardItemContentUIBase::Show(*picture, *content, {rewardItem});
}

void LootboxInfoPopup::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  auto own = engine::As<Parameters>(parameters);
  // Thrown before anything is filled in, so no rows are made from wrong parameters.
  if (!own) throw engine::ArgumentError("Incorrect type provided to LootboxInfoPopup.");
  // Inside this class the name finds the member, which hides the local function for rewards.
  // LootboxRewardItem has no such member and gets the local one.
  caseName->SetValue(NameOf(own->LootboxChest.chestSize));
  // The rows are made in the order of the pairs; an empty list makes none.
  for (const RewardChancePair& pair : own->LootboxChest.rewardChancePairs)
    engine::Instantiate(rewardItemPrefab, &*rewardsContainer)->Initialize(pair.chance, pair.rewardItem);
}

}  // namespace Ortavia::Velodash
