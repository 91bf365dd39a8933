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
  const Ref<BattlePassManager>& battlePass = The::BattlePassManager();
  return battlePass && battlePassSeasonIndex >= battlePass->CurrentSeasonIndex() &&
         battlePass->IsBattlePassInProgressNoSync();
}

using Tier = CarTierReactiveCondition;
void Tier::Init() {
  Ref<ItemEvents> events = The::ItemEvents();
  events->ItemUnlocked.Subscribe<&Tier::OnItemUnlocked>(this);
  events->CarTierLevelUpgraded.Subscribe<&Tier::OnTierUpgraded>(this);
  events->CarSpecUpgraded.Subscribe<&Tier::OnSpecUpgraded>(this);
}
void Tier::Dispose() {
  Ref<ItemEvents> events = The::ItemEvents();
  events->ItemUnlocked.Unsubscribe<&Tier::OnItemUnlocked>(this);
  events->CarTierLevelUpgraded.Unsubscribe<&Tier::OnTierUpgraded>(this);
  events->CarSpecUpgraded.Unsubscribe<&Tier::OnSpecUpgraded>(this);
}
bool Tier::IsConditionMet() const {
  if (!UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, carID)) return false;
  int full = UpgradeCarHelper::GetCarTierLevelMax(carID) + 1;
  int tier = UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded(carID)
                 ? full
                 : UpgradeCarHelper::GetCarTierLevelCurrent(carID);
  return tier >= (requiresMaxTier ? full : std::max(requiredTier, 0));
}

using Received = ItemIsReceivedReactiveCondition;
void Received::Init() { The::ItemEvents()->ItemReceived.Subscribe<&Received::OnItemReceived>(this); }
void Received::Dispose() { The::ItemEvents()->ItemReceived.Unsubscribe<&Received::OnItemReceived>(this); }
void Received::OnItemReceived(int, EUnlockableItemType, EUnlockSource source, EItemUnlockCurrencySource) {
  if (source != EUnlockSource::SpecialOffer) RaiseWhenMet();
}
bool Received::IsConditionMet() const { return UnlockCommonHelper::IsReceived(itemType, itemID); }

using Amount = ItemUnlockAmountReactiveCondition;
void Amount::Init() {
  The::ItemEvents()->ItemUnlocked.Subscribe<&Amount::OnItemUnlocked>(this);
  The::ItemEvents()->ItemReceived.Subscribe<&Amount::OnItemReceived>(this);
}
void Amount::Dispose() {
  The::ItemEvents()->ItemUnlocked.Unsubscribe<&Amount::OnItemUnlocked>(this);
  The::ItemEvents()->ItemReceived.Unsubscribe<&Amount::OnItemReceived>(this);
}
void Amount::OnItemUnlocked(int, EUnlockableItemType type) {
  if (std::ranges::find(itemTypes, type) != itemTypes.end()) RaiseWhenMet();
}
bool Amount::IsConditionMet() const {
  uint32_t count = 0;
  for (EUnlockableItemType type : itemTypes) {
    count += uint32_t(The::PlayerProfile()->GetUnlockedItemData(type).UnlockedCount());
  }
  return count >= requiredCount;
}

using Unlocked = ItemUnlockedReactiveCondition;
void Unlocked::Init() { The::ItemEvents()->ItemUnlocked.Subscribe<&Unlocked::OnItemUnlocked>(this); }
void Unlocked::Dispose() { The::ItemEvents()->ItemUnlocked.Unsubscribe<&Unlocked::OnItemUnlocked>(this); }
bool Unlocked::IsConditionMet() const { return UnlockCommonHelper::IsUnlocked(itemType, itemID); }

using Achievements = LeaderboardAchievementsReactiveCondition;
void Achievements::Init() {
  The::PlayerProfile()->PlayerAccount().OnAchievementsChanged.Subscribe<&Achievements::OnAchievementsChanged>(
      this);
}
void Achievements::Dispose() {
  The::PlayerProfile()
      ->PlayerAccount()
      .OnAchievementsChanged.Unsubscribe<&Achievements::OnAchievementsChanged>(this);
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
  Ref<MonthlyEvent::MonthlyEvent> event = service && service->Enabled() ? service->CurrentEvent() : nullptr;
  return event && event->Id() == monthlyEventId && event->State() == MonthlyEvent::MonthlyEventState::Active;
}
void Inactive::Init() {
  if (!The::MonthlyEventService()) return;
  The::MonthlyEventService()->OnCurrentEventChanged().Subscribe<&Inactive::OnCurrentEventChanged>(this);
  _isSubscribed = true;
  _wasActive = IsEventActive();
}
void Inactive::Dispose() {
  if (std::exchange(_isSubscribed, false) && The::MonthlyEventService()) {
    The::MonthlyEventService()->OnCurrentEventChanged().Unsubscribe<&Inactive::OnCurrentEventChanged>(this);
  }
}
void Inactive::OnCurrentEventChanged() {
  bool isActive = IsEventActive();
  if (std::exchange(_wasActive, isActive) && !isActive) OnConditionIsMet();
}
bool Inactive::IsConditionMet() const { return !monthlyEventId.empty() && !IsEventActive(); }

// ---- Checker ----

void ReactiveConditionsChecker::Enable() {
  if (std::exchange(_isEnabled, true)) return;
  for (const Ref<ReactiveConditionBase>& condition : _reactiveConditions) {
    condition->OnConditionIsMet.Subscribe<&ReactiveConditionsChecker::OnConditionIsMet>(this);
  }
  if (CheckAnyConditionIsMet()) OnAnyConditionIsMet();
  if (CheckAllConditions()) OnAllConditionsAreMet();
}
void ReactiveConditionsChecker::Disable() {
  if (std::exchange(_isEnabled, false)) Dispose();
}
void ReactiveConditionsChecker::Dispose() {
  for (const Ref<ReactiveConditionBase>& condition : _reactiveConditions) {
    condition->OnConditionIsMet.Unsubscribe<&ReactiveConditionsChecker::OnConditionIsMet>(this);
  }
}
bool ReactiveConditionsChecker::CheckAnyConditionIsMet() const {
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
  OnAnyConditionIsMet();
  if (CheckAllConditions()) OnAllConditionsAreMet();
}

}  // namespace Ortavia::Velodash
