/*
 * Turns the obstacles ahead of a bot into points to steer through. Obstacles leave free windows
 * beside them, windows that overlap along the road form a group, and one window is chosen from
 * each group, going on from the car's own lateral offset. The chosen ones are straightened where
 * they are wide enough and give two points each; then close points are merged and long gaps
 * filled. The working lists are static and shared by all calls, so two calls must not run at the
 * same time.
 */
#include "Sources/game/Track/ObstacleAvoidanceTrajectoryBuilder.h"

#include <algorithm>
#include <array>

#include "Sources/game/Parameters/AIParameters.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackObstaclesRegister.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/core/Static.h"

using namespace engine;

namespace Ortavia::Velodash {

// A strip beside an obstacle narrower than minWindowWidth makes no window. Alignment neither moves
// a window of minAlignedWidth or less nor shrinks one below it.
static constexpr float minWindowWidth = 1.5f, minAlignedWidth = 4;
static constexpr float maxGapToAlign = 25, maxAlignedLength = 50;
static constexpr float gapToFilter = 10;
static constexpr float spacingAroundWindow = 1.25f;
static constexpr float wayToMerge = 2;
// The slack between the two matters for ways just over the limit: one of 15.05 stays whole instead
// of getting a point 0.05 before its end.
static constexpr float maxWayBetweenPoints = 15, wayToFill = 15.1f;

// Positive when front lies ahead of back, also across the end of a lap: on a lap of 1000, from 990
// to 10 is 20, where plain subtraction gives -980.
static float Ahead(float front, float back) {
  return RaceTrackDistancesCalculator::Instance()->GetShorterSignedDistance(front, back);
}

/// For more than there ever is: bots plan in the midst of a race, which then asks for no memory.
template <class T>
static std::vector<T> Room() {
  std::vector<T> list;
  // A reserve, not a limit: a longer list still works, but has to allocate.
  list.reserve(32);
  return list;
}

// They overlap when an end of the window lies inside the area or the area's centre lies inside the
// window. The centre catches what the ends miss: for a window of 10 to 20, an area of 12 to 14
// contains neither end, but its centre 13 is inside. Comparisons are strict, so an area of 20 to
// 30 only touches it and doesn't count.
bool MovementWindow::IsIntersectsWithArea(float center, float front, float back) const {
  float mine = frontPointDistanceFromStart, end = backPointDistanceFromStart;
  if (front > end) return false;
  return (front < mine && mine < back) || (front < end && end < back) || (mine < center && center < end);
}

bool MovementWindow::IsIntersectsWith(const MovementWindow& other) const {
  return IsIntersectsWithArea((other.frontPointDistanceFromStart + other.backPointDistanceFromStart) / 2,
                              other.frontPointDistanceFromStart, other.backPointDistanceFromStart);
}

bool MovementWindow::CutoutIntersectionWithArea(float left, float right, float front, float back,
                                                std::vector<MovementWindow>& pieces) const {
  // An area that misses the window sideways leaves it unchanged, its length included.
  if (left >= rightSideLateralOffset || right <= leftSideLateralOffset) {
    pieces.push_back(*this);
    return true;
  }
  // What remains is stretched over both lengths, as it has to pass both obstacles: a window of 100
  // to 104 cut by an area of 103 to 107 leaves pieces of 100 to 107. Sideways, -5 to 1 cut by -2
  // to 0 leaves -5 to -2 and 0 to 1. Pieces are not held to minWindowWidth.
  front = std::min(front, frontPointDistanceFromStart);
  back = std::max(back, backPointDistanceFromStart);
  bool leftRemains = left > leftSideLateralOffset, rightRemains = right < rightSideLateralOffset;
  if (leftRemains) pieces.push_back({leftSideLateralOffset, left, front, back, isNearLethalObstacle});
  if (rightRemains) pieces.push_back({right, rightSideLateralOffset, front, back, isNearLethalObstacle});
  return leftRemains || rightRemains;
}

void ObstacleAvoidanceTrajectoryBuilder::BuildMovementWindowsFromObstaclesBuffer(
    std::span<const Ref<ObstacleBounds>> obstacles, std::vector<MovementWindow>& windows) {
  static std::vector<MovementWindow> pieces = Room<MovementWindow>();
  const RoadSlicesMap& road = *LevelPrefabConfig::Current()->RoadSlicesMap();
  windows.clear();
  if (obstacles.empty()) return;
  // Reckoned from the first one on, also where a lap ends between them.
  const float first = obstacles.front()->DistanceFromRaceTrackStart();
  for (const auto& obstacle : obstacles) {
    // Distances run on past the end of a lap: with a lap of 1000 and the first obstacle at 990,
    // one at 10 gets 1010. So front stays below back within a window, and readers compare with
    // Ahead.
    float center = first + Ahead(obstacle->DistanceFromRaceTrackStart(), first);
    float half = obstacle->BoundsScaled().extents.z;
    float front = center - half, back = center + half;
    float left = obstacle->LeftSideLateraloffset(), right = obstacle->RightSideLateralOffset();
    bool touched = false;
    // The pieces take the window's place, which keeps the order along the road. The index skips
    // them, so the same obstacle doesn't cut them twice; if nothing is left, it already stands on
    // the following window.
    for (size_t i = 0; i < windows.size();) {
      if (!windows[i].IsIntersectsWithArea(center, front, back)) {
        ++i;
        continue;
      }
      touched = true;
      pieces.clear();
      windows[i].CutoutIntersectionWithArea(left, right, front, back, pieces);
      windows.erase(windows.begin() + long(i));
      windows.insert(windows.begin() + long(i), pieces.begin(), pieces.end());
      i += pieces.size();
    }
    // An obstacle level with earlier windows only cuts them and adds none, even if it used them
    // up. A new window here would ignore the earlier obstacle and could lead into it.
    if (touched) continue;
    // Offsets count from the middle of the road. On a road 12 wide, an obstacle from -1 to 2
    // leaves -6 to -1 and 2 to 6. An obstacle that fills the road leaves nothing.
    float edge = road.EvaluateByDistance(center).width / 2;
    if (left + edge >= minWindowWidth) windows.push_back({-edge, left, front, back, obstacle->IsLethal()});
    if (edge - right >= minWindowWidth) windows.push_back({right, edge, front, back, obstacle->IsLethal()});
  }
}

namespace {

using Windows = std::vector<MovementWindow>;
using Trajectory = std::vector<CarMovementTrajectoryPoint>;
// The sizes cap how many obstacles one plan can weigh: ten deadly ones and seven others.
Static<std::array<Ref<ObstacleBounds>, 10>> lethalBuffer;
Static<std::array<Ref<ObstacleBounds>, 7>> othersBuffer;

/// Those that overlap along the road with the first of their group. Groups are used again.
size_t BuildGroups(const Windows& windows, std::vector<Windows>& groups) {
  size_t count = 0;
  for (const MovementWindow& window : windows) {
    // Compared with the first of the group, not the latest, so a chain doesn't grow without end:
    // of 0 to 10, 8 to 18 and 16 to 26, the third starts a new group. Only the first count groups
    // are valid; those after them keep windows from earlier calls.
    if (count == 0 || !window.IsIntersectsWith(groups[count - 1].front())) {
      if (count == groups.size()) groups.push_back(Room<MovementWindow>());
      groups[count++].clear();
    }
    groups[count - 1].push_back(window);
  }
  return count;
}

/// Where the next obstacle leaves only one way, the ways that don't lead there go.
void FilterGroups(std::vector<Windows>& groups, size_t count) {
  for (size_t k = 0; k + 1 < count; ++k) {
    Windows& group = groups[k];
    if (group.size() < 2 || groups[k + 1].size() != 1) continue;
    const MovementWindow next = groups[k + 1].front();
    float front = next.frontPointDistanceFromStart, center = next.LateralOffsetCenter();
    // With more than this between them, the car has room to change over, so every way stays open.
    if (Ahead(front, group.front().backPointDistanceFromStart) > gapToFilter) continue;
    // Few windows, and std::stable_sort would ask for memory.
    auto farther = [&](const MovementWindow& a, const MovementWindow& b) {
      return std::abs(a.LateralOffsetCenter() - center) > std::abs(b.LateralOffsetCenter() - center);
    };
    // Insertion sort, farthest from the next window's centre first. The removal below stops at the
    // last window, so if none leads there, the nearest one is what remains, and a group never
    // becomes empty.
    for (size_t i = 1; i < group.size(); ++i) {
      for (size_t j = i; j > 0 && farther(group[j], group[j - 1]); --j) std::swap(group[j], group[j - 1]);
    }
    for (size_t i = 0; i < group.size() && group.size() > 1;) {
      bool isNear = Ahead(front, group[i].backPointDistanceFromStart) <= gapToFilter;
      // Sideways overlap, where touching is enough: if the next window is 1 to 4, one of -5 to 0
      // goes and one of 0 to 5 stays.
      bool leadsThere = next.rightSideLateralOffset >= group[i].leftSideLateralOffset &&
                        next.leftSideLateralOffset <= group[i].rightSideLateralOffset;
      if (isNear && !leadsThere) {
        group.erase(group.begin() + long(i));
      } else {
        ++i;
      }
    }
  }
}

/// The one that the line leads through, or else the nearest.
const MovementWindow& ChooseWindow(const Windows& group, float lateralOffset, float carWidth) {
  // Narrow windows are passed over only if another one fits the car. If none does, all of them
  // compete, so there is an answer for any group that isn't empty.
  bool anyFits = std::any_of(group.begin(), group.end(),
                             [&](const MovementWindow& window) { return window.Width() >= carWidth; });
  const MovementWindow* nearest = &group.front();
  float smallest = INFINITY;
  for (const MovementWindow& window : group) {
    if (anyFits && window.Width() < carWidth) continue;
    float toLeft = lateralOffset - window.leftSideLateralOffset,
          toRight = window.rightSideLateralOffset - lateralOffset;
    if (toLeft >= 0 && toRight >= 0) return window;
    // Distance to the nearer edge: from offset 0, a window of -6 to -1 is 1 away and one of 2 to 6
    // is 2 away, so the first is taken.
    float distance = std::min(std::abs(toLeft), std::abs(toRight));
    if (distance < smallest) {
      smallest = distance;
      nearest = &window;
    }
  }
  return *nearest;
}

/// A run of near windows is passed in a straight line, if they are wide enough.
void AlignFirstRun(Windows& windows) {
  if (windows.size() < 2) return;
  auto isNear = [&](size_t i) {  // to the one before it
    return Ahead(windows[i].frontPointDistanceFromStart, windows[i - 1].backPointDistanceFromStart) <=
           maxGapToAlign;
  };
  auto isNext = [&](size_t i, float from) {
    return isNear(i) && Ahead(windows[i].frontPointDistanceFromStart, from) <= maxAlignedLength;
  };
  float first = windows[0].frontPointDistanceFromStart;
  // Looks for the first window with a near successor and straightens that run only; the search
  // ends once it is more than maxAlignedLength past the first window.
  for (size_t start = 0; start + 1 < windows.size(); ++start) {
    float from = windows[start].frontPointDistanceFromStart;
    if (Ahead(from, first) > maxAlignedLength) return;
    if (!isNear(start + 1)) continue;
    // The second window belongs to the run by being near. Further ones must also begin within
    // maxAlignedLength of the run's start.
    size_t end = start + 2;
    while (end < windows.size() && isNext(end, from)) ++end;
    float lowest = INFINITY, highest = -INFINITY;
    for (size_t i = start; i < end; ++i) {
      lowest = std::min(lowest, windows[i].LateralOffsetCenter());
      highest = std::max(highest, windows[i].LateralOffsetCenter());
    }
    // The middle between the outermost centres, not their average: centres 0, 0 and 3 give 1.5.
    // Windows too narrow to be moved count here too.
    float target = (lowest + highest) / 2;
    for (size_t i = start; i < end; ++i) {
      MovementWindow& window = windows[i];
      if (window.Width() <= minAlignedWidth) continue;
      float offset = target - window.LateralOffsetCenter();
      // Taking twice the offset from one side brings the centre to the target without leaving the
      // free space: -4 to 6 with target 3 becomes 0 to 6. Where the minimum width stops this, the
      // centre only comes closer: 0 to 5 with target 4 becomes 1 to 5, centre 3.
      float width = std::max(window.Width() - 2 * std::abs(offset), minAlignedWidth);
      if (offset > 0) {
        window.leftSideLateralOffset = window.rightSideLateralOffset - width;
      } else {
        window.rightSideLateralOffset = window.leftSideLateralOffset + width;
      }
    }
    return;
  }
}

void MergeNearPoints(Trajectory& points) {
  for (size_t i = 1; i < points.size();) {
    CarMovementTrajectoryPoint &p = points[i], &q = points[i - 1];
    float way = Ahead(p.distanceFromStart, q.distanceFromStart);
    // The two points of one window are never merged, however short it is. The way can also be
    // negative, as the spacing makes points of close windows cross: a window ending at 100 and one
    // starting at 101 give 101.25 and 99.75, which become one point at 100.5.
    if ((p.movementWindowID < 1 || p.movementWindowID != q.movementWindowID) && way <= wayToMerge) {
      p.distanceFromStart = q.distanceFromStart + way / 2;  // also where a lap ends between them
      p.lateralOffset = (p.lateralOffset + q.lateralOffset) / 2;
      p.isNearLethalObstacle |= q.isNearLethalObstacle;
      points.erase(points.begin() + long(i) - 1);
      // Starts over, since the merged point may now be close to the one before it. Each merge
      // removes a point, so this ends.
      i = 1;
    } else {
      ++i;
    }
  }
}

/// Without what lies behind the car, and with points where the way between two is long.
void FillGaps(Trajectory& points, float lateralOffset, float distance) {
  // The offset and distance passed in are the car's at first and then those of the last point
  // kept, so a point that would lead backwards from its predecessor is dropped too.
  for (size_t i = 0; i < points.size(); ++i) {
    float way = Ahead(points[i].distanceFromStart, distance);
    if (way < 0) {
      // At index 0 the decrement wraps around, and the loop's increment brings it back to 0; that
      // is well defined for size_t.
      points.erase(points.begin() + long(i--));
      continue;
    }
    if (way > wayToFill) {
      // A copy, as the insertions below move the elements and may reallocate the list.
      const CarMovementTrajectoryPoint next = points[i];
      bool isNearLethal = i > 0 && next.isNearLethalObstacle && points[i - 1].isNearLethalObstacle;
      int id = i > 0 && next.movementWindowID == points[i - 1].movementWindowID ? next.movementWindowID : 0;
      // A way of 40 gets points at 15 and 30; if the offset goes from 0 to 4 over it, they lie at
      // 1.5 and 3. They keep the window's number only between two points of the same window, and
      // otherwise get 0.
      int count = int(way / maxWayBetweenPoints);
      for (int j = 1; j <= count; ++j, ++i) {
        float step = maxWayBetweenPoints * float(j);
        CarMovementTrajectoryPoint between{
            distance + step, Lerp(lateralOffset, next.lateralOffset, step / way), isNearLethal, id};
        // The index grows with each insertion, so after the loop it stands on the original point
        // again.
        points.insert(points.begin() + long(i), between);
      }
    }
    lateralOffset = points[i].lateralOffset;
    distance = points[i].distanceFromStart;
  }
}

void BuildFromWindows(const Windows& windows, float lateralOffset, float distance, const Bounds& carBounds,
                      Trajectory& trajectory) {
  // All groups get their memory on the first call, so later plans allocate only when they outgrow
  // it.
  static std::vector<Windows> groups = [] {
    auto all = Room<Windows>();
    while (all.size() < all.capacity()) all.push_back(Room<MovementWindow>());
    return all;
  }();
  static Windows selected = Room<MovementWindow>();
  size_t count = BuildGroups(windows, groups);
  FilterGroups(groups, count);
  selected.clear();
  float current = lateralOffset;
  for (size_t i = 0; i < count; ++i) {
    // Each choice starts from the centre of the one before, so the line doesn't swing across the
    // road without need.
    selected.push_back(ChooseWindow(groups[i], current, 2 * carBounds.extents.x));
    current = selected.back().LateralOffsetCenter();
  }
  AlignFirstRun(selected);
  // Numbers start at 1, since 0 marks points between windows.
  int id = 0;
  for (const MovementWindow& window : selected) {
    ++id;
    float offset = window.LateralOffsetCenter();
    trajectory.push_back(
        {window.frontPointDistanceFromStart - spacingAroundWindow, offset, window.isNearLethalObstacle, id});
    trajectory.push_back(
        {window.backPointDistanceFromStart + spacingAroundWindow, offset, window.isNearLethalObstacle, id});
  }
  if (trajectory.size() < 2) return;
  // Merging comes before filling, as it would otherwise see the added points as well.
  MergeNearPoints(trajectory);
  FillGaps(trajectory, lateralOffset, distance);
}

}  // namespace

void ObstacleAvoidanceTrajectoryBuilder::BuildTrajectoryAroundObstacles(int ownBounds, float lateralOffset,
                                                                        float distance, float speed,
                                                                        const Bounds& carBounds, float skill,
                                                                        Trajectory& trajectory) {
  std::array<Ref<ObstacleBounds>, 10>& lethal = *lethalBuffer;
  std::array<Ref<ObstacleBounds>, 7>& others = *othersBuffer;
  static Windows windows = Room<MovementWindow>(), windowsOfOthers = Room<MovementWindow>();
  trajectory.clear();
  trajectory.reserve(64);

  const AIParameters& parameters = *The::AIParameters();
  const RaceTrackObstaclesRegister& obstacles = *The::RaceTrackObstaclesRegister();
  // Where the speed lies in its range sets both the base distance and the limit of the random
  // extra, so bots at equal speed needn't react at the same place. Skill then scales the sum.
  float t = parameters.CarSpeedRangeForObstacleDetectionDistance.GetInverseLerpValue(speed);
  float range = parameters.ObstaclesDetectionDistanceRangeOverCarSpeed.Lerp(t) +
                Random::Rules().Range(0.f, parameters.ObstacleDetectionDistanceRandomOffsetRange.Lerp(t));
  range *= parameters.ObstacleDetectionDistanceFactorByAISkill.Lerp(skill);
  // The search for deadly obstacles starts at a point shifted by speed, not at the car itself.
  float lookFrom = distance + parameters.CarDistanceFromStartOffsetBySpeed.LerpRelativeToOtherRange(
                                  parameters.SpeedRangeForCarDistanceFromStartOffset, speed);
  int lethalCount = obstacles.GetNextObstaclesInFrontOfObjectNonAlloc(lookFrom, range, lethal,
                                                                      EObstaclesRequestFlags::Lethal);

  float half = carBounds.extents.z;
  auto windowsAmongOthers = [&](float range, Windows& found) {
    // Starts at the car's rear to include cars beside it, and adds the half length so that the
    // range still counts from the centre: at 100 with a half length of 2 and a range of 20 it
    // covers 98 to 120. The car's own bounds are left out, or it would avoid itself.
    int count = obstacles.GetNextObstaclesInFrontOfObjectNonAlloc(
        distance - half, half + range, others, EObstaclesRequestFlags::NonLethal, std::span(&ownBounds, 1));
    BuildMovementWindowsFromObstaclesBuffer(std::span(others).first(size_t(count)), found);
  };
  if (lethalCount == 0) {
    windowsAmongOthers(parameters.OtherCarsDetectionDistance, windows);
  } else {
    BuildMovementWindowsFromObstaclesBuffer(std::span(lethal).first(size_t(lethalCount)), windows);
    // Deadly obstacles may leave no window at all; the list then stays empty, and front() below
    // needs one.
    if (windows.empty()) return;
    // Other cars count only as far as they are well before the first deadly thing.
    float front = windows.front().frontPointDistanceFromStart, gap = Ahead(front, distance);
    float needed = parameters.DistanceFromLethalObstacleToIgnoreNonLethalObstacles;
    if (gap > needed) {
      // With a gap of 50 and 20 needed, other cars are looked for up to 30 ahead.
      windowsAmongOthers(gap - needed, windowsOfOthers);
      // An obstacle found within that range can still reach beyond it, so the first window that
      // ends too close is dropped with all after it. The rest goes in front, which keeps the order
      // along the road that grouping needs.
      auto tooNear =
          std::find_if(windowsOfOthers.begin(), windowsOfOthers.end(), [&](const MovementWindow& window) {
            return Ahead(front, window.backPointDistanceFromStart) < needed;
          });
      windows.insert(windows.begin(), windowsOfOthers.begin(), tooNear);
    }
  }
  if (!windows.empty()) BuildFromWindows(windows, lateralOffset, distance, carBounds, trajectory);
}

}  // namespace Ortavia::Velodash
