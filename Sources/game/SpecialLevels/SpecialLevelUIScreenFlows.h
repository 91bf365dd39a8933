// What follows a mission.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "Sources/game/SpecialLevels/SpecialLevelRewards.h"

namespace Ortavia::Velodash {

/// Its chests.
class CompletedSpecialLevelUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  /// Gives what the first one holds: who ends the game before he opens it has won it all the same.
  explicit CompletedSpecialLevelUIScreenFlow(engine::Ref<SpecialLevelConfig> specialLevelConfig);

 protected:
  void Show() override;

 private:
  const engine::Ref<SpecialLevelConfig> specialLevelConfig_;
  SpecialLevelChestRewardResolver chests_;
  std::optional<RewardItem> firstReward_;
};

/// The same mission again, or back to the races: then it counts as played.
class FailedSpecialLevelUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data {
    engine::Ref<Velodash::SpecialLevelConfig> SpecialLevelConfig;
    int TargetsLeft = 0;
  };
  /// `window`: a SpecialLevelFailedScreenUIBase.
  FailedSpecialLevelUIScreenFlow(const engine::TypeInfo& window, Data data)
      : window_(window), data_(std::move(data)) {}

 protected:
  void Show() override;

 private:
  void OnRetry();
  void OnContinue();

  const engine::TypeInfo& window_;
  const Data data_;
};

}  // namespace Ortavia::Velodash
