// Three quests at a time, what they give, and the prizes for doing all of them.
#pragma once

#include "Sources/game/PlayerProfile/Records/DailyQuestsPlayerData.h"
#include "Sources/game/Services/Service.h"
#include "Sources/game/Time/PeriodicFeature.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia::Velodash {

class DailyQuestConfig;
class QuestTrackerBase;

/// All it must remember lies in the profile's DailyQuestsPlayerData.
class DailyQuestsManager final : public PeriodicFeature, public IViewExecutor {
 public:
  static constexpr size_t MaxAvailableQuests = 3, NumberOfCardsInDeck = 9;
  using Quests = std::vector<engine::Ref<ActiveQuestData>>;

  engine::Event<> DailyQuestsTimeWasSynced;
  engine::Event<> RewardsWereReplaced;  // since the player got an item of theirs elsewhere

  explicit DailyQuestsManager(engine::Ref<UnixTimeProvider> unixTimeProvider);
  void Dispose() override;

  static bool IsDailyQuestsEnabled();
  /// And the player has come far enough.
  static bool IsDailyQuestsAvailable();
  bool IsDailyQuestsTimeInSync() const { return IsTimeInSync(); }

  const Quests& CurrentQuests() const;
  int64_t TimeLeftToCurrentQuestsReset() const;  // seconds
  /// The player may have a new list for an ad.
  bool IsResetQuestsListAvailable() const;
  /// He has watched it: the new list comes with the next check.
  void ReduceTimer();

  bool IsAnyNotViewedQuest() const;
  void SetQuestsViewed();
  bool IsAnyQuestAvailableToCollectReward() const;
  /// Nothing for a quest that isn't completed, or was claimed before.
  void ClaimCompletedQuestReward(int questID);

  // Both give at any time: their buttons wait until it is due.
  /// None when the config has nothing for the player.
  std::optional<RewardItem> OpenDailyChest();
  struct DailyDeck {
    std::vector<RewardItem> cards;  // nine
    std::optional<RewardItem> selectedReward;
  };
  DailyDeck OpenDailyDeck();
  bool IsDailyDeckReadyToCollect() const;

  // The window that tells of quests once.
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
  bool HasToExplain() const override;

 private:
  bool IsAvailable() const override { return IsDailyQuestsAvailable(); }
  int64_t PeriodLength() const override;
  int64_t TimeLeft() const override { return TimeLeftToCurrentQuestsReset(); }
  void BeginPeriod(int64_t currentTime) override;
  void ResumePeriod() override;
  void OnTimeWasSynced() override { DailyQuestsTimeWasSynced(); }

  void StartTracking(const engine::Ref<ActiveQuestData>& quest, const DailyQuestConfig& config);
  void StopTracking();
  void ReplaceOwnedRewards();
  std::vector<engine::Ref<QuestTrackerBase>> questTrackers;
  engine::Subscriptions listens_;
};

SERVICE(DailyQuestsManager, DailyQuestsManager);

}  // namespace Ortavia::Velodash
