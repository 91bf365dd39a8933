/*
 * Finds the prefab that shows a reward by searching a configured list from its start.
 */
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"

namespace Ortavia::Velodash {

REFLECT(RewardItemUIContentData) {
  FIELD(RewardItemType);
  FIELD(ItemType);
  FIELD(BoosterType);
  FIELD(UIContentPrefab);
}

REFLECT(RewardItemsUIContentConfig) {
  BASE(Asset);
  FIELD(rewardItemsUIContentData);
}

// The first fitting entry wins, so order matters among duplicates. Amount, ItemID and rarity play
// no part: two skins with different IDs get the same prefab.
engine::AssetRef<engine::SceneObject> RewardItemsUIContentConfig::GetUIContentAssetReference(
    const RewardItem& reward) const {
  for (const RewardItemUIContentData& entry : rewardItemsUIContentData) {
    if (entry.RewardItemType != reward.RewardItemType) continue;
    if (entry.RewardItemType == ERewardItemType::Booster && entry.BoosterType != reward.BoosterType) continue;
    if (entry.RewardItemType == ERewardItemType::UnlockableItem && entry.ItemType != reward.ItemType)
      continue;
    return entry.UIContentPrefab;
  }
  return {};
}

}  // namespace Ortavia::Velodash
