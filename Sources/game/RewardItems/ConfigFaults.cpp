/*
 * Throws on rewards that would give nothing or name an item that their bank doesn't have, and lets
 * an item pass while that bank isn't there.
 */
#include "Sources/game/RewardItems/ConfigFaults.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

static void RefuseMissingIn(const engine::Ref<IDataBank>& bank, int itemId) {
  if (!bank) return;
  const auto items = bank->Items();
  Refuse(std::ranges::none_of(items, [itemId](const auto& item) { return item->ID() == itemId; }),
         "an item that isn't there");
}

void RefuseFaulty(const RewardItem& reward) {
  // For an unlockable item just the id is checked, so its Amount may be 0.
  if (reward.RewardItemType == ERewardItemType::UnlockableItem)
    return RefuseMissing(reward.ItemType, reward.ItemID);
  Refuse(reward.Amount <= 0, "a reward of nothing");
  // A RandomCarDetail isn't looked up, as ConvertRandomCarDetailRewardToCarDetailReward gives it
  // its id later.
  if (reward.RewardItemType == ERewardItemType::CarDetail)
    RefuseMissingIn(The::CarDetailsBank(), reward.ItemID);
}

void RefuseMissing(EUnlockableItemType type, int itemId) {
  if (The::PlayerAccountBank()) RefuseMissingIn(UnlockItemTypeExtensions::GetDataBank(type), itemId);
}

}  // namespace Ortavia::Velodash
