/*
 * Computes points, velocities and boxes from its arguments and keeps no state between calls. The
 * rectangle test runs the line test on its four edges, and point projection builds on the
 * normalized position along the line. ScaleTransformAroundPivot alone changes an object passed to
 * it.
 */
#include "Sources/Common/HelpersAndExtensions/Helpers.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/RectTransform.h"

using namespace engine;

Ref<Camera> Helpers::MainCamera() { return Camera::Main(); }

Vec3 Helpers::UIWorildPosToCameraWorldPos(Vec2 uiPos, const RectTransform& canvas, Ref<Camera> camera) {
  if (!camera) camera = MainCamera();
  // The canvas size in world units. On a canvas 960 wide, a point 240 right of its position gives
  // (240 + 480) / 960 = 0.75.
  Vec2 size = canvas.SizeDelta() * Vec2(canvas.LocalScale());
  return camera->ViewportToRay((uiPos - Vec2(canvas.Position()) + size * 0.5f) / size).origin;
}

bool Helpers::IsLineIntersects(Vec2 line1Start, Vec2 line1End, Vec2 line2Start, Vec2 line2End) {
  Vec2 d1 = line1End - line1Start, d2 = line2End - line2Start, e = line1Start - line2Start;
  float denominator = d1.x * d2.y - d1.y * d2.x;
  // Parallel lines make the denominator 0, so both results are infinite or NaN and fail the range
  // test below.
  float a = (e.y * d2.x - e.x * d2.y) / denominator, b = (d1.x * e.y - d1.y * e.x) / denominator;
  return a >= 0 && a <= 1 && b >= 0 && b <= 1;
}

bool Helpers::IsRectIntersectsWithLine(Vec2 rectCenter, Vec2 rectSize, Vec2 lineStart, Vec2 lineEnd) {
  Vec2 min = rectCenter - rectSize / 2.f, max = rectCenter + rectSize / 2.f;
  std::array<Vec2, 4> corners{min, Vec2(min.x, max.y), max, Vec2(max.x, min.y)};
  for (size_t i = 0; i < 4; ++i) {
    if (IsLineIntersects(corners[i], corners[(i + 1) % 4], lineStart, lineEnd)) return true;
  }
  return false;
}

float Helpers::GetNormalizedTOfPointOnLineProjection2D(Vec2 lineStart, Vec2 lineEnd, Vec2 point) {
  Vec2 along = lineEnd - lineStart;
  // Not clamped. From (0, 0) to (10, 0), the point (3, 4) gives 30 / 100 = 0.3. The two ends must
  // differ.
  return glm::dot(point - lineStart, along) / glm::dot(along, along);
}
Vec2 Helpers::GetPointOnLineProjection2D(Vec2 lineStart, Vec2 lineEnd, Vec2 point) {
  return lineStart +
         (lineEnd - lineStart) * GetNormalizedTOfPointOnLineProjection2D(lineStart, lineEnd, point);
}
float Helpers::InverseVector3Lerp(Vec3 a, Vec3 b, Vec3 value) {
  return glm::dot(value - a, b - a) / glm::dot(b - a, b - a);
}
Vec3 Helpers::RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 degrees) {
  return pivot + Euler(degrees) * (point - pivot);
}

Vec3 Helpers::CalculateBallisticVelocity(Vec3 startPosition, Vec3 targetPoint, float degrees) {
  float angle = glm::radians(degrees);
  Vec3 direction = targetPoint - startPosition;
  direction.y = 0;
  float distance = Length(direction);
  // The level range formula solved for speed: distance 10 at 45 degrees under gravity 10 gives 10.
  // The angle must lie between 0 and 90 degrees.
  float speed = std::sqrt(distance * std::abs(Physics::Gravity().y) / std::sin(2 * angle));
  direction.y = distance * std::tan(angle);
  return Normalize(direction) * speed;
}

Helpers::BallisticArcs Helpers::SolveBallisticArc(Vec3 startPosition, float speed, Vec3 targetPosition,
                                                  float gravity) {
  Vec3 way = targetPosition - startPosition;
  Vec3 ground(way.x, 0, way.z);
  float x = Length(ground), square = speed * speed;
  // With speed 10, gravity 10 and level distance 8 this is 10000 - 6400 = 3600. Its root 60 leads
  // to atan2(40, 80) and atan2(160, 80), about 27 and 63 degrees.
  float root = square * square - gravity * (gravity * x * x + 2 * way.y * square);
  if (root < 0) return {};
  root = std::sqrt(root);
  BallisticArcs arcs;
  for (float angle : {std::atan2(square - root, gravity * x), std::atan2(square + root, gravity * x)}) {
    arcs.velocities[size_t(arcs.count++)] =
        (Normalize(ground) * std::cos(angle) + up * std::sin(angle)) * speed;
    // At the very limit of the range both angles are equal, so one arc is stored.
    if (root == 0) break;
  }
  return arcs;
}

Bounds Helpers::GetBoundsInLocaleSpaceOfTransform(const Bounds& bounds, const Transform* from,
                                                  const Transform& target) {
  auto map = [&](Vec3 point) { return target.PointToLocal(from ? from->PointToWorld(point) : point); };
  Bounds result{map(bounds.center), Vec3(0)};
  for (int corner = 0; corner < 8; ++corner) {
    // Turning can make any corner the outermost, so all eight are mapped. The bits pick the signs:
    // corner 5 gives (-1, 1, -1).
    Vec3 sign(corner & 1 ? -1 : 1, corner & 2 ? -1 : 1, corner & 4 ? -1 : 1);
    result.Encapsulate(map(bounds.center + bounds.extents * sign));
  }
  return result;
}

void Helpers::ScaleTransformAroundPivot(Transform& target, Vec3 pivot, Vec3 newScale) {
  // Must be read before the new scale is set. Pivot 2, position 5 and scale 1 to 2 give 2 + 3 * 2
  // = 8.
  float factor = newScale.x / target.LocalScale().x;
  target.SetLocalScale(newScale);
  target.SetLocalPosition(pivot + (target.LocalPosition() - pivot) * factor);
}
