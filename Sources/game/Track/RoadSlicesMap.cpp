/*
 * Answers where a position lies on the road and what the road is like at a distance, from slices
 * ordered by distance from the start. The constructor copies them, then builds a table for lookup
 * by distance and boxes for lookup by position. Questions by distance go through Find, which gives
 * the two slices around it and the share between them. Project goes the other way: it finds a
 * slice near the position and turns the remaining offset into a distance. At least one slice is
 * needed.
 */
#include "Sources/game/Track/RoadSlicesMap.h"

#include <algorithm>

#include "Sources/game/Parameters/GlobalGameParameters.h"
#include "Sources/game/Track/RaceTrackAreaModifiers.h"
#include "engine/core/Log.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr int groupSize = 70;
static constexpr float groupMargin = 10;
static constexpr float minVerticalOffsetToStopSearch = 10, minHorizontalOffsetToStopSearch = 3;
// The window around the last known distance is 100 wide, 50 to each side, so probes 99 apart can't
// step over it.
static constexpr float maxDistanceFromLastKnown = 50, probeStep = 99;
static constexpr float stretchLength = 4;
static constexpr float deviationToRefine = 0.1f;
static constexpr int maxRefinements = 3;

RoadSlicesMap::RoadSlicesMap(const std::vector<RoadSlice>& authored,
                             std::vector<Ref<RaceTrackAreaModifierBase>> modifiers, bool isLooped)
    : raceTrackAreaModifiers(std::move(modifiers)), m_IsLooped(isLooped) {
  roadSlices.reserve(authored.size());
  for (const RoadSlice& slice : authored) roadSlices.push_back(slice.ToNative());
  for (const RoadSliceNative& slice : roadSlices) {
    // The size of sliceDistances_ is still this slice's own number here. Slices at 0, 3 and 9
    // metres give the table 0, 2, 2: the first slices at or beyond 0, 4 and 8 metres.
    while (float(firstOfStretch_.size()) * stretchLength <= slice.distanceFromStart)
      firstOfStretch_.push_back(sliceDistances_.size());
    sliceDistances_.push_back(slice.distanceFromStart);
  }
  if (!roadSlices.empty()) m_TrackLength = roadSlices.back().distanceFromStart;
  if (m_TrackLength == 0) LogError("Track length can't be 0!");
  BuildGroups();
  distances_ = RaceTrackDistancesCalculator::Resolve(*this);
}

void RoadSlicesMap::BuildGroups() {
  int count = int(roadSlices.size());
  for (int first = 0; first < count; first += groupSize) {
    // Inclusive, so the way between two groups belongs to the earlier one. 150 slices give the
    // groups 0 to 70, 70 to 140 and 140 to 149.
    int last = std::min(first + groupSize, count - 1);
    Bounds bounds{roadSlices[first].CenterPointPosition(), Vec3(0.5f)};
    for (int i = first; i <= last; ++i) {
      const RoadSliceNative& slice = roadSlices[i];
      Vec3 aside = slice.right * groupMargin, up = slice.Normal() * groupMargin;
      bounds.Encapsulate(slice.points.front().position - aside + up);
      bounds.Encapsulate(slice.points.back().position + aside - up - slice.Normal() * slice.Height());
    }
    roadSlicesGroups.push_back({bounds, first, last});
  }
}

RoadSliceNative RoadSlicesMap::Evaluate(float percent) const {
  if (percent <= 0) return roadSlices.front();
  if (percent >= 1) return roadSlices.back();
  return EvaluateByDistance(percent * m_TrackLength);
}

size_t RoadSlicesMap::FirstFrom(float distance, size_t first) const {
  const std::vector<float>& all = sliceDistances_;
  const size_t stretch = distance > 0 ? size_t(std::min(distance / stretchLength, 1e6f)) : 0;
  // With slices at 0, 3 and 9, a distance of 5 falls in stretch 1, whose entry is already the
  // answer, 2. Beyond the last slice the result is the number of slices.
  size_t found = std::max(first, firstOfStretch_[std::min(stretch, firstOfStretch_.size() - 1)]);
  while (found > first && all[found - 1] >= distance) --found;
  while (found < all.size() && all[found] < distance) ++found;
  return found;
}

