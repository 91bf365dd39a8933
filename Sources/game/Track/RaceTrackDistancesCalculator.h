// How far things on the current track are from each other.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

class RoadSlicesMap;

/// All distances are metres along the road, from its start.
class RaceTrackDistancesCalculator : public engine::Object {
 public:
  /// How far the first is ahead of the second; below 0 it is behind. On a loop whatever lies between the
  /// second and the start line ahead of it is ahead, however far.
  virtual float GetSignedDistanceBetweenObjects(float objectInFrontDistanceFromStart,
                                                float objectInBackDistanceFromStart) const = 0;
  /// The same by the shorter way, for things that are near each other.
  virtual float GetShorterSignedDistance(float frontDistanceFromStart, float backDistanceFromStart) const = 0;
  virtual float GetAbsoluteDistanceBetweenObjects(float objectADistanceFromStart,
                                                  float objectBDistanceFromStart) const = 0;

  /// Of the track that was loaded last.
  static const engine::Ref<RaceTrackDistancesCalculator>& Instance() { return *instance_; }
  static engine::Ref<RaceTrackDistancesCalculator> Resolve(const RoadSlicesMap& roadSlicesMap);

 private:
  inline static engine::Static<engine::Ref<RaceTrackDistancesCalculator>> instance_;
};

class RegularRaceTrackDistancesCalculator final : public RaceTrackDistancesCalculator {
 public:
  float GetSignedDistanceBetweenObjects(float front, float back) const override;
  float GetShorterSignedDistance(float front, float back) const override;
  float GetAbsoluteDistanceBetweenObjects(float a, float b) const override;
};

class LoopedRaceTrackDistancesCalculator final : public RaceTrackDistancesCalculator {
 public:
  explicit LoopedRaceTrackDistancesCalculator(float trackLength) : trackLength(trackLength) {}
  float GetSignedDistanceBetweenObjects(float front, float back) const override;
  float GetShorterSignedDistance(float front, float back) const override;
  float GetAbsoluteDistanceBetweenObjects(float a, float b) const override;

 private:
  float trackLength;
};

namespace The {
engine::Ref<class RaceTrackDistancesCalculator> RaceTrackDistancesCalculator();
}

}  // namespace Ortavia::Velodash
