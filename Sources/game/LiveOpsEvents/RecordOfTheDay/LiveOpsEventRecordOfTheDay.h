// Each day the player gathers stars and coins, and both win prizes.
#pragma once

#include "Sources/game/LiveOpsEvents/Core/LiveOpsEvent.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace Ortavia::Velodash {
class UIWindowParameters;
}

namespace Ortavia::Velodash::LiveOpsEvents {

/// What was claimed today, on this device. The counters are in the profile.
struct LiveOpsEventRecordOfTheDayLocalData {
  struct Claim {
    int Index = 0;  // of a prize on its ladder
    bool IsClaimed = false;
    bool operator==(const Claim&) const = default;
    REFLECTED(Claim);
  };
  // What was last reported of each ladder, and the seconds played by then.
  int LastStepsUnlockedIndex = -1, LastChestsUnlockedIndex = -1;
  float LastStepsUnlockedTime = 0, LastChestsUnlockedTime = 0;
  std::vector<Claim> StepsData, ChestsData;
  bool operator==(const LiveOpsEventRecordOfTheDayLocalData&) const = default;
  REFLECTED(LiveOpsEventRecordOfTheDayLocalData);
};

/// A ladder is named by what climbs it: DailyChallengeStars or DailyChallengeCoins. For others these throw a
/// RangeError. What is reached and not claimed on the day comes in a popup later, or for a press on its
/// widget, and the next day begins after it.
class LiveOpsEventRecordOfTheDay final : public LiveOpsEventWithPopup {
 public:
  LiveOpsEventRecordOfTheDay();

  const std::vector<RecordOfTheDayChest>& GetLadder(ECurrencyType currencyType) const;
  /// Of today.
  static int GetAmount(ECurrencyType currencyType);
  bool IsRewardClaimed(ECurrencyType currencyType, int index) const;
  /// The places of those that are reached and not claimed.
  std::vector<int> GetUnclaimedRewards(ECurrencyType currencyType) const;
  int GetAvailableRewardsCount() const;
  /// Once it is reached, and only once. `multiplicator`: of the amounts.
  void RewardCollect(ECurrencyType currencyType, int index, int multiplicator);
  /// The day is over with rewards left: they are due.
  bool WasActive() const { return !IsEventTriggered() && GetAvailableRewardsCount() > 0; }
  /// Gives all that is left. Ends with true once the window is gone, and with false if it is open already.
  engine::Task<bool> ShowFinishRewards();

  bool HasWidget() const override { return WasActive() || LiveOpsEventWithPopup::HasWidget(); }
  bool CanTriggerEvent() const override { return GetAvailableRewardsCount() == 0; }
  void CompleteEvent() override;
  void DeInitialize() override;
  const engine::TypeInfo& GetViewType() const override;
  engine::Task<bool> ExecuteView() override;
  bool HasToExplain() const override;

 protected:
  void InnerInitialize() override;
  void InnerTrigger() override;

 private:
  using LocalData = LiveOpsEventRecordOfTheDayLocalData;

  void CleanupEventData();
  void HandleLevelCompleteRewardCalculated();
  void ReportUnlocked(ECurrencyType currencyType, const char* funnelId, int& lastIndex, float& lastTime);

  LocalData _localData;
  engine::Weak<UIWindowParameters> finishRewards_;  // of the window, which holds this event
  RiruzuraVozav::Base::StructPlayerPrefsStorage<LocalData> storage_;
  engine::GuardedSubscriptions listens_;
};

}  // namespace Ortavia::Velodash::LiveOpsEvents
