/*
 * Answers geometric questions about boxes, spheres and meshes: their bounds, nearest points, ray
 * hits and overlaps. A shape is placed by a stand, a turn and an origin without scale, so lengths
 * are the same in its own space and in the world. Most questions are therefore moved into the
 * shape's space, solved there and the result moved back.
 */
#include "engine/physics/ColliderShape.h"

#include <array>

#include "engine/physics/TriangleMesh.h"
#include "engine/scene/Transform.h"

namespace engine {

using glm::cross;
using glm::dot;

Stand Stand::Of(const Transform& transform) {
  return {transform.Position(), glm::mat3_cast(transform.Rotation())};
}

Bounds ColliderShape::bounds() const {
  // Turning doesn't matter to a sphere, but all three parts of halfSize have to hold the radius
  // here.
  if (kind == Kind::Sphere) return {stand.origin, halfSize};
  const Bounds local = kind == Kind::Mesh ? mesh->bounds() : Bounds{Vec3(0), halfSize};
  // Each world axis collects what all three edges contribute, whatever their sign. A cube with
  // halves of 1, turned by 45 degrees about one axis, reaches about 1.41 along the other two.
  const glm::mat3 spread(glm::abs(stand.axes[0]), glm::abs(stand.axes[1]), glm::abs(stand.axes[2]));
  return {stand.ToWorld(local.center), spread * local.extents};
}

// ---- The nearest point ----

Vec3 ColliderShape::ClosestPoint(Vec3 point) const {
  const Vec3 local = stand.ToLocal(point);
  switch (kind) {
    case Kind::Box:
      return stand.ToWorld(glm::clamp(local, -halfSize, halfSize));
    case Kind::Sphere:
      return dot(local, local) <= halfSize.x * halfSize.x ? point
                                                          : stand.origin + Normalize(local) * halfSize.x;
    case Kind::Mesh:
      break;
  }
  return stand.ToWorld(mesh->ClosestPoint(local));
}

// ---- Rays ----

static bool RaycastBox(Vec3 halfSize, Vec3 from, Vec3 direction, float& distance, Vec3& normal) {
  // Narrows the ray to the stretch that lies between all three pairs of faces; near is where it
  // enters the last pair, and side tells which.
  float near = -INFINITY, far = distance;
  int side = -1;
  for (int axis = 0; axis < 3; ++axis) {
    // Running along a pair of faces, the ray is between them all the way or never.
    if (direction[axis] == 0) {
      if (std::abs(from[axis]) > halfSize[axis]) return false;
      continue;
    }
    // From -5 in direction 1 toward a half of 1, middle is 5 and the stretch runs from 4 to 6.
    const float middle = -from[axis] / direction[axis], half = halfSize[axis] / std::abs(direction[axis]);
    if (middle - half > near) near = middle - half, side = axis;
    far = std::min(far, middle + half);
  }
  // A negative near means that the ray starts inside or the box lies behind it; neither is a hit.
  // It also catches a direction of zero, for which side is still -1.
  if (near < 0 || near > far) return false;
  distance = near;
  normal = Vec3(0);
  normal[side] = direction[side] > 0 ? -1 : 1;
  return true;
}

static bool RaycastSphere(float radius, Vec3 from, Vec3 direction, float& distance, Vec3& normal) {
  // Solves for the first point at the radius. From (-5, 0, 0) in direction (1, 0, 0) with radius
  // 1, outside is 24, closing 5 and root 1, so near is 4.
  const float outside = dot(from, from) - radius * radius;
  const float length = dot(direction, direction), closing = -dot(from, direction);
  const float root = closing * closing - length * outside;
  // No hit from inside, when moving away, or when the ray passes by. The last also keeps the
  // square root below from a negative number.
  if (outside <= 0 || closing <= 0 || root < 0) return false;
  const float near = (closing - std::sqrt(root)) / length;
  if (near > distance) return false;
  distance = near;
  normal = (from + direction * near) / radius;
  return true;
}

bool ColliderShape::Raycast(Vec3 from, Vec3 direction, float& distance, Vec3& normal) const {
  // A vector times a matrix uses its transpose, which undoes a turn. The way keeps its length, so
  // distance means the same in both spaces.
  const Vec3 start = stand.ToLocal(from), way = direction * stand.axes;
  Vec3 local;
  if (kind == Kind::Mesh) {
    const Triangle* triangle = mesh->Raycast(start, way, distance);
    if (!triangle) return false;
    local = glm::normalize(triangle->Normal());
    // Triangles are hit from both sides, and the normal faces the ray.
    if (dot(local, way) > 0) local = -local;
  } else if (kind == Kind::Box ? !RaycastBox(halfSize, start, way, distance, local)
                               : !RaycastSphere(halfSize.x, start, way, distance, local)) {
    return false;
  }
  normal = stand.axes * local;
  return true;
}

// ---- Overlaps ----

/// Two convex things are apart when they are so along one of a few axes.
struct Range {
  float min, max;
};
static Range Along(Vec3 axis, const ColliderShape& box) {
  // The axis needn't have length 1, as it stretches both ranges in Apart alike.
  const float center = dot(axis, box.stand.origin), half = dot(glm::abs(axis * box.stand.axes), box.halfSize);
  return {center - half, center + half};
}
static Range Along(Vec3 axis, const Triangle& triangle) {
  const float a = dot(axis, triangle.a), b = a + dot(axis, triangle.ab), c = a + dot(axis, triangle.ac);
  return {std::min(a, std::min(b, c)), std::max(a, std::max(b, c))};
}
template <class Other>
static bool Apart(Vec3 axis, const ColliderShape& box, const Other& other) {
  const Range a = Along(axis, box), b = Along(axis, other);
  // Things that just touch aren't apart, so they overlap.
  return a.max < b.min || b.max < a.min;
}
template <class Other>
static bool ApartAcrossEdges(const ColliderShape& box, const Other& other, const std::array<Vec3, 3>& edges) {
  for (const Vec3& edge : edges) {
    for (int i = 0; i < 3; ++i) {
      const Vec3 axis = cross(box.stand.axes[i], edge);
      // Nearly parallel edges, within about a thousandth of a radian, give an axis that is mostly
      // rounding error and could part things that touch.
      const bool parallel = dot(axis, axis) < 1e-6f * dot(edge, edge);
      if (!parallel && Apart(axis, box, other)) return true;
    }
  }
  return false;
}

static bool BoxMeetsBox(const ColliderShape& a, const ColliderShape& b) {
  const glm::mat3 &x = a.stand.axes, &y = b.stand.axes;
  for (int i = 0; i < 3; ++i) {
    if (Apart(x[i], a, b) || Apart(y[i], a, b)) return false;
  }
  // With the six face directions these nine make the 15 axes that settle it for two boxes.
  return !ApartAcrossEdges(a, b, {y[0], y[1], y[2]});
}

static bool BoxMeetsTriangle(const ColliderShape& box, const Triangle& triangle) {
  for (int i = 0; i < 3; ++i) {
    if (Apart(box.stand.axes[i], box, triangle)) return false;
  }
  return !Apart(triangle.Normal(), box, triangle) &&
         !ApartAcrossEdges(box, triangle, {triangle.ab, triangle.ac, triangle.ac - triangle.ab});
}

static bool SphereMeets(const ColliderShape& sphere, Vec3 nearest) {
  const Vec3 way = nearest - sphere.stand.origin;
  return dot(way, way) <= sphere.halfSize.x * sphere.halfSize.x;
}

bool Overlap(const ColliderShape& a, const ColliderShape& b) {
  using enum ColliderShape::Kind;
  // Puts the higher kind second and so halves the cases. The box case below relies on Box being
  // the lowest, since it takes both for boxes.
  if (a.kind > b.kind) return Overlap(b, a);
  // A centre inside the other shape is its own nearest point, at distance 0.
  if (b.kind == Sphere) return SphereMeets(b, a.ClosestPoint(b.stand.origin));
  if (b.kind == Box) return BoxMeetsBox(a, b);
  // Two meshes are never compared and count as apart.
  if (a.kind == Mesh) return false;

  ColliderShape local = a;  // in the mesh's own space
  // One shape is moved instead of all the triangles, and the mesh can be searched as it is.
  local.stand = b.stand.Inverse() * a.stand;
  return b.mesh->AnyIn(local.bounds(), [&](const Triangle& triangle) {
    return a.kind == Sphere ? SphereMeets(local, triangle.ClosestPoint(local.stand.origin))
                            : BoxMeetsTriangle(local, triangle);
  });
}

}  // namespace engine
