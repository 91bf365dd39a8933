// A regular race: from the start to what it earns.
#pragma once

#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/Level/Level.h"

namespace Ortavia::Velodash {

class CollectableCurrencySequenceManager;
class IdleStateTutorialActivator;
class LevelConfig;
class SecretBoxManager;

class RaceModeLevel final : public Level {
 public:
  explicit RaceModeLevel(engine::Ref<LevelConfig> levelConfig);
  int LapsNumber() const override;
  const engine::Ref<Velodash::CollectableCurrencySequenceManager>& CollectableCurrencySequenceManager()
      const {
    return _collectableCurrencySequenceManager;
  }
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
  void OnCurrencyCollected(double amount) { collectedCurrency_ += amount; }

  const engine::Ref<LevelConfig> levelConfig;
  const engine::Ref<Velodash::CollectableCurrencySequenceManager> _collectableCurrencySequenceManager;
  const engine::Ref<SecretBoxManager> _secretBoxManager;
  engine::Ref<IdleStateTutorialActivator> tutorial_;
  double collectedCurrency_ = 0;  // on the track; paid with the prize
};

}  // namespace Ortavia::Velodash
