// The race that goes on, as its cars and the track see it.
#pragma once

#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

enum class EGameDifficultyLevel : int;
class CollectableCurrencySequenceManager;

/// Each level is one.
class Race : public engine::Object {
 public:
  Race();
  /// Unset between levels.
  static const engine::Ref<Race>& Current() { return *current_; }

  virtual EGameDifficultyLevel Difficulty() const = 0;
  /// A drive with a job, without others.
  virtual bool IsMission() const { return false; }
  bool IsStarted() const { return isStarted_; }
  bool IsCompleted() const { return isCompleted_; }
  // Inside the class this method hides the type of the same name, hence the Velodash:: before the
  // type.
  const engine::Ref<Velodash::CarsRaceDataUpdateSystem>& CarsRaceDataUpdateSystem() const {
    return _carsRaceDataUpdateSystem;
  }
  const engine::Ref<Velodash::CollectableCurrencySequenceManager>& CollectableCurrencySequenceManager()
      const {
    return _collectableCurrencySequenceManager;
  }
  // This and the next two methods go straight to the update system, so they may be called only
  // once a derived class has set it.
  int PlayerCarPlaceInRace() const { return _carsRaceDataUpdateSystem->PlayerCarPlace(); }
  // The next update takes this as the player's previous place and may move it again, as far as
  // clear leads demand.
  void SetPlayerCarPlaceInRace(int place) { _carsRaceDataUpdateSystem->SetPlayerCarPlace(place); }
  const engine::Map<int, int>& CarIDToCarPlaceInRaceMap() const {
    return _carsRaceDataUpdateSystem->CarIDToCarPlaceMap();
  }

 protected:
  // One for all races. This class only reads it, so setting and clearing it is left to derived
  // classes.
  inline static engine::Static<engine::Ref<Race>> current_;
  engine::Ref<Velodash::CarsRaceDataUpdateSystem> _carsRaceDataUpdateSystem;
  bool isStarted_ = false, isCompleted_ = false;

 private:
  const engine::Ref<Velodash::CollectableCurrencySequenceManager> _collectableCurrencySequenceManager;
};

}  // namespace Ortavia::Velodash
