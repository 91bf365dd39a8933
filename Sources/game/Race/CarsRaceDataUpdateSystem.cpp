/*
 * Turns the distances of the cars round the track into laps, places and arrivals. Once enabled,
 * the system runs in the late update: it moves the records of the cars, handles those that pass a
 * finish line and then sorts the records by place. The order of the one shared list is the
 * ranking, so a loop over it must expect a finish to reorder it. The player's own place is kept
 * apart: it is smoothed while he drives and frozen when he finishes.
 */
#include "Sources/game/Race/CarsRaceDataUpdateSystem.h"

#include <algorithm>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Race/Race.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Sound/SoundParameters.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/audio/Audio.h"
#include "engine/host/Time.h"
#include "engine/scene/Steady.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float jumpOverStart = 0.8f;  // of the track: nobody drives that far in a frame
static constexpr float clearLead = 0.5f;      // metres

// 3 laps of 1000 m make a race of 3000 m. A single lap with its finish at 50 m makes 50 m, or 1050
// m when start and finish are merged. Merged, the finish line begins as already passed, so it
// doesn't count until the car has come round into a new lap.
CarRaceData::CarRaceData(Ref<Velodash::CarActor> actor, float trackLength, float finish, int laps,
                         bool merged)
    : carActor(std::move(actor)),
      trackLength(trackLength),
      finishPointDistanceFromStart(finish),
      raceLength_(laps > 1 ? trackLength * float(laps) : finish + (merged ? trackLength : 0)),
      lapsNumber(laps),
      isCurrentLapFinishPointPassed(merged),
      carDistanceFromStart(carActor->DistanceFromStart()) {}

int CarRaceData::CarInstanceID() const { return carActor->InstanceID(); }
bool CarRaceData::IsPlayer() const { return bool(As<PlayerCarActor>(carActor)); }
float CarRaceData::FullyCompletedLapsDistance() const {
  return trackLength * float(std::max(currentLapNumber, 0));
}
// Of two equal cars neither is ahead, which is why the sort in UpdatePlaces leaves them as they
// were.
bool CarRaceData::IsAheadOf(const CarRaceData& other) const {
  if (isFinished != other.isFinished) return isFinished;
  return isFinished ? arrival_ < other.arrival_ : TotalDistanceTravelled() > other.TotalDistanceTravelled();
}

bool CarRaceData::MoveTo(float distance) {
  float way = distance - carDistanceFromStart;
  // On a track of 1000 m, from 990 to 10 the way is -980: over the start, forwards. From 10 to 990
  // it is 980: over the start, backwards.
  if (-way > jumpOverStart * trackLength) {
    // Only a lap number not reached before opens the finish line again. Reversing over the start
    // and coming back goes 0, -1, 0 and opens nothing.
    if (lapsCompleted < ++currentLapNumber) {
      isCurrentLapFinishPointPassed = false;
      ++lapsCompleted;
    }
  } else if (way > jumpOverStart * trackLength) {
    --currentLapNumber;
  }
  carDistanceFromStart = distance;
  // The two lap numbers differ while the car is back in an earlier lap, and there the finish
  // doesn't count.
  if (isCurrentLapFinishPointPassed || lapsCompleted != currentLapNumber ||
      distance < finishPointDistanceFromStart) {
    return false;
  }
  isCurrentLapFinishPointPassed = true;
  ++finishPointsPassed;
  return true;
}

CarsRaceDataUpdateSystem::CarsRaceDataUpdateSystem(const std::vector<Ref<CarActor>>& cars,
                                                   const RoadSlicesMap& road, float start, float finish,
                                                   int laps, bool merged)
    : startPointDistanceFromStart(road.Evaluate(start).distanceFromStart),
      finishPointDistanceFromStart(road.Evaluate(finish).distanceFromStart) {
  for (const auto& car : cars) {
    carsRaceData.push_back(
        New<CarRaceData>(car, road.TrackLength(), finishPointDistanceFromStart, laps, merged));
  }
}

void CarsRaceDataUpdateSystem::Enable() {
  // Without this a second call would listen and update twice.
  if (std::exchange(isEnabled, true)) return;
  listens_.To<&CarsRaceDataUpdateSystem::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&CarsRaceDataUpdateSystem::Disable>(The::LevelEvents()->LevelCleared, this);
  AddToUpdate(EUpdateLayer::LateUpdate, this);
}

void CarsRaceDataUpdateSystem::Disable() {
  if (!std::exchange(isEnabled, false)) return;
  listens_.Clear();
  RemoveFromUpdate(EUpdateLayer::LateUpdate, this);
  carIDToCarPlaceMap_.clear();
}

Ref<CarRaceData> CarsRaceDataUpdateSystem::GetCarRaceData(const Ref<CarActor>& car) const {
  for (const auto& data : carsRaceData) {
    if (data->CarActor() == car) return data;
  }
  return nullptr;
}

