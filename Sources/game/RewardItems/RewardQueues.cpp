/*
 * Decides which cosmetic comes next and when, for the progress bar and for the chest. Both queues
 * search their configured list through Next, which skips what the player has and respects the
 * priorities in the profile. The two ProceedUnlockable methods advance the stored counters after a
 * race or level, while the methods that choose an item change nothing, so giving it is left to the
 * caller.
 */
#include "Sources/game/RewardItems/RewardQueues.h"

#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/PlayerProfile/UnlockPriorities.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/Values/Saturating.h"
#include "engine/core/Random.h"

namespace Ortavia::Velodash {

REFLECT(ProgressReward) {
  FIELD(ItemType);
  FIELD(ItemID);
}
REFLECT(ChestReward) {
  FIELD(Type);
  FIELD(ItemType);
  FIELD(ItemID);
  FIELD(CurrencyAmount);
}
REFLECT(AICarCustomizationProgress) {
  FIELD(ItemType);
  FIELD(ItemID);
  FIELD(Level);
  FIELD(Difficulty);
}

static RewardsAndProgressionData& Parameters() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}
static EGarageType Garage() { return Parameters().GarageTypeSelector().UsedType(); }

// The lowest priority wins, and on a tie the earlier entry stays. With three usable items at 0, 1
// and 2, an override of 5 for the first makes the second one next. The result points into the
// given list, so it is valid only while that list is unchanged.
template <class Reward, class CanUse>
static const Reward* Next(const std::vector<Reward>& rewards, CanUse canUse) {
  const Reward* next = nullptr;
  int lowest = 0;
  for (size_t i = 0; i < rewards.size(); ++i) {
    const Reward& reward = rewards[i];
    if (!canUse(reward)) continue;
    auto* overrides = UnlockItemTypeExtensions::GetItemsUnlockPriorityOverridesData(reward.ItemType);
    int priority = int(i);
    if (overrides) priority = overrides->TryGetUnlockPriorityOverride(reward.ItemID).value_or(priority);
    if (next && priority >= lowest) continue;
    next = &reward;
    lowest = priority;
  }
  return next;
}

bool UnlockProgressHelper::CanUseRewardItem(const ProgressReward& reward) {
  return Garage() == EGarageType::Standart ? !UnlockCommonHelper::IsUnlocked(reward.ItemType, reward.ItemID)
                                           : !UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID);
}
const ProgressReward* UnlockProgressHelper::GetNextRewardItem() {
  return Next(Parameters().ProgressRewards, &CanUseRewardItem);
}
UnlockProgressHelper::Step UnlockProgressHelper::ProceedUnlockable(ProgressUnlockGameData& progressData) {
  if (The::PlayedLevels()->CompletedRegularAndBossLevelsCount() < Parameters().LevelsToShowProgress)
    return {};
  Step step{.rewardItem = GetNextRewardItem()};
  if (!step.rewardItem) return step;
  step.startProgress = progressData.CurrentProgress();
  // The clamp turns an overshoot into exactly 1, which makes the comparison below reliable. From
  // 0.9 with a step of 0.2 the caller sees 1, but 0 is stored for the next item and the excess is
  // lost.
  step.nextProgress = std::clamp(step.startProgress + Parameters().DefaultProgressUnlockStep, 0.f, 1.f);
  progressData.SetCurrentProgress(step.nextProgress == 1 ? 0 : step.nextProgress);
  return step;
}

// Below the level of the first chest the answer is no, whatever the counter says; at that level
// the counter is not asked.
bool UnlockChestHelper::IsTimeToChest(const ChestUnlockGameData& chestData) {
  int completed = The::PlayedLevels()->CompletedRegularAndBossLevelsCount();
  int first = Parameters().LevelsToShowFirstChest;
  // Once: whoever runs the race after it again is still at the same level.
  return (completed == first && !chestData.OpenedBefore) ||
         (completed > first && chestData.SinceLastOpenCounter >= Parameters().ChestOpenLevelCount);
}
bool UnlockChestHelper::AnyUnlockableItem() {
  return std::ranges::any_of(Parameters().ChestRewards, [](const ChestReward& reward) {
    return !UnlockCommonHelper::IsUnlocked(reward.ItemType, reward.ItemID);
  });
}
bool UnlockChestHelper::ProceedUnlockable(ChestUnlockGameData& chestData) {
  // Counted before the test, so that the level just finished is included: with a chest every 3
  // levels, a counter of 2 becomes 3 and opens one. It is reset only when a chest is due.
  chestData.SinceLastOpenCounter = SaturatingSum(chestData.SinceLastOpenCounter, 1);
  if (!IsTimeToChest(chestData) || !AnyUnlockableItem()) return false;
  chestData.SinceLastOpenCounter = 0;
  return true;
}
const ChestReward* UnlockChestHelper::GetNextRewardItem() {
  return Next(Parameters().ChestRewards, [](const ChestReward& reward) {
    if (reward.Type == EChestRewardType::Currency) return false;
    return Garage() == EGarageType::VariantB
               ? !UnlockCommonHelper::IsReceived(reward.ItemType, reward.ItemID)
               : !UnlockCommonHelper::IsUnlocked(reward.ItemType, reward.ItemID);
  });
}
UnlockChestHelper::Prizes UnlockChestHelper::GetSortedRewards(bool openedBefore, int count) {
  ChestReward currency{.Type = EChestRewardType::Currency,
                       .CurrencyAmount = Parameters().ChestCurrencyReward};
  // One place is kept for the item: a count of 3 makes two currency prizes. If no item is left,
  // one more currency prize fills that place.
  Prizes prizes{std::vector(size_t(std::max(count - 1, 0)), currency), GetNextRewardItem()};
  if (!prizes.itemReward) {  // the player has them all
    prizes.all.push_back(currency);
    return prizes;
  }
  // The first chest needs no draw. Later the item comes second or last: with a count of 3 that is
  // index 1 or 2. With a count of 1 there are no currency prizes, and the limit below brings index
  // 1 back to 0.
  size_t place = !openedBefore ? 0 : engine::Random::Rules().Range(0, 100) < 51 ? 1 : prizes.all.size();
  prizes.all.insert(prizes.all.begin() + std::ptrdiff_t(std::min(place, prizes.all.size())),
                    *prizes.itemReward);
  return prizes;
}

}  // namespace Ortavia::Velodash
