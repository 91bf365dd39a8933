// The race, or whatever goes on in a loaded level.
#pragma once

#include "Sources/game/Level/CarsRaceDataUpdateSystem.h"
#include "Sources/game/Level/CompletedLevelUIScreenFlow.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

class CollectableCurrencySequenceManager;
class IdleStateTutorialActivator;
class LevelConfig;
class PlayerCarActor;
class RaceModeCameraBehavioursController;
class SpecialLevelConfig;

class Level : public engine::Object {
 public:
  Level();
  /// Unset between levels.
  static const engine::Ref<Level>& Current() { return *current_; }
  /// Begins a race on the track that is loaded.
  static void Start(const engine::Ref<LevelConfig>& levelConfig);
  /// The same for a mission, of the kind that its mode says.
  static void Start(const engine::Ref<SpecialLevelConfig>& specialLevelConfig);
  static void ClearCurrentLevelIfAny();

  virtual int LapsNumber() const = 0;
  /// Ends it, whatever goes on.
  void Clear();

  bool IsStarted() const { return isStarted_; }
  bool IsCompleted() const { return isCompleted_; }
  const engine::Ref<Velodash::CarsRaceDataUpdateSystem>& CarsRaceDataUpdateSystem() const {
    return _carsRaceDataUpdateSystem;
  }
  const engine::Ref<Velodash::CollectableCurrencySequenceManager>& CollectableCurrencySequenceManager()
      const {
    return _collectableCurrencySequenceManager;
  }
  int PlayerCarPlaceInRace() const { return _carsRaceDataUpdateSystem->PlayerCarPlace(); }
  void SetPlayerCarPlaceInRace(int place) { _carsRaceDataUpdateSystem->SetPlayerCarPlace(place); }
  const engine::Map<int, int>& CarIDToCarPlaceInRaceMap() const {
    return _carsRaceDataUpdateSystem->CarIDToCarPlaceMap();
  }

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

  inline static engine::Static<engine::Ref<Level>> current_;
  engine::Ref<Velodash::CarsRaceDataUpdateSystem> _carsRaceDataUpdateSystem;
  engine::Ref<ICompletedLevelUIScreenFlowStopHandler> CompletedLevelUIScreenFlowStopHandler;
  const engine::Ref<Velodash::CollectableCurrencySequenceManager> _collectableCurrencySequenceManager;
  engine::Ref<IdleStateTutorialActivator> tutorial_;
  double collectedCurrency_ = 0;
  bool isStarted_ = false, isCompleted_ = false;
};

}  // namespace Ortavia::Velodash