RoadSlicesMap::Place RoadSlicesMap::Find(float distance) const {
  if (m_IsLooped) {
    // On a loop of 1000 metres, 1030 becomes 30 and -20 becomes 980, while exactly 1000 stays at
    // the last slice.
    if (distance > m_TrackLength) {
      distance -= m_TrackLength;
    } else if (distance < 0) {
      distance += m_TrackLength;
    }
  }
  const size_t next = FirstFrom(distance, 1);
  // Returning the same slice twice lets callers see by its address that there is nothing to blend.
  if (next == roadSlices.size()) return {roadSlices.back(), roadSlices.back(), 0};
  const RoadSliceNative &a = roadSlices[next - 1], &b = roadSlices[next];
  // When next is above 1, a lies strictly before the distance and b at or beyond it, so slices at
  // equal distances don't make the divisor 0.
  return {a, b, (distance - a.distanceFromStart) / (b.distanceFromStart - a.distanceFromStart)};
}

RoadSliceNative RoadSlicesMap::EvaluateByDistance(float distance) const {
  Place place = Find(distance);
  return &place.before == &place.after ? place.before
                                       : RoadSliceNative::Lerp(place.before, place.after, place.t);
}

RoadSlicePoint RoadSlicesMap::EvaluateRoadSlicePoint(float distance, float lateralOffset) const {
  Place place = Find(distance);
  return &place.before == &place.after
             ? place.before.GetRoadSlicePointByLateralOffset(lateralOffset)
             : RoadSliceNative::LerpPoint(place.before, place.after, place.t, lateralOffset);
}

Vec3 RoadSlicesMap::NormalAt(float distance) const {
  Place place = Find(distance);
  return &place.before == &place.after
             ? place.before.Normal()
             : RoadSlicePoint::Lerp(place.before.centerPoint, place.after.centerPoint, place.t).normal;
}

float RoadSlicesMap::WidthAt(float distance) const {
  Place place = Find(distance);
  return Lerp(place.before.width, place.after.width, place.t);
}

RoadSliceNative RoadSlicesMap::Project(Vec3 position, float lastKnownDistance) const {
  Search search;
  int last = int(roadSlices.size()) - 1;
  if (GlobalGameParameters::Instance()->OptimizeProjectionCalculation) {
    for (const RoadSlicesGroup& group : roadSlicesGroups) {
      // A group that contains the position but has no fitting slice still leaves its closest one
      // in search, where the following groups compete with it.
      if (group.bounds.Contains(position) && SearchSlices(group.firstRoadSliceIndex, group.lastRoadSliceIndex,
                                                          position, lastKnownDistance, search)) {
        break;
      }
    }
  }
  if (search.closest < 0) SearchSlices(0, last, position, lastKnownDistance, search);
  // Far from where it was last seen, as after a jump over a part of the track.
  if (search.closest < 0) SearchSlices(0, last, position, -1, search);

  const RoadSliceNative& slice = roadSlices[search.closest];
  float ahead = slice.ToLocal(position).z;
  RoadSliceNative result;
  // A position 3 ahead of a slice at 10 is first looked for at 13. One behind it is measured from
  // the slice before; for the first slice of a loop that is the last one, and EvaluateByDistance
  // wraps the sum.
  if (ahead > 0) {
    if (search.closest == last && !m_IsLooped) return slice;
    result = EvaluateByDistance(slice.distanceFromStart + ahead);
  } else {
    if (search.closest == 0 && !m_IsLooped) return slice;
    const RoadSliceNative& previous = roadSlices[search.closest == 0 ? last : search.closest - 1];
    result = EvaluateByDistance(previous.distanceFromStart + previous.ToLocal(position).z);
  }
  // In a bend the straight offset differs from the way along the road, so what is left is added
  // again: at 13 with 0.4 left, the next try is 13.4.
  for (int i = 0; i < maxRefinements; ++i) {
    float deviation = result.ToLocal(position).z;
    if (std::abs(deviation) <= deviationToRefine) break;
    result = EvaluateByDistance(result.distanceFromStart + deviation);
  }
  return result;
}

