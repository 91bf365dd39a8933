// Goes along a path of points that look somewhere.
#pragma once

#include <vector>

#include "Sources/Common/Paths/DirectedPoint.h"

namespace Ortavia::Velodash {

class MovementByDirectedPath final : public engine::Object {
 public:
  MovementByDirectedPath() = default;
  explicit MovementByDirectedPath(std::vector<DirectedPoint> points) { SetPoints(std::move(points)); }
  /// At least two. It stands at the first one then.
  void SetPoints(std::vector<DirectedPoint> points);
  void Reset();

  DirectedPoint Move(float byDistance);
  /// At a share of the whole way, wherever it stands.
  DirectedPoint Lerp(float t) const;
  bool PathIsCompleted() const { return pathIsCompleted_; }
  float NormalizedDistanceTraveled() const {
    return pathLength > 0 ? engine::Clamp01(totalDistanceMoved / pathLength) : 0;
  }
  float GetPathLength() const { return pathLength; }

 private:
  std::vector<DirectedPoint> pathPoints;
  std::vector<float> cachedDistancesBetweenPoints;
  engine::Vec3 currentPositionOnPath{0};
  float totalDistanceMoved = 0, pathLength = 0;
  size_t nextPointIndex = 1;
  bool pathIsCompleted_ = false;
};

}  // namespace Ortavia::Velodash
