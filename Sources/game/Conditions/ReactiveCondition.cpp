/*
 * Conditions that can be asked at any time and also announce when they become met. Init subscribes
 * a condition to the game events that may change its answer; a handler then raises its signal, and
 * IsConditionMet reads the present state afresh. The checker listens to a list of such conditions
 * and reports two things: that one of them is met, and that all are.
 */
#include "Sources/game/Conditions/ReactiveCondition.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/Events/ItemEvents.h"

using engine::Ref;

namespace Ortavia::Velodash {

// Has no fields of its own, but the derived types name it as their base.
REFLECT(ReactiveConditionBase) {}
REFLECT(ReactiveConditionWrapper) { FIELD(condition); }
REFLECT(BattlePassSeasonIsActiveReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(battlePassSeasonIndex);
}
REFLECT(CarTierReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(carID);
  FIELD(requiresMaxTier);
  FIELD(requiredTier);
}
REFLECT(ItemIsReceivedReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(itemType);
  FIELD(itemID);
}
REFLECT(ItemUnlockAmountReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(itemTypes);
  FIELD(requiredCount);
}
REFLECT(ItemUnlockedReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(itemType);
  FIELD(itemID);
}
REFLECT(LeaderboardAchievementsReactiveCondition) {
  BASE(ReactiveConditionBase);
  FIELD(achievementTypes);
  FIELD(requiredCount);
}
REFLECT(MonthlyEventInactiveStopCondition) {
  BASE(ReactiveConditionBase);
  FIELD(monthlyEventId);
}

bool BattlePassSeasonIsActiveReactiveCondition::IsConditionMet() const {
  // Without a manager no season counts as active.
  const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
  return battlePass && battlePassSeasonIndex >= battlePass->CurrentSeasonIndex() &&
         battlePass->IsBattlePassInProgressNoSync();
}

using Tier = CarTierReactiveCondition;
// Tier and spec upgrades are both listened to, because a spec upgrade alone may complete the car
// while its tier stays the same.
void Tier::Init() {
  Ref<ItemEvents> events = The::ItemEvents();
  listens_.To<&Tier::OnItemUnlocked>(events->ItemUnlocked, this);
  listens_.To<&Tier::OnTierUpgraded>(events->CarTierLevelUpgraded, this);
  listens_.To<&Tier::OnSpecUpgraded>(events->CarSpecUpgraded, this);
}
bool Tier::IsConditionMet() const {
  if (!UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, carID)) return false;
  // One step above the highest tier stands for a car with its specs complete as well. With a
  // highest tier of 4, full is 5: a car at tier 4 with specs missing counts as 4 and fails the
  // maximum, but meets a required tier of 4.
  int full = UpgradeCarHelper::GetCarTierLevelMax(carID) + 1;
  int tier = UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded(carID)
                 ? full
                 : UpgradeCarHelper::GetCarTierLevelCurrent(carID);
  // Stricter than CarTierCondition, where reaching the highest tier is enough for the maximum.
  return tier >= (requiresMaxTier ? full : std::max(requiredTier, 0));
}

using Received = ItemIsReceivedReactiveCondition;
void Received::Init() { listens_.To<&Received::OnItemReceived>(The::ItemEvents()->ItemReceived, this); }
void Received::OnItemReceived(int, EUnlockableItemType, EUnlockSource source, EItemUnlockCurrencySource) {
  // Items from a special offer do not raise the signal, though IsConditionMet makes no such
  // exception when asked.
  if (source != EUnlockSource::SpecialOffer) RaiseWhenMet();
}
bool Received::IsConditionMet() const { return UnlockCommonHelper::IsReceived(itemType, itemID); }

using Amount = ItemUnlockAmountReactiveCondition;
// Listens to unlocking and to receiving, and counts afresh from the profile instead of keeping a
// tally of events.
void Amount::Init() {
  listens_.To<&Amount::OnItemUnlocked>(The::ItemEvents()->ItemUnlocked, this);
  listens_.To<&Amount::OnItemReceived>(The::ItemEvents()->ItemReceived, this);
}
void Amount::OnItemUnlocked(int, EUnlockableItemType type) {
  // Types outside the list cannot change the sum, so they are passed over.
  if (std::ranges::find(itemTypes, type) != itemTypes.end()) RaiseWhenMet();
}
bool Amount::IsConditionMet() const {
  // The sum runs over all listed types together; no single type has to reach the required count.
  uint32_t count = 0;
  for (EUnlockableItemType type : itemTypes) {
    count += uint32_t(The::PlayerProfile()->GetUnlockedItemData(type).UnlockedCount());
  }
  return count >= requiredCount;
}