bool RoadSlicesMap::SearchSlices(int first, int last, Vec3 position, float lastKnownDistance,
                                 Search& search) const {
  const auto [from, to] = SlicesAround(lastKnownDistance);
  for (int i = std::max(first, from); i <= std::min(last, to); ++i) {
    if (lastKnownDistance >= 0 && !IsNear(i, last, lastKnownDistance)) continue;
    const RoadSliceNative& slice = roadSlices[i];
    Vec3 local = slice.ToLocal(position);
    // The position lies over the way to the next slice. With slices at 10 and 14 and a width of
    // 12, that is up to 4 ahead, 9 to either side and 10 up or down. Such a fit wins even over a
    // slice measured as closer before.
    if (i + 1 < int(roadSlices.size()) && local.z > 0 &&
        local.z <= roadSlices[i + 1].distanceFromStart - slice.distanceFromStart &&
        std::abs(local.x) <= slice.width * 0.5f + minHorizontalOffsetToStopSearch &&
        std::abs(local.y) <= minVerticalOffsetToStopSearch) {
      search.closest = i;
      return true;
    }
    float squaredDistance = dot(local, local);
    if (search.closest < 0 || squaredDistance < search.smallestSquaredDistance) {
      search = {i, squaredDistance};
    }
  }
  return false;
}

// A rough range which IsNear then narrows. It can begin at -1 or end one past the last slice, so
// SearchSlices clamps it before using it as an index.
std::pair<int, int> RoadSlicesMap::SlicesAround(float lastKnownDistance) const {
  constexpr float most = maxDistanceFromLastKnown + 1;
  const int last = int(roadSlices.size()) - 1;
  if (lastKnownDistance < 0) return {0, last};
  if (m_IsLooped && (lastKnownDistance <= most || lastKnownDistance + most >= m_TrackLength))
    return {0, last};  // both ends of the track are near
  // The way from the slice before may come near, too.
  return {int(FirstFrom(lastKnownDistance - most)) - 1, int(FirstFrom(lastKnownDistance + most))};
}

bool RoadSlicesMap::IsNear(int slice, int last, float lastKnownDistance) const {
  auto near = [&](float distance) {
    return distances_->GetAbsoluteDistanceBetweenObjects(distance, lastKnownDistance) <=
           maxDistanceFromLastKnown;
  };
  float from = roadSlices[slice].distanceFromStart;
  if (near(from)) return true;
  // A long way without slices may come near in its middle.
  if (slice >= last) return false;
  // With slices at 0 and 300 and a last known distance of 150, the probe at 99 is 51 away and
  // fails, but the one at 198 is 48 away and counts.
  for (float probe = from + probeStep; probe < roadSlices[slice + 1].distanceFromStart; probe += probeStep) {
    if (near(probe)) return true;
  }
  return false;
}

float RoadSlicesMap::GetHeightDiffBetweenRoadSlices(const RoadSliceNative& first,
                                                    const RoadSliceNative& second) const {
  const RoadSliceNative *from = &first, *to = &second;
  float way = to->distanceFromStart - from->distanceFromStart;
  if (way < 0) {
    // The short way leads over the start: on a loop of 1000 metres, 950 to 20 gives -930, which
    // becomes 70.
    if (m_IsLooped && -way > HalfOfTheTrackLength()) {
      way += m_TrackLength;
    } else {
      std::swap(from, to);
      way = -way;
    }
  }
  float travelled = 0, sum = 0, previousDistance = from->distanceFromStart;
  const RoadSliceNative* frame = from;
  auto next = std::upper_bound(
      roadSlices.begin() + 1, roadSlices.end(), previousDistance,
      [](float distance, const RoadSliceNative& slice) { return distance < slice.distanceFromStart; });
  // The limit on steps ends the walk on a loop even if rounding keeps travelled just below way.
  for (size_t steps = 0; steps <= roadSlices.size(); ++steps, ++next) {
    if (next == roadSlices.end()) {
      if (!m_IsLooped) return sum;
      next = roadSlices.begin();
    }
    float step = next->distanceFromStart - previousDistance;
    travelled += step < 0 ? step + m_TrackLength : step;
    // The target may lie between two slices, so the last climb is measured to the target itself
    // and not to the slice beyond it.
    if (travelled >= way) return sum + frame->ToLocal(to->CenterPointPosition()).y;
    sum += frame->ToLocal(next->CenterPointPosition()).y;
    frame = &*next;
    previousDistance = next->distanceFromStart;
  }
  return sum;
}

}  // namespace Ortavia::Velodash
