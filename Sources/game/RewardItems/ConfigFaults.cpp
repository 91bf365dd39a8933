#include "Sources/game/RewardItems/ConfigFaults.h"

#include "Sources/game/Data/Account/PlayerAccountBank.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/RewardItems/RewardItem.h"

namespace Ortavia::Velodash {

void RefuseFaulty(const RewardItem& reward) {
  if (reward.RewardItemType == ERewardItemType::UnlockableItem)
    return RefuseMissing(reward.ItemType, reward.ItemID);
  Refuse(reward.Amount <= 0, "a reward of nothing");
}

void RefuseMissing(EUnlockableItemType type, int itemId) {
  if (!The::PlayerAccountBank()) return;
  const auto bank = UnlockItemTypeExtensions::GetDataBank(type);
  if (!bank) return;
  const auto items = bank->Items();
  Refuse(std::ranges::none_of(items, [itemId](const auto& item) { return item->ID() == itemId; }),
         "an item that isn't there");
}

}  // namespace Ortavia::Velodash
