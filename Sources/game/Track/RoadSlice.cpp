#include "Sources/game/Track/RoadSlice.h"

#include <algorithm>

#include "engine/core/Error.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(RoadSlicePoint) {
  FIELD(position);
  FIELD(normal);
  FIELD(lateralOffset);
}

REFLECT(RoadSlice) {
  FIELD(centerPoint);
  FIELD(forward);
  FIELD(right);
  FIELD(width);
  FIELD(distanceFromStart);
  FIELD(surfaceTypeID);
  FIELD(points);
  FIELD(isCliff);
  FIELD(ignoreRoadSurfaceRaycast);
}

/// Neighbouring slices look almost alike. A straight way between their directions is as good then, and
/// quicker.
static Vec3 Between(Vec3 a, Vec3 b, float t) {
  return dot(a, b) > 0.99f ? Normalize(Lerp(a, b, t)) : Slerp(a, b, t);
}

RoadSlicePoint RoadSlicePoint::Lerp(const RoadSlicePoint& a, const RoadSlicePoint& b, float t) {
  return {engine::Lerp(a.position, b.position, t), Between(a.normal, b.normal, t),
          engine::Lerp(a.lateralOffset, b.lateralOffset, t)};
}

RoadSliceNative RoadSlice::ToNative() const {
  if (points.size() != 7) throw ArgumentError("a road slice has seven points");
  RoadSliceNative native;
  native.centerPoint = centerPoint;
  native.forward = forward;
  native.right = right;
  native.width = width;
  native.distanceFromStart = distanceFromStart;
  native.surfaceTypeID = surfaceTypeID;
  native.ignoreRoadSurfaceRaycast = ignoreRoadSurfaceRaycast;
  std::copy(points.begin(), points.end(), native.points.begin());
  native.FindRotation();
  return native;
}

void RoadSliceNative::FindRotation() {
  rotation_ = LookRotation(forward, centerPoint.normal);
  isValid_ = true;
}

float RoadSliceNative::Height() const {
  return std::abs(ToLocal(points[3].position).y - ToLocal(points[6].position).y);
}

RoadSlicePoint RoadSliceNative::GetRoadSlicePointByLateralOffset(float lateralOffset) const {
  lateralOffset = std::clamp(lateralOffset, -width * 0.5f, width * 0.5f);
  for (size_t i = 1; i < points.size(); ++i) {
    const RoadSlicePoint &left = points[i - 1], &right = points[i];
    if (right.lateralOffset < lateralOffset) continue;
    return RoadSlicePoint::Lerp(
        left, right, (lateralOffset - left.lateralOffset) / (right.lateralOffset - left.lateralOffset));
  }
  return points.back();
}

RoadSliceNative RoadSliceNative::Lerp(const RoadSliceNative& a, const RoadSliceNative& b, float t) {
  RoadSliceNative slice;
  slice.centerPoint = RoadSlicePoint::Lerp(a.centerPoint, b.centerPoint, t);
  slice.forward = Between(a.forward, b.forward, t);
  slice.right = Between(a.right, b.right, t);
  slice.width = engine::Lerp(a.width, b.width, t);
  slice.distanceFromStart = engine::Lerp(a.distanceFromStart, b.distanceFromStart, t);
  slice.surfaceTypeID = a.surfaceTypeID;
  slice.ignoreRoadSurfaceRaycast = a.ignoreRoadSurfaceRaycast && b.ignoreRoadSurfaceRaycast;
  for (size_t i = 0; i < slice.points.size(); ++i)
    slice.points[i] = RoadSlicePoint::Lerp(a.points[i], b.points[i], t);
  slice.FindRotation();
  return slice;
}

}  // namespace Ortavia::Velodash
