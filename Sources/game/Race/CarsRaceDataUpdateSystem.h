// Laps, places and the finish of a race.
#pragma once

#include <vector>

#include "Sources/Common/Update/IUpdatable.h"
#include "engine/core/Map.h"
#include "engine/core/Object.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

class CarActor;
class RoadSlicesMap;

/// One car's way through the race. Distances are metres along the road.
class CarRaceData final : public engine::Object {
 public:
  CarRaceData(engine::Ref<CarActor> carActor, float trackLength, float finishPointDistanceFromStart,
              int lapsNumber, bool isStartMergedWithFinish);

  const engine::Ref<Velodash::CarActor>& CarActor() const { return carActor; }
  int CarInstanceID() const;
  bool IsPlayer() const;
  int LapsNumber() const { return lapsNumber; }
  float TrackLength() const { return trackLength; }
  int LapsCompleted() const { return lapsCompleted; }  // begun beyond the first; never fewer
  bool IsFinished() const { return isFinished; }
  float CarDistanceFromStart() const { return carDistanceFromStart; }
  float FullyCompletedLapsDistance() const;
  /// Below 0 for who is backwards over the start of the first lap.
  float TotalDistanceTravelled() const {
    return carDistanceFromStart + trackLength * float(currentLapNumber);
  }
  float RacePercentCompleted() const {
    return GetRacePercentCompletedUsingDistanceTravelled(TotalDistanceTravelled());
  }
  float GetRacePercentCompletedUsingDistanceTravelled(float distance) const { return distance / raceLength_; }
  /// Those who have arrived keep their order.
  bool IsAheadOf(const CarRaceData& other) const;

 private:
  friend class CarsRaceDataUpdateSystem;
  /// True when it has just passed the finish line of its lap.
  bool MoveTo(float distanceFromStart);

  const engine::Ref<Velodash::CarActor> carActor;
  const float trackLength, finishPointDistanceFromStart, raceLength_;
  const int lapsNumber;
  int lapsCompleted = 0, finishPointsPassed = 0, arrival_ = 0;
  int currentLapNumber = 0;  // backwards over the start it is one less
  bool isCurrentLapFinishPointPassed, isFinished = false;
  float carDistanceFromStart;
};

class CarsRaceDataUpdateSystem final : public engine::Object, public ::IUpdatable {
 public:
  CarsRaceDataUpdateSystem(const std::vector<engine::Ref<CarActor>>& carActors,
                           const RoadSlicesMap& roadSlicesMap, float normalizedTrackStartPoint,
                           float normalizedTrackFinishPoint, int lapsNumber, bool isStartMergedWithFinish);
  /// Until the level is cleared.
  void Enable();
  void Disable();

  engine::Ref<CarRaceData> GetCarRaceData(const engine::Ref<CarActor>& carActor) const;
  int PlayerCarPlace() const { return playerCarPlace; }  // from 1; stays as it is from the player's finish on
  void SetPlayerCarPlace(int place) { playerCarPlace = place; }
  /// How much later than the first car the player arrived; 0 until then.
  float SecondsBehindWinner() const { return secondsBehindWinner_; }
  const engine::Map<int, int>& CarIDToCarPlaceMap() const { return carIDToCarPlaceMap_; }
  const std::vector<engine::Ref<CarRaceData>>& CarsRaceData() const { return carsRaceData; }  // by place

  bool CanBeRemovedFromUpdate() override { return false; }
  void UpdateObject(float) override;

 private:
  void OnFinishPointPassed(CarRaceData& data);
  void OnPlayerFinished() { isPlayerFinished = true; }
  int CalmPlace(const CarRaceData& player, int place) const;
  void UpdatePlaces();

  float startPointDistanceFromStart, finishPointDistanceFromStart;
  std::vector<engine::Ref<CarRaceData>> carsRaceData;  // by place
  int playerCarPlace = 0, arrivals_ = 0;
  double firstArrival_ = 0;
  float secondsBehindWinner_ = 0;
  bool isPlayerFinished = false, isEnabled = false;
  engine::Map<int, int> carIDToCarPlaceMap_;
  engine::Subscriptions listens_;
};

struct CarActorExtensions {
  /// Of the current level; unset without one.
  static engine::Ref<CarRaceData> GetRaceData(const engine::Ref<CarActor>& carActor);
};

}  // namespace Ortavia::Velodash
