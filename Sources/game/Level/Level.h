// The race, or whatever goes on in a loaded level.
#pragma once

#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "Sources/game/Race/Race.h"
#include "engine/core/Static.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class IdleStateTutorialActivator;
class LevelConfig;
class PlayerCarActor;
class RaceModeCameraBehavioursController;
class SpecialLevelConfig;

class Level : public Race {
 public:
  /// Unset between levels.
  static engine::Ref<Level> Current() { return engine::As<Level>(Race::Current()); }
  /// Begins a race on the track that is loaded.
  static void Start(const engine::Ref<LevelConfig>& levelConfig);
  /// The same for a mission, of the kind that its mode says.
  static void Start(const engine::Ref<SpecialLevelConfig>& specialLevelConfig);
  static void ClearCurrentLevelIfAny();

  virtual int LapsNumber() const = 0;
  EGameDifficultyLevel Difficulty() const override;
  /// Ends it, whatever goes on.
  void Clear();

 protected:
  virtual void Start();
  virtual void OnLevelClearing();
  /// Shows the screens that follow; the next level is loaded when they have ended.
  void StartCompleteLevelUIScreenFlow(const engine::Ref<CompletedLevelUIScreenFlow>& flow);

  // The player's drive: the camera and the input wait for its begin, the camera goes to the finish and
  // `after` is called when it has arrived, and at last both are let go. Who ends it somewhere else is seen
  // driving away.
  void PrepareDrive();
  void EndDrive(const engine::Action<>& after, bool isAtFinish = true);
  void LeaveDrive();

  /// On the track. It is paid at the end.
  int CollectedCurrency() const;

  engine::Ref<RaceModeCameraBehavioursController> raceModeCameraBehavioursController;

 private:
  void OnCurrencyCollected(double amount) { collectedCurrency_ += amount; }
  static void Begin(const engine::Ref<Level>& level);
  void DisposeCameras();
  void OnCompletedLevelUIScreenFlowCompleted();

  engine::Ref<ICompletedLevelUIScreenFlowStopHandler> CompletedLevelUIScreenFlowStopHandler;
  engine::Ref<IdleStateTutorialActivator> tutorial_;
  double collectedCurrency_ = 0;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash
