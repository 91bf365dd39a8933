// Where things are on the road, and what the road is like there.
#pragma once

#include "Sources/game/Track/RaceTrackDistancesCalculator.h"
#include "Sources/game/Track/RoadSlice.h"

namespace Ortavia::Velodash {

class RaceTrackAreaModifierBase;

/// Allocates nothing when it is asked.
class RoadSlicesMap : public engine::Object {
 public:
  /// From now on, this is the track on which distances are measured: see RaceTrackDistancesCalculator.
  RoadSlicesMap(const std::vector<RoadSlice>& roadSlices,
                std::vector<engine::Ref<RaceTrackAreaModifierBase>> raceTrackAreaModifiers, bool isLooped);

  /// At a share of the track, 0 to 1.
  RoadSliceNative Evaluate(float percent) const;
  /// A looped track goes on beyond its ends, once; an open one stops there.
  RoadSliceNative EvaluateByDistance(float distanceFromStart) const;
  float WidthAt(float distanceFromStart) const;
  engine::Vec3 NormalAt(float distanceFromStart) const;
  RoadSlicePoint EvaluateRoadSlicePoint(float distanceFromStart, float lateralOffset) const;

  /// The slice through a position. Where the track passes itself, the last distance known decides; a negative
  /// one is unknown.
  RoadSliceNative Project(engine::Vec3 position, float lastKnownDistanceFromStart = -1) const;
  float ProjectToNormalizedPosition(engine::Vec3 position, float lastKnownDistanceFromStart = -1) const {
    return Project(position, lastKnownDistanceFromStart).distanceFromStart / m_TrackLength;
  }

  /// How far the road climbs from the one to the other, measured along its own normals.
  float GetHeightDiffBetweenRoadSlices(const RoadSliceNative& first, const RoadSliceNative& second) const;

  const std::vector<engine::Ref<RaceTrackAreaModifierBase>>& RaceTrackAreaModifiers() const {
    return raceTrackAreaModifiers;
  }
  float TrackLength() const { return m_TrackLength; }  // metres
  float HalfOfTheTrackLength() const { return m_TrackLength * 0.5f; }
  bool IsLooped() const { return m_IsLooped; }

 private:
  // Neighbouring groups share a slice.
  struct RoadSlicesGroup {
    engine::Bounds bounds;
    int firstRoadSliceIndex, lastRoadSliceIndex;
  };
  struct Search {
    int closest = -1;
    float smallestSquaredDistance = 0;
  };
  /// The slices around a distance, and where it lies between them.
  struct Place {
    const RoadSliceNative &before, &after;
    float t;
  };
  Place Find(float distanceFromStart) const;
  /// The number of the first slice that lies so far or farther.
  size_t FirstFrom(float distanceFromStart, size_t first = 0) const;
  void BuildGroups();
  /// True when there is no need to look further.
  bool SearchSlices(int first, int last, engine::Vec3 position, float lastKnownDistance,
                    Search& search) const;
  /// The first and the last that may be near.
  std::pair<int, int> SlicesAround(float lastKnownDistance) const;
  bool IsNear(int slice, int last, float lastKnownDistance) const;

  std::vector<RoadSliceNative> roadSlices;
  std::vector<float> sliceDistances_;      // theirs once more, which lie together where they are searched
  std::vector<size_t> firstOfStretch_{0};  // the first slice in each few metres, or after them
  std::vector<RoadSlicesGroup> roadSlicesGroups;
  std::vector<engine::Ref<RaceTrackAreaModifierBase>> raceTrackAreaModifiers;
  engine::Ref<RaceTrackDistancesCalculator> distances_;
  float m_TrackLength = 0;
  bool m_IsLooped;
};

}  // namespace Ortavia::Velodash
