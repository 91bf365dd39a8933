/*
 * Walks a path of straight segments by any step the caller asks for. SetPoints measures the
 * segments and rewinds; Move then carries a running position from segment to segment, while Lerp
 * finds a place from the stored lengths alone and leaves that position as it is.
 */
#include "Sources/game/Track/MovementByDirectedPath.h"

#include "engine/core/Error.h"

using namespace engine;

namespace Ortavia::Velodash {

void MovementByDirectedPath::SetPoints(std::vector<DirectedPoint> points) {
  // Checked before anything changes, so a path that is refused leaves the old one in use.
  if (points.size() < 2) throw ArgumentError("a path has at least two points");
  pathPoints = std::move(points);
  cachedDistancesBetweenPoints.clear();
  pathLength = 0;
  for (size_t i = 1; i < pathPoints.size(); ++i) {
    float distance = glm::distance(pathPoints[i - 1].position, pathPoints[i].position);
    cachedDistancesBetweenPoints.push_back(distance);
    pathLength += distance;
  }
  Reset();
}

// Needs points: front() of an empty path is undefined.
void MovementByDirectedPath::Reset() {
  totalDistanceMoved = 0;
  currentPositionOnPath = pathPoints.front().position;
  nextPointIndex = 1;
  pathIsCompleted_ = false;
}

DirectedPoint MovementByDirectedPath::Move(float distance) {
  totalDistanceMoved += distance;
  // One step may pass several points. With points at 0, 3 and 10, a first Move(5) spends 3 on the
  // first segment and ends 2 into the second, at t = 2/7.
  while (!pathIsCompleted_) {
    const DirectedPoint &from = pathPoints[nextPointIndex - 1], &to = pathPoints[nextPointIndex];
    float remaining = glm::distance(currentPositionOnPath, to.position);
    if (distance <= remaining) {
      currentPositionOnPath += Normalize(to.position - currentPositionOnPath) * distance;
      float length = cachedDistancesBetweenPoints[nextPointIndex - 1];
      float t = length > 0 ? glm::distance(from.position, currentPositionOnPath) / length : 1;
      return DirectedPoint::Lerp(from, to, t);
    }
    distance -= remaining;
    currentPositionOnPath = to.position;
    // Reached only by a step longer than what remains. A step that ends exactly on the last point
    // returns that point, but the path counts as completed with the next longer one.
    pathIsCompleted_ = ++nextPointIndex == pathPoints.size();
  }
  return pathPoints.back();
}

DirectedPoint MovementByDirectedPath::Lerp(float t) const {
  float way = Clamp01(t) * pathLength;
  for (size_t i = 0; i < cachedDistancesBetweenPoints.size(); ++i) {
    float length = cachedDistancesBetweenPoints[i];
    if (way <= length)
      return DirectedPoint::Lerp(pathPoints[i], pathPoints[i + 1], length > 0 ? way / length : 0);
    way -= length;
  }
  return pathPoints.back();
}

}  // namespace Ortavia::Velodash
