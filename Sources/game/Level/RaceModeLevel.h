// A regular race: from the start to what it earns.
#pragma once

#include "Sources/game/Level/Level.h"

namespace Ortavia::Velodash {

class CollectableCurrencySequenceManager;
class IdleStateTutorialActivator;
class LevelConfig;
class RaceModeCameraBehavioursController;

/// Gives what a race earns. A multiplier of -1: none applied.
class RaceRewardHandler final : public engine::Object {
 public:
  RaceRewardHandler(bool isDailyChallengeActive, bool isLeaderboardActive)
      : _isDailyChallengeActive(isDailyChallengeActive), _isLeaderboardActive(isLeaderboardActive) {}
  void AddCurrency(int amount, int carBonusMultiplierApplied);
  void AddStars(int amount, int carBonusMultiplierApplied);

 private:
  const bool _isDailyChallengeActive, _isLeaderboardActive;
};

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
  void DisposeCameras();
  void OnCurrencyCollected(double amount) { collectedCurrency_ += amount; }

  const engine::Ref<LevelConfig> levelConfig;
  const engine::Ref<Velodash::CollectableCurrencySequenceManager> _collectableCurrencySequenceManager;
  engine::Ref<RaceModeCameraBehavioursController> raceModeCameraBehavioursController;
  engine::Ref<IdleStateTutorialActivator> tutorial_;
  double collectedCurrency_ = 0;  // on the track; paid with the prize
};

}  // namespace Ortavia::Velodash
