/*
 * Turns lists of scene markers into points, walks a position along straight segments, and picks
 * random numbers for an animator. The forward list of directed points is the source of the
 * backward and position-only ones. SetPoints measures the segments once; Lerp reads those lengths
 * and changes nothing, while Move carries a position and a next index from call to call.
 */
#include "Sources/Common/Paths/DirectedPoint.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Static.h"
#include "engine/scene/Transform.h"

using namespace engine;

DirectedPoint DirectedPoint::Lerp(const DirectedPoint& a, const DirectedPoint& b, float t) {
  return {engine::Lerp(a.position, b.position, t), Slerp(a.rotation, b.rotation, t)};
}

DirectedPoint DirectedPointExtensions::GetDirectedPointUsingWorldSpace(const Transform& transform) {
  return {transform.Position(), transform.Rotation()};
}
DirectedPoint DirectedPointExtensions::GetDirectedPointUsingLocalSpace(const Transform& transform) {
  return {transform.LocalPosition(), transform.LocalRotation()};
}

REFLECT(TransformsPathData) {
  BASE(Component);
  FIELD(pathTransforms);
}

// True for an empty list too. The path methods dereference each marker without asking, so check
// this first.
bool TransformsPathData::IsValid() const {
  return std::ranges::all_of(pathTransforms, [](const Ref<Transform>& one) { return bool(one); });
}
std::vector<DirectedPoint> TransformsPathData::GetForwardDirectionDirectedPath(bool isLocal) const {
  std::vector<DirectedPoint> path;
  for (const Ref<Transform>& marker : pathTransforms) {
    path.push_back(isLocal ? DirectedPointExtensions::GetDirectedPointUsingLocalSpace(*marker)
                           : DirectedPointExtensions::GetDirectedPointUsingWorldSpace(*marker));
  }
  return path;
}
std::vector<DirectedPoint> TransformsPathData::GetBackwardDirectionDirectedPath(bool isLocal) const {
  std::vector<DirectedPoint> path = GetForwardDirectionDirectedPath(isLocal);
  std::ranges::reverse(path);
  return path;
}
static std::vector<Vec3> PositionsOf(const std::vector<DirectedPoint>& path) {
  std::vector<Vec3> positions;
  for (const DirectedPoint& point : path) positions.push_back(point.position);
  return positions;
}
std::vector<Vec3> TransformsPathData::GetForwardDirectionPath(bool isLocal) const {
  return PositionsOf(GetForwardDirectionDirectedPath(isLocal));
}
std::vector<Vec3> TransformsPathData::GetBackwardDirectionPath(bool isLocal) const {
  return PositionsOf(GetBackwardDirectionDirectedPath(isLocal));
}

void Vector3MovementByPath::SetPoints(std::vector<Vec3> newPoints) {
  // Thrown before anything is changed, so the former path stays usable. Two points also make index
  // 1 a legal first target.
  if (newPoints.size() < 2) throw RangeError("a path has at least two points");
  points = std::move(newPoints);
  cachedDistancesBetweenPoints.clear();
  pathLength = 0;
  for (size_t i = 1; i < points.size(); ++i) {
    cachedDistancesBetweenPoints.push_back(Length(points[i] - points[i - 1]));
    pathLength += cachedDistancesBetweenPoints.back();
  }
  nextPointIndex = 1;
  currentPositionOnPath = points[0];
}

void Vector3MovementByPath::Reset() {
  // Points and lengths stay as they are. Without any points the at(0) below throws.
  pathCompleted = false;
  nextPointIndex = 1;
  currentPositionOnPath = points.at(0);
}

Vec3 Vector3MovementByPath::Move(float distance) {
  // One step may pass several points. With points at 0, 3 and 7 on an axis, Move(5) from the start
  // uses 3 to reach the second point and returns 5.
  while (true) {
    Vec3 target = points.at(nextPointIndex);
    float remaining = Length(target - currentPositionOnPath);
    if (distance <= remaining) {
      return currentPositionOnPath += Normalize(target - currentPositionOnPath) * distance;
    }
    if (nextPointIndex + 1 == points.size()) {
      pathCompleted = true;
      return target;
    }
    ++nextPointIndex;
    currentPositionOnPath = target;
    distance -= remaining;
  }
}

Vec3 Vector3MovementByPath::Lerp(float t) const {
  // With the same points at 0, 3 and 7, t = 0.5 gives 3.5 of 7; the first segment takes 3, and the
  // remaining 0.5 leads to 3.5.
  float distance = Clamp01(t) * pathLength;
  for (size_t i = 0; i < cachedDistancesBetweenPoints.size(); ++i) {
    float length = cachedDistancesBetweenPoints[i];
    if (distance <= length) return points[i] + Normalize(points[i + 1] - points[i]) * distance;
    distance -= length;
  }
  // Rounding in the subtractions can leave a small rest behind the last segment.
  return points.back();
}

REFLECT(RandomTransitionSelector) {
  BASE(Component);
  FIELD(parameter);
  FIELD(minIndex);
  FIELD(maxIndex);
  METHOD(ApplyRandom);
}

static Static<std::vector<int>> lastChosen;  // of all selectors, the newest first, three at most

void RandomTransitionSelector::ApplyRandom() {
  int index = 0;
  bool isNew = false;
  // Ten draws at most, because a range of three numbers or fewer can be wholly in lastChosen. The
  // last draw is then used although it repeats, and the list stays as it is.
  for (int i = 0; i < 10 && !isNew; ++i) {
    index = Random::Effects().Range(minIndex, maxIndex + 1);
    isNew = std::ranges::find(*lastChosen, index) == lastChosen->end();
  }
  if (isNew) {
    lastChosen->insert(lastChosen->begin(), index);
    if (lastChosen->size() > 3) lastChosen->pop_back();
  }
  if (Ref<Animator> animator = Get<Animator>()) {
    animator->SetInteger(parameter.empty() ? "TransitionIndex" : parameter, index);
  }
}