using Unlocked = ItemUnlockedReactiveCondition;
void Unlocked::Init() { listens_.To<&Unlocked::OnItemUnlocked>(The::ItemEvents()->ItemUnlocked, this); }
bool Unlocked::IsConditionMet() const { return UnlockCommonHelper::IsUnlocked(itemType, itemID); }

using Achievements = LeaderboardAchievementsReactiveCondition;
void Achievements::Init() {
  // The signal belongs to the player's account, not to the item events that the conditions above
  // use.
  listens_.To<&Achievements::OnAchievementsChanged>(
      The::PlayerProfile()->PlayerAccount().OnAchievementsChanged, this);
}
bool Achievements::IsConditionMet() const {
  uint64_t count = 0;
  for (EAchievementType type : achievementTypes) {
    count += The::PlayerProfile()->PlayerAccount().GetAchievementCount(type);
  }
  return count >= requiredCount;
}

using Inactive = MonthlyEventInactiveStopCondition;
bool Inactive::IsEventActive() const {
  const Ref<MonthlyEvent::IMonthlyEventService>& service = The::MonthlyEventService();
  // A missing or disabled service is treated like having no event.
  Ref<MonthlyEvent::MonthlyEvent> event = service && service->Enabled() ? service->CurrentEvent() : nullptr;
  // Another event in its place, or the same one in another state, counts as inactive.
  return event && event->Id() == monthlyEventId && event->State() == MonthlyEvent::MonthlyEventState::Active;
}
void Inactive::Init() {
  // Without a service there is nothing to listen to, but IsConditionMet still works and sees the
  // event as inactive.
  if (!The::MonthlyEventService()) return;
  listens_.To<&Inactive::OnCurrentEventChanged>(The::MonthlyEventService()->OnCurrentEventChanged(), this);
  // Takes the state at the start, so that the end of an event already running is noticed as a
  // change.
  _wasActive = IsEventActive();
}
void Inactive::OnCurrentEventChanged() {
  bool isActive = IsEventActive();
  // Raises only on the step from active to inactive; inactive to inactive stays silent. The
  // exchange comes first so that the new state is stored in either case.
  if (std::exchange(_wasActive, isActive) && !isActive) OnConditionIsMet();
}
// Also met before the event has begun, since only the present state counts. An empty ID is not
// met.
bool Inactive::IsConditionMet() const { return !monthlyEventId.empty() && !IsEventActive(); }

// ---- Checker ----

void ReactiveConditionsChecker::Enable() {
  // A second call would subscribe again and report each signal twice.
  if (std::exchange(_isEnabled, true)) return;
  for (const Ref<ReactiveConditionBase>& condition : _reactiveConditions) {
    listens_.To<&ReactiveConditionsChecker::OnConditionIsMet>(condition->OnConditionIsMet, this);
  }
  // Conditions may be met already and would then raise nothing new, so the present state is
  // reported at once. Both signals can come out of one call.
  if (CheckAnyConditionIsMet()) OnAnyConditionIsMet();
  if (CheckAllConditions()) OnAllConditionsAreMet();
}
void ReactiveConditionsChecker::Disable() {
  // Does nothing unless enabled; resetting the flag lets Enable subscribe and check anew.
  if (std::exchange(_isEnabled, false)) Dispose();
}
// Drops the subscriptions and nothing else; the flag is left to Enable and Disable.
void ReactiveConditionsChecker::Dispose() { listens_.Clear(); }
bool ReactiveConditionsChecker::CheckAnyConditionIsMet() const {
  // Without this, an empty list would give false here and true in CheckAllConditions; the
  // configured value makes both agree.
  if (_reactiveConditions.empty()) return _valueIfNoConditionsAreSpecified;
  return std::ranges::any_of(_reactiveConditions,
                             [](const auto& condition) { return condition->IsConditionMet(); });
}
bool ReactiveConditionsChecker::CheckAllConditions() const {
  if (_reactiveConditions.empty()) return _valueIfNoConditionsAreSpecified;
  return std::ranges::all_of(_reactiveConditions,
                             [](const auto& condition) { return condition->IsConditionMet(); });
}
void ReactiveConditionsChecker::OnConditionIsMet() {
  // The signal itself is proof enough for "any", but "all" has to ask each condition. With three
  // conditions of which two are met, the signal of the third reports both.
  OnAnyConditionIsMet();
  if (CheckAllConditions()) OnAllConditionsAreMet();
}

}  // namespace Ortavia::Velodash