void CarsRaceDataUpdateSystem::UpdateObject(float) {
  RaceEvents& events = *The::RaceEvents();
  Steady(carsRaceData).ForEach([&](CarRaceData& data) {  // a finish orders them anew
    if (data.isFinished || data.carActor->IsRespawning()) return;
    if (data.MoveTo(data.carActor->DistanceFromStart())) OnFinishPointPassed(data);
    if (data.IsPlayer()) {
      // A single lap of a loop ends beyond the place where it began.
      const bool isWhole = data.lapsNumber <= 1;
      // Over several laps this measures the place within the current lap, so it falls back when a
      // new lap begins.
      events.LevelProgressChanged.Invoke(
          InverseLerp(startPointDistanceFromStart, isWhole ? data.raceLength_ : finishPointDistanceFromStart,
                      isWhole ? data.TotalDistanceTravelled() : data.carDistanceFromStart));
    }
  });
  UpdatePlaces();
}

void CarsRaceDataUpdateSystem::OnFinishPointPassed(CarRaceData& data) {
  RaceEvents& events = *The::RaceEvents();
  events.LapCompletedByCar.Invoke(data.carActor, data.finishPointsPassed);
  if (data.IsPlayer()) events.LapCompletedByPlayer.Invoke(data.finishPointsPassed);
  // In a race of 3 laps the first two passes end here.
  if (data.finishPointsPassed < data.lapsNumber) return;
  data.isFinished = true;
  // The arrival number orders the finished cars, so it has to be set before UpdatePlaces sorts
  // them.
  data.arrival_ = ++arrivals_;
  if (arrivals_ == 1) firstArrival_ = Time::Game();
  if (data.IsPlayer()) secondsBehindWinner_ = float(Time::Game() - firstArrival_);
  UpdatePlaces();  // so that the place that stays is the one at the line
  events.CarFinished.Invoke(data.carActor);
  // The flag freezes the player's place, so it may be set only after UpdatePlaces. The exchange
  // also keeps the event from being raised here twice.
  if (!data.IsPlayer() || std::exchange(isPlayerFinished, true)) return;
  events.PlayerFinished.Invoke();
  // It chooses the fanfare. Who is last of two, or alone with his task, hears soon that he lost.
  constexpr float noFanfare = 100;
  const bool isLost = playerCarPlace == std::ssize(carsRaceData) && playerCarPlace <= 2;
  audio::SetParameter("Place", isLost ? noFanfare : float(playerCarPlace));
  if (The::SoundParameters()) The::SoundParameters()->PlayerFinishedSound.Play();
}

/// Until he crosses the line, only a clear lead changes it: of two side by side each frame has another first.
int CarsRaceDataUpdateSystem::CalmPlace(const CarRaceData& player, int place) const {
  if (player.isFinished || playerCarPlace == 0) return place;
  // If the player holds place 1 and his one rival leads by 0.3 m, best is 1 and worst is 2, so he
  // keeps 1; at 0.6 m both are 2 and he drops. A car that raises best raises worst too, so best
  // never exceeds worst, as std::clamp demands.
  int best = 1, worst = 0;  // the player himself counts in the worst
  for (const auto& data : carsRaceData) {
    const float lead =
        data->isFinished ? INFINITY : data->TotalDistanceTravelled() - player.TotalDistanceTravelled();
    best += lead > clearLead;
    worst += lead >= -clearLead;
  }
  return std::clamp(playerCarPlace, best, worst);
}

void CarsRaceDataUpdateSystem::UpdatePlaces() {
  // Few, and nearly in their order; equal ones stay as they were.
  for (size_t i = 1; i < carsRaceData.size(); ++i) {
    for (size_t j = i; j > 0 && carsRaceData[j]->IsAheadOf(*carsRaceData[j - 1]); --j) {
      std::swap(carsRaceData[j - 1], carsRaceData[j]);
    }
  }
  int place = 0;
  for (const auto& data : carsRaceData) {
    // The map takes the bare order, so for the player it can differ from the calmed
    // playerCarPlace.
    carIDToCarPlaceMap_[data->CarInstanceID()] = ++place;
    if (isPlayerFinished || !data->IsPlayer()) continue;
    const int calmPlace = CalmPlace(*data, place);
    // The new place is stored before the event, so a listener that asks for it gets the new one.
    if (std::exchange(playerCarPlace, calmPlace) != calmPlace)
      The::RaceEvents()->PlayerCarPlaceInRaceChanged.Invoke(calmPlace);
  }
}

// Unset as well for a car that doesn't take part, or while the race has no update system.
Ref<CarRaceData> CarActorExtensions::GetRaceData(const Ref<CarActor>& car) {
  return Race::Current() && Race::Current()->CarsRaceDataUpdateSystem()
             ? Race::Current()->CarsRaceDataUpdateSystem()->GetCarRaceData(car)
             : nullptr;
}

}  // namespace Ortavia::Velodash
