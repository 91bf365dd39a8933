/*
 * Finds the segment nearest to a position, in the spline's own space, and blends the directions at
 * its two ends into one in world space.
 */
#include "Sources/game/Track/GuideSpline.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(GuideSpline) {
  BASE(Component);
  FIELD(points);
}

Vec3 GuideSpline::DirectionNear(Vec3 position) const {
  const Vec3 local = transform().PointToLocal(position);
  size_t nearest = 0;
  float along = 0, distance = std::numeric_limits<float>::infinity();
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    const Vec3 way = points[i + 1] - points[i];
    // The lower bound avoids a division by zero when two points coincide; `t` is then 0.
    const float t = Clamp01(dot(local - points[i], way) / std::max(dot(way, way), 1e-6f));
    const float away = glm::distance(local, points[i] + way * t);
    if (away >= distance) continue;
    nearest = i;
    along = t;
    distance = away;
  }
  // Each tangent runs between a point's neighbours, so the direction turns gradually along the
  // line instead of jumping at points.
  auto tangentAt = [&](size_t i) {
    return Normalize(points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0]);
  };
  // Comes before any tangent is taken: with no points, `size() - 1` would wrap.
  if (points.size() < 2) return transform().Forward();
  return transform().Rotation() * Normalize(Lerp(tangentAt(nearest), tangentAt(nearest + 1), along));
}

}  // namespace Ortavia::Velodash
