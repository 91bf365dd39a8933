// A regular race: from the start to what it earns.
#pragma once

#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/Level/Level.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class LevelConfig;
class SecretBoxManager;

class RaceModeLevel final : public Level {
 public:
  explicit RaceModeLevel(engine::Ref<LevelConfig> levelConfig);
  int LapsNumber() const override;
  static int GetCurrencyRewardAmountInCommonRace(int place);

 protected:
  void Start() override;
  void OnLevelClearing() override;

 private:
  void ShowRaceScreen();
  void ApplyBoosters();
  void OnPlayerFinished();
  void Complete();
  void OnCommonRaceLevelCompleted(bool isPlayerWon);
  void OnBossLevelCompleted(bool isPlayerWon);
  /// All that follows a race, one after another. `results` knows the same data.
  void StartCompleteLevelUIScreenFlowWithSecretBox(
      const engine::Ref<CompletedLevelUIScreenFlow>& results,
      const engine::Ref<CompletedLevelCarUpgradeUIScreenFlow::Data>& data);
  void BuildSecretBoxQueue(QueueUIScreenFlow& queue);

  const engine::Ref<LevelConfig> levelConfig;
  const engine::Ref<SecretBoxManager> _secretBoxManager;
  bool hasCaughtPrize_ = false;  // on the road; it is seen after the race
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
