// A cross-section of the road.
#pragma once

#include <array>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct RoadSlicePoint {
  engine::Vec3 position{0}, normal{0, 1, 0};  // in the world
  float lateralOffset = 0;                    // metres from the middle, to the right

  static RoadSlicePoint Lerp(const RoadSlicePoint& a, const RoadSlicePoint& b, float t);
  REFLECTED(RoadSlicePoint);
};

/// As the race uses it: a plain value. In its own frame x runs to the right, y along the normal, z forward.
struct RoadSliceNative {
  RoadSlicePoint centerPoint;
  engine::Vec3 forward{0, 0, 1}, right{1, 0, 0};
  float width = 0;
  float distanceFromStart = 0;  // along the road, metres
  int surfaceTypeID = 0;        // 0: none
  bool ignoreRoadSurfaceRaycast = false;
  std::array<RoadSlicePoint, 7> points;  // from the left edge to the right one; the fourth is the middle

  engine::Vec3 CenterPointPosition() const { return centerPoint.position; }
  engine::Vec3 Normal() const { return centerPoint.normal; }
  engine::Quat Rotation() const { return rotation_; }
  bool IsValid() const { return isValid_; }
  /// Between the middle and the right edge.
  float Height() const;

  engine::Vec3 ToLocal(engine::Vec3 worldPoint) const {
    return glm::conjugate(rotation_) * (worldPoint - centerPoint.position);
  }
  engine::Vec3 DirectionToLocal(engine::Vec3 direction) const {
    return glm::conjugate(rotation_) * direction;
  }
  engine::Vec3 ToWorld(engine::Vec3 localPoint) const {
    return centerPoint.position + rotation_ * localPoint;
  }

  /// On the road: the offset is kept within its width.
  RoadSlicePoint GetRoadSlicePointByLateralOffset(float lateralOffset) const;
  static RoadSliceNative Lerp(const RoadSliceNative& a, const RoadSliceNative& b, float t);
  /// As Lerp(a, b, t).GetRoadSlicePointByLateralOffset(lateralOffset), without the rest of the slice.
  static RoadSlicePoint LerpPoint(const RoadSliceNative& a, const RoadSliceNative& b, float t,
                                  float lateralOffset);

 private:
  friend struct RoadSlice;
  void FindRotation();
  engine::Quat rotation_ = engine::noTurn;
  bool isValid_ = false;
};

/// As levels store it.
struct RoadSlice {
  RoadSlicePoint centerPoint;
  engine::Vec3 forward{0, 0, 1}, right{1, 0, 0};
  float width = 0;
  float distanceFromStart = 0;
  int surfaceTypeID = 0;
  std::vector<RoadSlicePoint> points;  // seven
  bool isCliff = false;
  bool ignoreRoadSurfaceRaycast = false;

  RoadSliceNative ToNative() const;
  REFLECTED(RoadSlice);
};

}  // namespace Ortavia::Velodash
