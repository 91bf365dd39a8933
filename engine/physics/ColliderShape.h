// Volumes in the world: what they touch, and where.
#pragma once

#include "engine/core/Maths.h"

namespace engine {

class Transform;
class TriangleMesh;

/// Where a rigid thing stands, ready for many points.
struct Stand {
  static Stand Of(const Transform& transform);

  Vec3 origin{0};
  glm::mat3 axes{1};  // right, up, forward

  Vec3 ToWorld(Vec3 local) const { return origin + axes * local; }
  Vec3 ToLocal(Vec3 world) const { return (world - origin) * axes; }
  Stand operator*(const Stand& inside) const { return {ToWorld(inside.origin), axes * inside.axes}; }
  Stand Inverse() const { return {-origin * axes, glm::transpose(axes)}; }
};

struct ColliderShape {
  enum class Kind : uint8_t { Box, Sphere, Mesh };
  Kind kind = Kind::Box;
  Stand stand;
  Vec3 halfSize{0.5f};  // of a box; a sphere has its radius in all three
  const TriangleMesh* mesh = nullptr;

  static ColliderShape Box(const Stand& stand, Vec3 halfSize) { return {Kind::Box, stand, halfSize}; }
  static ColliderShape Sphere(Vec3 center, float radius) { return {Kind::Sphere, {center}, Vec3(radius)}; }
  static ColliderShape Mesh(const Stand& stand, const TriangleMesh& mesh) {
    return {Kind::Mesh, stand, Vec3(0), &mesh};
  }

  /// The same shape, carried by something that stands there.
  ColliderShape On(const Stand& carrier) const { return {kind, carrier * stand, halfSize, mesh}; }

  Bounds bounds() const;

  /// The point of the shape nearest to another; that one itself inside a box or sphere.
  Vec3 ClosestPoint(Vec3 point) const;

  /// Whether a ray comes in from outside, and then where: at from + direction * distance. `distance` comes in
  /// as the farthest that counts.
  bool Raycast(Vec3 from, Vec3 direction, float& distance, Vec3& normal) const;
};

/// Touching surfaces count. Two meshes never overlap.
bool Overlap(const ColliderShape& a, const ColliderShape& b);

}  // namespace engine
