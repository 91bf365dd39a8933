// How far the player comes in the season pass and the daily quests, and with his cars.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/BattlePassEvents.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"

namespace Ortavia::Analytics::Velodash {

// Quest completions go into the profile; the chest reward goes out as an event.
class AnalyticDailyQuestService final : public EventService {
 public:
  explicit AnalyticDailyQuestService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void HandleDailyQuestCompleted(const Ortavia::Velodash::ActiveQuestData&);
  void HandleDailyQuestsChestRewardReceived(const Ortavia::Velodash::RewardItem& rewardItem);
};

// Keeps the pass fields of the analytic profile in step with the game and reports completed stages
// and collected rewards.
class AnalyticBattlePassService final : public EventService {
 public:
  explicit AnalyticBattlePassService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  // The amount is ignored because UpdateData reads the total experience from the player's data.
  void HandleBattlePassExperienceAmountChanged(int) { UpdateData(); }
  void HandleBattlePassStageCompleted(int stage, bool hasPremium,
                                      Ortavia::Velodash::EBattlePassExpIncomeSource incomeSource);
  // Sets the flag directly, without asking the season. The next UpdateData overwrites it with what
  // the season says.
  void HandleBattlePassPremiumPurchased() { Profile().isBattlePassActivated = true; }
  void HandleBattlePassRewardCollected(int stage, bool hasPremium,
                                       const Ortavia::Velodash::BattlePassPrizeSettings& prize);
  // Takes no arguments, so it can serve several pass events and be called by other handlers.
  void UpdateData();
};

// Keeps no state of its own; each event is built from its arguments and the car's current data.
class AnalyticCarService final : public EventService {
 public:
  explicit AnalyticCarService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  void HandleCarTierLevelUpgraded(int carId, int carTier);
  void HandleCarSpecUpgraded(int carId, Ortavia::Velodash::ESpec spec, int level);
};

}  // namespace Ortavia::Analytics::Velodash
