/*
 * Converts stored cross-sections of the road into the plain values that a race uses, and blends
 * between them. Each conversion or full blend ends by finding the rotation, on which the local
 * frame and the validity depend. Points across the road are found by lateral offset, either in one
 * slice or straight between two, through the same search.
 */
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
  // Expects unit vectors; 0.99 is then an angle of about 8 degrees. A straight blend shortens the
  // vector, hence the Normalize.
  return dot(a, b) > 0.99f ? Normalize(Lerp(a, b, t)) : Slerp(a, b, t);
}

RoadSlicePoint RoadSlicePoint::Lerp(const RoadSlicePoint& a, const RoadSlicePoint& b, float t) {
  return {engine::Lerp(a.position, b.position, t), Between(a.normal, b.normal, t),
          engine::Lerp(a.lateralOffset, b.lateralOffset, t)};
}

RoadSliceNative RoadSlice::ToNative() const {
  // The native slice has an array of exactly seven, which the copy below would overrun with more
  // points and leave partly unfilled with fewer.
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

// Must run after forward and the centre's normal are set, and again if they change. Until then the
// slice counts as invalid and its frame isn't turned.
void RoadSliceNative::FindRotation() {
  rotation_ = LookRotation(forward, centerPoint.normal);
  isValid_ = true;
}

float RoadSliceNative::Height() const {
  // Measured along the slice's own normal, so a road that is tilted but flat across gives 0.
  return std::abs(ToLocal(points[3].position).y - ToLocal(points[6].position).y);
}

/// Between the two of seven points that it lies between.
template <class OffsetOf, class PointOf>
static RoadSlicePoint PointAt(float lateralOffset, float width, OffsetOf offsetOf, PointOf pointOf) {
  // Half the width is the limit on either side: with a width of 10, an offset of 7 becomes 5.
  lateralOffset = std::clamp(lateralOffset, -width * 0.5f, width * 0.5f);
  for (size_t i = 1; i < 7; ++i) {
    const float left = offsetOf(i - 1), right = offsetOf(i);
    if (right < lateralOffset) continue;
    // With neighbours at -5 and -3, an offset of -4 gives a share of 0.5. Offsets must rise from
    // left to right for the first match to be the right pair.
    return RoadSlicePoint::Lerp(pointOf(i - 1), pointOf(i), (lateralOffset - left) / (right - left));
  }
  // Reached when the offset is within half the width but still beyond the last point, as width and
  // offsets are separate values.
  return pointOf(6);
}

RoadSlicePoint RoadSliceNative::GetRoadSlicePointByLateralOffset(float lateralOffset) const {
  return PointAt(
      lateralOffset, width, [&](size_t i) { return points[i].lateralOffset; },
      [&](size_t i) { return points[i]; });
}

RoadSlicePoint RoadSliceNative::LerpPoint(const RoadSliceNative& a, const RoadSliceNative& b, float t,
                                          float lateralOffset) {
  // Offsets are blended as the search needs them, and whole points just for the pair that is
  // found, instead of all seven.
  return PointAt(
      lateralOffset, engine::Lerp(a.width, b.width, t),
      [&](size_t i) { return engine::Lerp(a.points[i].lateralOffset, b.points[i].lateralOffset, t); },
      [&](size_t i) { return RoadSlicePoint::Lerp(a.points[i], b.points[i], t); });
}

RoadSliceNative RoadSliceNative::Lerp(const RoadSliceNative& a, const RoadSliceNative& b, float t) {
  RoadSliceNative slice;
  slice.centerPoint = RoadSlicePoint::Lerp(a.centerPoint, b.centerPoint, t);
  slice.forward = Between(a.forward, b.forward, t);
  slice.right = Between(a.right, b.right, t);
  slice.width = engine::Lerp(a.width, b.width, t);
  slice.distanceFromStart = engine::Lerp(a.distanceFromStart, b.distanceFromStart, t);
  // A number can't be blended, so the first slice's surface holds right up to the second, even at
  // t = 0.9.
  slice.surfaceTypeID = a.surfaceTypeID;
  // One slice that allows the raycast is enough to allow it in between.
  slice.ignoreRoadSurfaceRaycast = a.ignoreRoadSurfaceRaycast && b.ignoreRoadSurfaceRaycast;
  for (size_t i = 0; i < slice.points.size(); ++i)
    slice.points[i] = RoadSlicePoint::Lerp(a.points[i], b.points[i], t);
  slice.FindRotation();
  return slice;
}

}  // namespace Ortavia::Velodash
