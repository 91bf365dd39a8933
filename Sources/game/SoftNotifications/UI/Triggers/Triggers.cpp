/*
 * Watches the events of the one EventManager for moments that suit a notification request. Each
 * trigger subscribes in its constructor and calls Trigger once its own condition holds, which
 * passes it on to whoever subscribed to Triggered. State between events is at most a single flag;
 * the rest is read from the player profile when an event arrives.
 */
#include "Sources/game/SoftNotifications/UI/Triggers/Triggers.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"

namespace Ortavia::Velodash {

using Type = SoftNotificationTriggerType;

SpecialMissionCompleteTrigger::SpecialMissionCompleteTrigger() : TriggerBase(Type::special_mission_cooldown) {
  using This = SpecialMissionCompleteTrigger;
  listens_.To<&This::OnSpecialLevelStarting>(The::EventManager()->SpecialLevelStarting, this);
  listens_.To<&This::OnLevelCompleted>(The::EventManager()->LevelCompleted, this);
}
void SpecialMissionCompleteTrigger::OnLevelCompleted(bool) {
  // Only the first completed level after a special start triggers, because the exchange clears the
  // flag while reading it.
  if (std::exchange(isSpecialLevelStarted_, false)) Trigger();
}

DailyQuestTrigger::DailyQuestTrigger() : TriggerBase(Type::daily_tasks_cooldown) {
  listens_.To<&DailyQuestTrigger::OnChestRewardReceived>(The::EventManager()->DailyQuestsChestRewardReceived,
                                                         this);
}
void DailyQuestTrigger::OnChestRewardReceived(const RewardItem&) {
  const DailyQuestsPlayerData& quests = The::PlayerProfile()->DailyQuestsPlayerData();
  // An empty quest list also gives true here, so then the chest flag and the reset check alone
  // decide.
  const bool areAllCollected = std::ranges::all_of(quests.activeQuestsData, &ActiveQuestData::isCollected);
  if (areAllCollected && quests.isDailyChestCollected &&
      !The::DailyQuestsManager()->IsResetQuestsListAvailable())
    Trigger();
}

AfterAnyPurchaseTrigger::AfterAnyPurchaseTrigger() : TriggerBase(Type::after_any_purchase) {
  using This = AfterAnyPurchaseTrigger;
  listens_.To<&This::OnStartScreenShowing>(The::EventManager()->StartScreenShowing, this);
  listens_.To<&This::OnStoreProductPurchased>(The::EventManager()->StoreProductPurchased, this);
}
void AfterAnyPurchaseTrigger::OnStoreProductPurchased(const engine::sdk::SoldProduct&) {
  // Until the start screen has been shown once, a purchase event is ignored.
  if (wasStartScreenShown_) Trigger();
}

// The false marks this trigger as not unique, so it isn't entered among the used ones and can fire
// again at later levels.
LevelProgressTrigger::LevelProgressTrigger(int numberOfLevels)
    : TriggerBase(Type::level_progress, false), numberOfLevels_(numberOfLevels) {
  listens_.To<&LevelProgressTrigger::OnLevelCompleted>(The::EventManager()->LevelCompleted, this);
}
void LevelProgressTrigger::OnLevelCompleted(bool) {
  const int completed = The::PlayerProfile()->CompletedRegularAndBossLevelsCount();
  // For 3 levels, counts of 3, 6 and 9 trigger and 4 doesn't. The separate case for 0 keeps the
  // remainder from dividing by zero.
  if (numberOfLevels_ == 0 ? completed == 0 : completed % numberOfLevels_ == 0) Trigger();
}

}  // namespace Ortavia::Velodash
