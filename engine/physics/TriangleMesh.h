// Triangles that are quickly found.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/physics/BoxTree.h"

namespace engine {

struct Triangle {
  Vec3 a, ab, ac;                                     // a corner, and the ways from it to the other two
  Vec3 Normal() const { return glm::cross(ab, ac); }  // not of length 1
  Vec3 ClosestPoint(Vec3 point) const;
};

/// It never changes.
class TriangleMesh {
 public:
  /// Three indices a triangle; RangeError for one beyond the vertices. Triangles without an area are left
  /// out.
  TriangleMesh(std::span<const Vec3> vertices, std::span<const uint32_t> indices, Vec3 scale = Vec3(1));

  const Bounds& bounds() const { return bounds_; }
  size_t Count() const { return triangles_.size(); }

  /// The nearest triangle, seen from either side, at from + direction * distance; null when there is none.
  /// `distance` comes in as the farthest that counts.
  const Triangle* Raycast(Vec3 from, Vec3 direction, float& distance) const;

  Vec3 ClosestPoint(Vec3 point) const;

  /// The normal of a contact at a point of the surface, towards what touches it there. Where triangles go on
  /// in one plane, the edge between them isn't one that a sliding box may trip over.
  Vec3 SmoothNormal(Vec3 point, Vec3 normal, Vec3 touching) const;

  /// Calls for each triangle near a box, until a call answers true. Says whether one did.
  template <class F>
  bool AnyIn(const Bounds& box, F call) const {
    return tree_.AnyIn(box, ~0u, [&](uint32_t first, uint32_t count) {
      return std::any_of(&triangles_[first], &triangles_[first] + count, call);
    });
  }

 private:
  std::vector<Triangle> triangles_;
  BoxTree tree_;
  Bounds bounds_;
};

}  // namespace engine
