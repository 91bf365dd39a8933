// Triangles that are quickly found.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Maths.h"

namespace engine {

struct Triangle {
  Vec3 a, ab, ac;                                     // a corner, and the ways from it to the other two
  Vec3 Normal() const { return glm::cross(ab, ac); }  // not of length 1
};

/// A tree of boxes over triangles. It never changes.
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

  /// Calls for each triangle whose box touches the given one, until a call answers true. Says whether one
  /// did.
  template <class F>
  bool Any(const Bounds& box, F call) const {
    const Vec3 min = box.Min(), max = box.Max();
    uint32_t stack[stackSize], size = 0;
    if (!nodes_.empty()) stack[size++] = 0;
    while (size > 0) {
      const Node& node = nodes_[stack[--size]];
      const auto touches = (node.min[0] <= max.x) & (node.min[1] <= max.y) & (node.min[2] <= max.z) &
                           (node.max[0] >= min.x) & (node.max[1] >= min.y) & (node.max[2] >= min.z);
      for (int i = 0; i < 4; ++i) {
        if (!touches[i]) continue;
        if (node.count[i] == nodeBelow) {
          stack[size++] = node.first[i];
          continue;
        }
        for (uint32_t t = node.first[i]; t < node.first[i] + node.count[i]; ++t) {
          if (call(triangles_[t])) return true;
        }
      }
    }
    return false;
  }

 private:
  using Four = float __attribute__((vector_size(16)));  // one number of four boxes, for one instruction

  struct Node {  // the boxes of four parts
    Four min[3], max[3];
    uint32_t first[4];  // of the part's triangles, or the node below
    uint32_t count[4];  // of triangles, or nodeBelow
  };
  static constexpr uint32_t nodeBelow = ~0u;
  static constexpr uint32_t stackSize =
      64;  // each level has a quarter of the triangles, and leaves three parts

  uint32_t Build(uint32_t first, uint32_t count);

  std::vector<Triangle> triangles_;
  std::vector<Node> nodes_;
  Bounds bounds_;
};

}  // namespace engine
