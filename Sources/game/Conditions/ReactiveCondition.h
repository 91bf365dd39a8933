// Rules about the player's progress that tell when they come true.
#pragma once

#include <string>
#include <vector>

#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "engine/core/Callback.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

// Works in three steps: a derived class fills listens_ in Init(), its handlers react to game
// events by calling RaiseWhenMet(), and that asks IsConditionMet() before telling anyone. A new
// condition therefore needs only the right events and a test of the present state.
class ReactiveConditionBase : public engine::Object {
 public:
  engine::Event<> OnConditionIsMet;
  /// Starts to listen, until Dispose().
  virtual void Init() = 0;
  // An override with more to tear down has to call this one too, or the handlers in listens_ stay
  // connected.
  virtual void Dispose() { listens_.Clear(); }
  virtual bool IsConditionMet() const = 0;

 protected:
  // Nothing here remembers that the condition was told before: while it stays true, each further
  // call raises the event again, so listeners must bear repeats.
  void RaiseWhenMet() {
    if (IsConditionMet()) OnConditionIsMet();
  }
  engine::Subscriptions listens_;
  REFLECTED(ReactiveConditionBase);
};

/// One that counts to a number.
class IQuantifiableCondition {
 public:
  virtual int RequiredAmount() const = 0;

 protected:
  // Protected and not virtual, so that nobody can delete a condition through this interface; it is
  // owned as a ReactiveConditionBase.
  ~IQuantifiableCondition() = default;
};

struct ReactiveConditionWrapper {
  engine::Ref<ReactiveConditionBase> condition;  // may be unset
  REFLECTED(ReactiveConditionWrapper);
};

/// Never tells by itself: ask it.
class BattlePassSeasonIsActiveReactiveCondition final : public ReactiveConditionBase {
 public:
  int battlePassSeasonIndex = 0;
  void Init() override {}
  bool IsConditionMet() const override;
  REFLECTED(BattlePassSeasonIsActiveReactiveCondition);
};

class CarTierReactiveCondition final : public ReactiveConditionBase {
 public:
  int carID = 0;
  bool requiresMaxTier = true;  // and all specs full
  int requiredTier = 0;         // one above the last means the same
  void Init() override;
  bool IsConditionMet() const override;

 private:
  // The arguments are dropped in all three handlers: an event about another car also leads to a
  // check, and the answer rests on IsConditionMet() alone.
  void OnItemUnlocked(int, EUnlockableItemType) { RaiseWhenMet(); }
  void OnTierUpgraded(int, int) { RaiseWhenMet(); }
  void OnSpecUpgraded(int, ESpec, int) { RaiseWhenMet(); }
  REFLECTED(CarTierReactiveCondition);
};

class ItemIsReceivedReactiveCondition final : public ReactiveConditionBase {
 public:
  EUnlockableItemType itemType{};
  int itemID = 0;
  void Init() override;
  bool IsConditionMet() const override;

 private:
  void OnItemReceived(int id, EUnlockableItemType type, EUnlockSource source, EItemUnlockCurrencySource);
  REFLECTED(ItemIsReceivedReactiveCondition);
};

class ItemUnlockAmountReactiveCondition final : public ReactiveConditionBase, public IQuantifiableCondition {
 public:
  std::vector<EUnlockableItemType> itemTypes;
  // Must fit into an int, because RequiredAmount() casts it.
  uint32_t requiredCount = 1;
  int RequiredAmount() const override { return int(requiredCount); }
  void Init() override;
  bool IsConditionMet() const override;

 private:
  void OnItemUnlocked(int id, EUnlockableItemType type);
  // Received and unlocked items share one path from here on; where the item came from and what
  // paid for it play no part.
  void OnItemReceived(int id, EUnlockableItemType type, EUnlockSource, EItemUnlockCurrencySource) {
    OnItemUnlocked(id, type);
  }
  REFLECTED(ItemUnlockAmountReactiveCondition);
};

class ItemUnlockedReactiveCondition final : public ReactiveConditionBase {
 public:
  EUnlockableItemType itemType{};
  int itemID = 0;
  void Init() override;
  bool IsConditionMet() const override;

 private:
  void OnItemUnlocked(int, EUnlockableItemType) { RaiseWhenMet(); }
  REFLECTED(ItemUnlockedReactiveCondition);
};

class LeaderboardAchievementsReactiveCondition final : public ReactiveConditionBase,
                                                       public IQuantifiableCondition {
 public:
  std::vector<EAchievementType> achievementTypes;
  uint32_t requiredCount = 1;
  int RequiredAmount() const override { return int(requiredCount); }
  void Init() override;
  bool IsConditionMet() const override;

 private:
  void OnAchievementsChanged() { RaiseWhenMet(); }
  REFLECTED(LeaderboardAchievementsReactiveCondition);
};

/// Once, when that event ends.
class MonthlyEventInactiveStopCondition final : public ReactiveConditionBase {
 public:
  std::string monthlyEventId;
  void Init() override;
  bool IsConditionMet() const override;

 private:
  bool IsEventActive() const;
  void OnCurrentEventChanged();
  // Kept between calls because the end of an event is a change, while IsEventActive() can only
  // tell how things stand now.
  bool _wasActive = false;
  REFLECTED(MonthlyEventInactiveStopCondition);
};

/// Watches conditions that their owner has started.
class ReactiveConditionsChecker : public engine::Object {
 public:
  using Conditions = std::vector<engine::Ref<ReactiveConditionBase>>;
  // Takes the list by value and moves it in. Both members are const, so another set of conditions
  // needs another checker.
  ReactiveConditionsChecker(Conditions reactiveConditions, bool valueIfNoConditionsAreSpecified)
      : _reactiveConditions(std::move(reactiveConditions)),
        _valueIfNoConditionsAreSpecified(valueIfNoConditionsAreSpecified) {}
  // Dispose() isn't virtual, so this runs the checker's own one, also when the owner has called it
  // before; it has to bear a second call.
  ~ReactiveConditionsChecker() override { Dispose(); }

  // Subscribe before Enable(), which may raise these during the call; who comes later misses that.
  engine::Event<> OnAllConditionsAreMet, OnAnyConditionIsMet;

  /// Tells at once what holds already.
  void Enable();
  void Disable();
  void Dispose();
  bool CheckAnyConditionIsMet() const;
  bool CheckAllConditions() const;

 private:
  void OnConditionIsMet();
  const Conditions _reactiveConditions;
  const bool _valueIfNoConditionsAreSpecified;
  // Off at first, so that a new checker can be given its listeners before it is enabled.
  bool _isEnabled = false;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
