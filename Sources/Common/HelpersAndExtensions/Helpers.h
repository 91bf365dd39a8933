// Geometry that cars, cameras and windows share.
#pragma once

#include <array>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace engine {
class Camera;
class RectTransform;
class Transform;
}  // namespace engine

struct Helpers {
  static engine::Ref<engine::Camera> MainCamera();
  static float ScaleCameraFovByCurrentAspect(float referenceFov, float referenceAspect, float currentAspect) {
    return currentAspect / referenceAspect * referenceFov;
  }
  /// A point of a canvas, as the camera has it in the world right before it. Without a camera: the main one.
  static engine::Vec3 UIWorildPosToCameraWorldPos(engine::Vec2 uiPos, const engine::RectTransform& canvas,
                                                  engine::Ref<engine::Camera> camera = nullptr);

  /// Ends that touch count, parallel lines never meet.
  static bool IsLineIntersects(engine::Vec2 line1Start, engine::Vec2 line1End, engine::Vec2 line2Start,
                               engine::Vec2 line2End);
  /// Whether it crosses the border; inside alone isn't enough.
  static bool IsRectIntersectsWithLine(engine::Vec2 rectCenter, engine::Vec2 rectSize, engine::Vec2 lineStart,
                                       engine::Vec2 lineEnd);
  /// 0 at the start, 1 at the end, and beyond.
  static float GetNormalizedTOfPointOnLineProjection2D(engine::Vec2 lineStart, engine::Vec2 lineEnd,
                                                       engine::Vec2 point);
  static engine::Vec2 GetPointOnLineProjection2D(engine::Vec2 lineStart, engine::Vec2 lineEnd,
                                                 engine::Vec2 point);
  static float InverseVector3Lerp(engine::Vec3 a, engine::Vec3 b, engine::Vec3 value);
  static engine::Vec3 RotatePointAroundPivot(engine::Vec3 point, engine::Vec3 pivot, engine::Vec3 degrees);

  /// The velocity that reaches the target's place on level ground.
  static engine::Vec3 CalculateBallisticVelocity(engine::Vec3 startPosition, engine::Vec3 targetPoint,
                                                 float degrees);
  struct BallisticArcs {
    int count = 0;                                                             // 0: out of reach
    std::array<engine::Vec3, 2> velocities{engine::Vec3(0), engine::Vec3(0)};  // the low arc first
  };
  /// `gravity`: how much it pulls down.
  static BallisticArcs SolveBallisticArc(engine::Vec3 startPosition, float projectileSpeed,
                                         engine::Vec3 targetPosition, float gravity);

  /// Around the box in another transform's own space. Without `from`, the box is the world's.
  static engine::Bounds GetBoundsInLocaleSpaceOfTransform(const engine::Bounds& bounds,
                                                          const engine::Transform* from,
                                                          const engine::Transform& target);
  static engine::Bounds ScaleBounds(const engine::Bounds& bounds, engine::Vec3 scale) {
    return {bounds.center * scale, bounds.extents * scale};
  }
  /// The pivot, in the parent's space, stays where it is seen.
  static void ScaleTransformAroundPivot(engine::Transform& target, engine::Vec3 pivot, engine::Vec3 newScale);
};
