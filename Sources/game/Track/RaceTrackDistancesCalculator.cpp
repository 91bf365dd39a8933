/*
 * Measures gaps along the road, by plain subtraction on an open track and across the start line on
 * a looped one. Resolve picks the kind from the map and replaces the shared instance, so it has to
 * run before anyone uses that instance.
 */
#include "Sources/game/Track/RaceTrackDistancesCalculator.h"

#include <cmath>

#include "Sources/game/Track/RoadSlicesMap.h"

using namespace engine;

namespace Ortavia::Velodash {

Ref<RaceTrackDistancesCalculator> The::RaceTrackDistancesCalculator() {
  return Velodash::RaceTrackDistancesCalculator::Instance();
}

Ref<RaceTrackDistancesCalculator> RaceTrackDistancesCalculator::Resolve(const RoadSlicesMap& map) {
  if (map.IsLooped()) {
    *instance_ = New<LoopedRaceTrackDistancesCalculator>(map.TrackLength());
  } else {
    *instance_ = New<RegularRaceTrackDistancesCalculator>();
  }
  return *instance_;
}

float RegularRaceTrackDistancesCalculator::GetSignedDistanceBetweenObjects(float front, float back) const {
  return front - back;
}
float RegularRaceTrackDistancesCalculator::GetShorterSignedDistance(float front, float back) const {
  return front - back;
}
float RegularRaceTrackDistancesCalculator::GetAbsoluteDistanceBetweenObjects(float a, float b) const {
  return std::abs(a - b);
}

float LoopedRaceTrackDistancesCalculator::GetSignedDistanceBetweenObjects(float front, float back) const {
  float distance = front - back;
  // On a loop of 1000, front 100 and back 900 give -800, which becomes 200. Front 900 and back 100
  // stay at 800.
  return distance < 0 && -distance > trackLength * 0.5f ? distance + trackLength : distance;
}
float LoopedRaceTrackDistancesCalculator::GetShorterSignedDistance(float front, float back) const {
  // The remainder lies within half a track either way: 900 and 100 on a loop of 1000 give -200.
  return std::remainder(front - back, trackLength);
}
float LoopedRaceTrackDistancesCalculator::GetAbsoluteDistanceBetweenObjects(float a, float b) const {
  // Both places must lie within one lap, or the gap could exceed the track's length and the result
  // fall below 0.
  float distance = std::abs(a - b);
  return distance > trackLength * 0.5f ? trackLength - distance : distance;
}

}  // namespace Ortavia::Velodash
