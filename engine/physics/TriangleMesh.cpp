#include "engine/physics/TriangleMesh.h"

#include <algorithm>
#include <array>
#include <limits>

#include "engine/core/Error.h"

namespace engine {

static Bounds BoundsOf(std::span<const Triangle> triangles) {
  Vec3 min(INFINITY), max(-INFINITY);
  for (const Triangle& triangle : triangles) {
    for (Vec3 corner : {triangle.a, triangle.a + triangle.ab, triangle.a + triangle.ac}) {
      min = glm::min(min, corner);
      max = glm::max(max, corner);
    }
  }
  return {(min + max) * 0.5f, (max - min) * 0.5f};
}

/// Puts the lower half, along the longest side, before the upper one.
static size_t Halve(std::span<Triangle> triangles) {
  const Vec3 size = BoundsOf(triangles).extents;
  const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  auto center = [axis](const Triangle& t) { return t.a[axis] * 3 + t.ab[axis] + t.ac[axis]; };
  const size_t half = triangles.size() / 2;
  std::nth_element(triangles.begin(), triangles.begin() + half, triangles.end(),
                   [&](const Triangle& a, const Triangle& b) { return center(a) < center(b); });
  return half;
}

TriangleMesh::TriangleMesh(std::span<const Vec3> vertices, std::span<const uint32_t> indices, Vec3 scale) {
  auto corner = [&](uint32_t index) {
    if (index >= vertices.size()) throw RangeError("a triangle asks for a vertex beyond the last");
    return vertices[index] * scale;
  };
  triangles_.reserve(indices.size() / 3);
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vec3 a = corner(indices[i]);
    Triangle triangle{a, corner(indices[i + 1]) - a, corner(indices[i + 2]) - a};
    const Vec3 normal = triangle.Normal();
    if (glm::dot(normal, normal) > 0) triangles_.push_back(triangle);
  }
  if (triangles_.empty()) return;
  bounds_ = BoundsOf(triangles_);
  Build(0, uint32_t(triangles_.size()));
}

uint32_t TriangleMesh::Build(uint32_t first, uint32_t count) {
  const auto index = uint32_t(nodes_.size());
  nodes_.emplace_back();
  const std::span all = std::span(triangles_).subspan(first, count);
  const auto middle = uint32_t(Halve(all));
  const std::array<uint32_t, 5> ends{0, uint32_t(Halve(all.first(middle))), middle,
                                     middle + uint32_t(Halve(all.subspan(middle))), count};
  for (int i = 0; i < 4; ++i) {
    const uint32_t begin = first + ends[i], size = ends[i + 1] - ends[i];
    const Bounds box = BoundsOf(all.subspan(ends[i], size));
    for (int axis = 0; axis < 3; ++axis) {
      nodes_[index].min[axis][i] = box.Min()[axis];
      nodes_[index].max[axis][i] = box.Max()[axis];
    }
    const bool leaf = size <= 3;
    const uint32_t below = leaf ? begin : Build(begin, size);
    nodes_[index].first[i] = below;
    nodes_[index].count[i] = leaf ? size : nodeBelow;
  }
  return index;
}

/// Triangles reach a little over their edges, or a wheel would fall through the seam of two.
static constexpr float edge = 1e-4f;

const Triangle* TriangleMesh::Raycast(Vec3 from, Vec3 direction, float& distance) const {
  Vec3 inverse;
  for (int axis = 0; axis < 3; ++axis) {  // finite also along an axis that the ray doesn't move on
    inverse[axis] = 1 / (std::abs(direction[axis]) < 1e-20f ? 1e-20f : direction[axis]);
  }
  const Triangle* nearest = nullptr;
  struct Waiting {
    uint32_t first, count;
    float enters;
  } stack[stackSize];
  uint32_t size = 0;
  if (!nodes_.empty()) stack[size++] = {0, nodeBelow, 0};
  while (size > 0) {
    const Waiting part = stack[--size];
    if (part.enters > distance) continue;
    if (part.count == nodeBelow) {
      const Node& node = nodes_[part.first];
      Four near{}, far = Four{} + distance;
      for (int axis = 0; axis < 3; ++axis) {
        const Four one = (node.min[axis] - from[axis]) * inverse[axis];
        const Four other = (node.max[axis] - from[axis]) * inverse[axis];
        const Four low = one < other ? one : other, high = one < other ? other : one;
        near = low > near ? low : near;
        far = high < far ? high : far;
      }
      const auto hit = near <= far;
      for (int i = 0; i < 4; ++i) {
        if (hit[i]) stack[size++] = {node.first[i], node.count[i], near[i]};
      }
      continue;
    }
    for (uint32_t i = part.first; i < part.first + part.count; ++i) {
      const Triangle& triangle = triangles_[i];
      const Vec3 p = glm::cross(direction, triangle.ac);
      const float determinant = glm::dot(triangle.ab, p);
      if (determinant == 0) continue;
      const float scale = 1 / determinant;
      const Vec3 toStart = from - triangle.a;
      const float u = glm::dot(toStart, p) * scale;
      if (!(u >= -edge && u <= 1 + edge)) continue;
      const Vec3 q = glm::cross(toStart, triangle.ab);
      const float v = glm::dot(direction, q) * scale;
      if (!(v >= -edge && u + v <= 1 + edge)) continue;
      const float at = glm::dot(triangle.ac, q) * scale;
      if (at >= 0 && at <= distance) distance = at, nearest = &triangle;
    }
  }
  return nearest;
}

}  // namespace engine
