/*
 * Turns game events into triggers for a notification request. Each constructor subscribes its own
 * handlers through listens_, which Dispose clears, and a handler that finds its condition met
 * calls Trigger to raise the shared event. Some triggers need two events in order, and keep a flag
 * between them. Only the level progress trigger is made as not unique, so it can count repeatedly.
 */
#include "Sources/game/SoftNotifications/Triggers.h"

#include "Sources/game/DailyQuests/DailyQuestsManager.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/LiveEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"

namespace Ortavia::Velodash {

using Type = SoftNotificationTriggerType;

SpecialMissionCompleteTrigger::SpecialMissionCompleteTrigger() : TriggerBase(Type::special_mission_cooldown) {
  using This = SpecialMissionCompleteTrigger;
  listens_.To<&This::OnSpecialLevelStarting>(The::LevelEvents()->SpecialLevelStarting, this);
  listens_.To<&This::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}
void SpecialMissionCompleteTrigger::OnLevelCompleted(bool) {
  // The flag is read and cleared in one step, so an ordinary level completed after the special one
  // doesn't trigger again.
  if (std::exchange(isSpecialLevelStarted_, false)) Trigger();
}

DailyQuestTrigger::DailyQuestTrigger() : TriggerBase(Type::daily_tasks_cooldown) {
  listens_.To<&DailyQuestTrigger::OnChestRewardReceived>(The::DailyEvents()->DailyQuestsChestRewardReceived,
                                                         this);
}
void DailyQuestTrigger::OnChestRewardReceived(const RewardItem&) {
  const DailyQuestsPlayerData& quests = The::PlayerProfile()->DailyQuestsPlayerData();
  // The chest event alone is not enough: the quests and the daily chest must all be collected, and
  // no reset of the list may be on offer, since that would give the player more to do.
  if (quests.AreAllQuestsCollected() && quests.isDailyChestCollected &&
      !The::DailyQuestsManager()->IsResetQuestsListAvailable())
    Trigger();
}

AfterAnyPurchaseTrigger::AfterAnyPurchaseTrigger() : TriggerBase(Type::after_any_purchase) {
  using This = AfterAnyPurchaseTrigger;
  listens_.To<&This::OnStartScreenShowing>(The::ApplicationEvents()->StartScreenShowing, this);
  listens_.To<&This::OnStoreProductPurchased>(The::StoreEvents()->StoreProductPurchased, this);
}
void AfterAnyPurchaseTrigger::OnStoreProductPurchased(const engine::sdk::SoldProduct&) {
  // Purchases reported before the first start screen are passed over; the flag is never cleared,
  // so every later one counts.
  if (wasStartScreenShown_) Trigger();
}

LiveopsFinalRewardTrigger::LiveopsFinalRewardTrigger() : TriggerBase(Type::live_ops_final_reward) {
  listens_.To<&LiveopsFinalRewardTrigger::HandleFinalRewardClaimed>(
      The::LiveEvents()->LiveOpsEventFinalRewardClaimed, this);
}

LevelProgressTrigger::LevelProgressTrigger(int numberOfLevels)
    : TriggerBase(Type::level_progress, false), numberOfLevels_(numberOfLevels) {
  listens_.To<&LevelProgressTrigger::OnLevelCompleted>(The::LevelEvents()->LevelCompleted, this);
}
void LevelProgressTrigger::OnLevelCompleted(bool) {
  const int completed = The::PlayerProfile()->CompletedRegularAndBossLevelsCount();
  // With 5 levels, a count of 10 leaves no remainder and triggers, while 7 leaves 2 and doesn't.
  // Zero is handled apart, because a remainder by zero is undefined.
  if (numberOfLevels_ == 0 ? completed == 0 : completed % numberOfLevels_ == 0) Trigger();
}

}  // namespace Ortavia::Velodash
