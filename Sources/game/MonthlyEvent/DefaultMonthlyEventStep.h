// A step of a season, with its reward.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEventConfigData.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash::MonthlyEvent {

enum class DefaultMonthlyEventStepState : int {
  Locked = 0,
  Unlocked = 1,  // reached, but its reward still waits
  Completed = 2,
};

struct DefaultMonthlyStepData {
  int state = 0, stepIndex = 0;
  bool operator==(const DefaultMonthlyStepData&) const = default;
  REFLECTED(DefaultMonthlyStepData);
};

/// Tokens and rewards are the business of whoever unlocks and collects it.
class DefaultMonthlyEventStep final : public engine::Object {
 public:
  DefaultMonthlyEventStep(engine::Ref<DefaultMonthlyEventConfigData> eventConfig, int stepIndex);

  const DefaultMonthlyEventStepConfig& Config() const {
    return _eventConfig->stepsConfigs[size_t(stepIndex_)];
  }
  int StepIndex() const { return stepIndex_; }
  DefaultMonthlyEventStepType StepType() const { return Config().stepType; }
  int RequiredTokens() const { return std::max(Config().requiredTokens, 0); }
  bool IsFirst() const { return StepType() == DefaultMonthlyEventStepType::First; }
  bool IsRepeatable() const { return StepType() == DefaultMonthlyEventStepType::Repeatable; }
  /// A lootbox is rolled each time.
  RewardItem GetRewardItem() const { return _eventConfig->GetRewardItemForStep(Config()); }

  DefaultMonthlyEventStepState State() const { return state_; }
  bool IsLocked() const { return state_ == DefaultMonthlyEventStepState::Locked; }
  bool CanCollect() const { return state_ == DefaultMonthlyEventStepState::Unlocked; }
  engine::Event<const engine::Ref<DefaultMonthlyEventStep>&> OnStateChanged;

  bool TryUnlock(int availableTokens);
  /// A repeatable one is locked again.
  bool TryCollect();
  // Without a word to anybody.
  void Reset();
  DefaultMonthlyStepData ToData() const { return {int(state_), stepIndex_}; }
  void FromData(const DefaultMonthlyStepData& data);

 private:
  void SetState(DefaultMonthlyEventStepState state);

  const engine::Ref<DefaultMonthlyEventConfigData> _eventConfig;
  const int stepIndex_;
  DefaultMonthlyEventStepState state_{};
};

}  // namespace Ortavia::Velodash::MonthlyEvent
