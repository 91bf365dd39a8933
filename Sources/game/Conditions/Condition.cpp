/*
 * Answers yes-or-no questions about the player's progress from the profile, the banks and the
 * unlock helpers. Each rule computes its plain answer in Holds, and ConditionBase::IsConditionMet
 * flips it when the inverse flag is set. Nothing is cached, so each call sees the progress of that
 * moment.
 */
#include "Sources/game/Conditions/Condition.h"

#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(ConditionBase) { FIELD(inverseCondition); }
REFLECT(ConditionWrapper) { FIELD(condition); }
REFLECT(BattlePassSeasonEndCondition) {
  BASE(ConditionBase);
  FIELD(battlePassSeasonIndex);
}
REFLECT(CarAvailableForPurchaseStateCondition) {
  BASE(ConditionBase);
  FIELD(carID);
  FIELD(carUnlockOrderOffset);
}
REFLECT(CarTierCondition) {
  BASE(ConditionBase);
  FIELD(carID);
  FIELD(requiresMaxTier);
  FIELD(requiredTier);
}
REFLECT(CompletedLevelsNumberCondition) {
  BASE(ConditionBase);
  FIELD(levelNumber);
}
REFLECT(ItemReceiveStateCondition) {
  BASE(ConditionBase);
  FIELD(itemType);
  FIELD(itemID);
}
REFLECT(ItemUnlockStateCondition) {
  BASE(ConditionBase);
  FIELD(itemType);
  FIELD(itemID);
}
REFLECT(ItemUnlockAmountCondition) {
  BASE(ConditionBase);
  FIELD(itemTypes);
  FIELD(requiredCount);
}
REFLECT(LeaderboardAchievementsCondition) {
  BASE(ConditionBase);
  FIELD(achievementTypes);
  FIELD(requiredCount);
}

// For season 3: at season 4 it holds, at season 2 it does not, and at season 3 it holds once the
// pass is no longer in progress. Without a manager the current season counts as ended.
bool BattlePassSeasonEndCondition::Holds() const {
  const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
  int current = The::PlayerProfile()->BattlePassData().currentSeason;
  return current > battlePassSeasonIndex ||
         (current == battlePassSeasonIndex && !(battlePass && battlePass->IsBattlePassInProgressNoSync()));
}

static bool HasCar(int carID) { return UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, carID); }

// The ownership check stands outside the inversion; inside Holds, the inverse flag could turn it
// into a yes for a car the player has.
bool CarAvailableForPurchaseStateCondition::IsConditionMet() const {
  return !HasCar(carID) && ConditionBase::IsConditionMet();
}
bool CarAvailableForPurchaseStateCondition::Holds() const {
  Ref<Car> car = The::CarBank()->GetItemT(carID);
  // A car that the bank does not know does not hold, so the inverse rule can be met for it.
  if (!car) return false;
  // Counts the cars of the same kind that stand earlier in the bank and are not yet owned. With an
  // offset of 1 and cars A (owned), B, C and D of one kind, C has one before it and holds; D has
  // two and does not.
  int before = 0;
  for (const Ref<Car>& other : The::CarBank()->ItemsT()) {
    // The order of the bank decides, so moving a car there changes what is offered.
    if (other == car) break;
    bool isOfKind =
        other->data.isPremium == car->data.isPremium && other->UnlockSource() == car->UnlockSource();
    if (isOfKind && !HasCar(other->ID())) ++before;
  }
  return before <= carUnlockOrderOffset;
}

bool CarTierCondition::Holds() const {
  // A missing car fails for any tier, even 0, and therefore meets the inverse rule.
  if (!HasCar(carID)) return false;
  // A negative required tier counts as 0.
  int required = requiresMaxTier ? UpgradeCarHelper::GetCarTierLevelMax(carID) : std::max(requiredTier, 0);
  return UpgradeCarHelper::GetCarTierLevelCurrent(carID) >= required;
}
bool CompletedLevelsNumberCondition::Holds() const {
  // Met as soon as the player is at the level: 5 holds at current level 5.
  return The::PlayerProfile()->CurrentLevel() >= levelNumber;
}
bool ItemReceiveStateCondition::Holds() const { return UnlockCommonHelper::IsReceived(itemType, itemID); }
bool ItemUnlockStateCondition::Holds() const { return UnlockCommonHelper::IsUnlocked(itemType, itemID); }
bool ItemUnlockAmountCondition::Holds() const {
  // Adds up all listed types: 2 of one and 3 of another meet a required 5. A type listed twice
  // counts twice, and an empty list meets only a required 0.
  uint32_t count = 0;
  for (EUnlockableItemType type : itemTypes) {
    count += uint32_t(The::PlayerProfile()->GetUnlockedItemData(type).UnlockedCount());
  }
  return count >= requiredCount;
}
bool LeaderboardAchievementsCondition::Holds() const {
  // Sums over the listed types, so one of them alone may reach the required count.
  uint64_t count = 0;
  for (EAchievementType type : achievementTypes) {
    count += The::PlayerProfile()->PlayerAccount().GetAchievementCount(type);
  }
  return count >= requiredCount;
}

}  // namespace Ortavia::Velodash
