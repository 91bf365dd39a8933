// The moments at which players may like to be asked for notifications.
#pragma once

#include "Sources/game/SoftNotifications/TriggerHandler.h"
#include "engine/core/Subscriptions.h"

namespace engine::sdk {
struct SoldProduct;
}

namespace Ortavia::Velodash {

struct RewardItem;
struct StartingLevelInfo;

class TriggerBase : public engine::Object, public ITriggerImplementation {
 public:
  SoftNotificationTriggerType TriggerType() const final { return type_; }
  bool IsUnique() const final { return isUnique_; }
  TriggeredEvent& Triggered() final { return triggered_; }
  void Dispose() final { listens_.Clear(); }

 protected:
  explicit TriggerBase(SoftNotificationTriggerType type, bool isUnique = true)
      : type_(type), isUnique_(isUnique) {}
  void Trigger() { triggered_(engine::Ref<ITriggerImplementation>(this)); }
  engine::GuardedSubscriptions listens_;

 private:
  const SoftNotificationTriggerType type_;
  const bool isUnique_;
  TriggeredEvent triggered_;
};

/// After a special mission, whether it was won or lost.
class SpecialMissionCompleteTrigger final : public TriggerBase {
 public:
  SpecialMissionCompleteTrigger();

 private:
  void OnSpecialLevelStarting(const StartingLevelInfo&) { isSpecialLevelStarted_ = true; }
  void OnLevelCompleted(bool);
  bool isSpecialLevelStarted_ = false;
};

/// When there is nothing left to do today.
class DailyQuestTrigger final : public TriggerBase {
 public:
  DailyQuestTrigger();

 private:
  void OnChestRewardReceived(const RewardItem&);
};

/// Not for what the store makes good while the game starts.
class AfterAnyPurchaseTrigger final : public TriggerBase {
 public:
  AfterAnyPurchaseTrigger();

 private:
  void OnStartScreenShowing() { wasStartScreenShown_ = true; }
  void OnStoreProductPurchased(const engine::sdk::SoldProduct&);
  bool wasStartScreenShown_ = false;
};

/// When a live event has nothing more to give.
class LiveopsFinalRewardTrigger final : public TriggerBase {
 public:
  LiveopsFinalRewardTrigger();

 private:
  void HandleFinalRewardClaimed() { Trigger(); }
};

/// After so many races, again and again.
class LevelProgressTrigger final : public TriggerBase {
 public:
  explicit LevelProgressTrigger(int numberOfLevels);
  void SetNumberOfLevels(int numberOfLevels) { numberOfLevels_ = numberOfLevels; }

 private:
  void OnLevelCompleted(bool);
  int numberOfLevels_;
};

}  // namespace Ortavia::Velodash
