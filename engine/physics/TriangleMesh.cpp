/*
 * Answers rays, closest points and contact normals for a fixed set of triangles. The constructor
 * scales the corners, drops flat triangles and sorts the rest to fit a BoxTree; every question
 * then asks the tree for runs of triangles near a ray or box and tests those one by one. Nothing
 * is written after construction, so questions may come in any order.
 */
#include "engine/physics/TriangleMesh.h"

#include <algorithm>
#include <limits>

#include "engine/core/Error.h"

namespace engine {

using glm::cross;
using glm::dot;

TriangleMesh::TriangleMesh(std::span<const Vec3> vertices, std::span<const uint32_t> indices, Vec3 scale) {
  auto corner = [&](uint32_t index) {
    if (index >= vertices.size()) throw RangeError("a triangle asks for a vertex beyond the last");
    return vertices[index] * scale;
  };
  std::vector<Triangle> triangles;
  std::vector<BoxTree::Item> boxes;
  triangles.reserve(indices.size() / 3);
  boxes.reserve(indices.size() / 3);
  Vec3 least(INFINITY), most(-INFINITY);
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vec3 a = corner(indices[i]), b = corner(indices[i + 1]), c = corner(indices[i + 2]);
    // Without an area there is no normal, and ClosestPoint would divide by zero.
    if (cross(b - a, c - a) == Vec3(0)) continue;
    const Vec3 min = glm::min(a, glm::min(b, c)), max = glm::max(a, glm::max(b, c));
    least = glm::min(least, min);
    most = glm::max(most, max);
    boxes.push_back({.min = min, .max = max, .index = uint32_t(triangles.size())});
    triangles.push_back({a, b - a, c - a});
  }
  if (triangles.empty()) return;
  bounds_ = {(least + most) * 0.5f, (most - least) * 0.5f};
  tree_.Make(boxes);
  triangles_.reserve(triangles.size());
  // Stored in the order that the boxes have after Make, because the tree answers with a first and
  // a count that index triangles_ directly.
  for (const BoxTree::Item& box : boxes) triangles_.push_back(triangles[box.index]);
}

/// Triangles reach a little over their edges, or a wheel would fall through the seam of two.
static constexpr float edge = 1e-4f;

const Triangle* TriangleMesh::Raycast(Vec3 from, Vec3 direction, float& distance) const {
  // With an infinite limit, a distance that overflows would count as a hit.
  distance = std::min(distance, std::numeric_limits<float>::max());
  const Triangle* nearest = nullptr;
  tree_.ForEachOn(from, direction, distance, ~0u, [&](uint32_t first, uint32_t count) {
    for (const Triangle& triangle : std::span(triangles_.data() + first, count)) {
      const Vec3 p = cross(direction, triangle.ac);
      const float determinant = dot(triangle.ab, p);
      if (determinant == 0) continue;
      const float scale = 1 / determinant;
      const Vec3 toStart = from - triangle.a;
      const float u = dot(toStart, p) * scale;
      // Written as a negation so that NaN is skipped too.
      if (!(u >= -edge && u <= 1 + edge)) continue;
      const Vec3 q = cross(toStart, triangle.ab);
      const float v = dot(direction, q) * scale;
      if (!(v >= -edge && u + v <= 1 + edge)) continue;
      const float at = dot(triangle.ac, q) * scale;
      if (at >= 0 && at <= distance) distance = at, nearest = &triangle;
    }
  });
  return nearest;
}

Vec3 Triangle::ClosestPoint(Vec3 point) const {
  const Vec3 normal = Normal(), from = point - a;
  // Its weights of b and c, when it lies over the triangle.
  const float area = dot(normal, normal);
  // With ab (2, 0, 0), ac (0, 2, 0) and the point (0.5, 1, 3) from a, the weights are 0.25 and
  // 0.5, which gives (0.5, 1, 0).
  const float b = dot(cross(from, ac), normal) / area, c = dot(cross(ab, from), normal) / area;
  if (b >= 0 && c >= 0 && b + c <= 1) return a + ab * b + ac * c;

  Vec3 nearest = a;
  float distance = INFINITY;
  // Not over the triangle, so the nearest point lies on one of the three edges, each clamped to
  // its ends.
  for (auto [start, edge] : {std::pair(a, ab), {a, ac}, {a + ab, ac - ab}}) {
    const Vec3 on = start + edge * Clamp01(dot(point - start, edge) / dot(edge, edge));
    const float apart = dot(on - point, on - point);
    if (apart < distance) distance = apart, nearest = on;
  }
  return nearest;
}

Vec3 TriangleMesh::ClosestPoint(Vec3 point) const {
  if (triangles_.empty()) return point;
  Vec3 nearest = point;
  float distance = INFINITY;
  const Vec3 toBox = bounds_.ClosestPoint(point) - point;
  // What lies outside the box is at least `reach` away, so a find within that distance is final.
  // One 3 away, found with a reach of 2, calls for another round with 4, as something nearer may
  // lie beside the box.
  for (float reach = Length(toBox) + 1; distance > reach * reach; reach *= 2) {
    AnyIn({point, Vec3(reach)}, [&](const Triangle& triangle) {
      const Vec3 on = triangle.ClosestPoint(point);
      const float apart = dot(on - point, on - point);
      if (apart < distance) distance = apart, nearest = on;
      return false;
    });
  }
  return nearest;
}

Vec3 TriangleMesh::SmoothNormal(Vec3 point, Vec3 normal, Vec3 touching) const {
  constexpr float reach = 0.02f, level = 0.99f;
  auto isNear = [](const Triangle& triangle, Vec3 place) {
    return glm::distance(triangle.ClosestPoint(place), place) < reach;
  };
  Vec3 plane(0);
  const bool bent = AnyIn({point, Vec3(reach)}, [&](const Triangle& triangle) {
    if (!isNear(triangle, point)) return false;
    const Vec3 own = glm::normalize(triangle.Normal());
    if (plane == Vec3(0)) plane = own;
    // The sign doesn't count, so triangles wound the other way still pass as one plane. About 8
    // degrees make a bend.
    return std::abs(dot(plane, own)) < level;
  });
  if (bent || plane == Vec3(0)) return normal;
  if (dot(plane, touching - point) < 0) plane = -plane;
  if (dot(plane, normal) > level) return plane;

  // Looks 0.04 to both sides along the plane, the way the normal leans. Only if the surface goes
  // on at both is the edge an inner one.
  const Vec3 aside = glm::normalize(normal - plane * dot(normal, plane)) * (reach * 2);
  for (Vec3 place : {point + aside, point - aside}) {
    if (!AnyIn({place, Vec3(reach)}, [&](const Triangle& triangle) { return isNear(triangle, place); })) {
      return normal;  // the surface ends here
    }
  }
  return plane;
}

}  // namespace engine
