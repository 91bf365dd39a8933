// Finds, among many boxes, those that a ray or another box touches.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Maths.h"

namespace engine {

/// A tree with four branches a node, whose boxes are compared at once.
class BoxTree {
 public:
  struct Item {
    Vec3 min{0}, max{0};
    uint32_t layers = ~0u;  // a search skips what has none of its own
    uint32_t index = 0;     // whatever the owner likes
  };

  /// Forgets what it had, and puts the items in an order in which neighbours lie together. Searches name them
  /// by their place there.
  void Make(std::span<Item> items);

  /// Calls for the items whose boxes a ray may touch, as a range of places. The call may shorten the
  /// distance.
  template <class F>
  void ForEachOn(Vec3 from, Vec3 direction, const float& distance, uint32_t layers, F call) const;
  /// Calls for those whose boxes touch the given one, until a call answers true. Says whether one did.
  template <class F>
  bool AnyIn(const Bounds& box, uint32_t layers, F call) const;

 private:
  using Four = float __attribute__((vector_size(16)));  // one number of each branch

  struct Node {
    Four min[3], max[3];
    uint32_t layers[4];
    uint32_t first[4];  // its items, or the node below
    uint32_t count[4];  // of items, or nodeBelow
  };
  static constexpr uint32_t nodeBelow = ~0u;
  static constexpr uint32_t stackSize = 64;  // a level has a quarter of the items of the one above

  uint32_t Build(std::span<Item> items, uint32_t first);

  std::vector<Node> nodes_;
};

template <class F>
void BoxTree::ForEachOn(Vec3 from, Vec3 direction, const float& distance, uint32_t layers, F call) const {
  if (nodes_.empty()) return;
  Vec3 inverse;
  for (int axis = 0; axis < 3; ++axis) {  // finite also along an axis that the ray doesn't move on
    inverse[axis] = 1 / (std::abs(direction[axis]) < 1e-20f ? 1e-20f : direction[axis]);
  }
  struct Branch {
    uint32_t first, count;
    float enters;
  } stack[stackSize];
  uint32_t size = 0;
  stack[size++] = {0, nodeBelow, 0};
  const Node* const nodes = nodes_.data();
  while (size > 0) {
    const Branch branch = stack[--size];
    if (branch.enters > distance) continue;
    if (branch.count != nodeBelow) {
      call(branch.first, branch.count);
      continue;
    }
    const Node& node = nodes[branch.first];
    Four near{}, far = Four{} + distance;
    for (int axis = 0; axis < 3; ++axis) {
      const Four one = (node.min[axis] - from[axis]) * inverse[axis];
      const Four other = (node.max[axis] - from[axis]) * inverse[axis];
      const Four low = one < other ? one : other, high = one < other ? other : one;
      near = low > near ? low : near;
      far = high < far ? high : far;
    }
    const auto hit = near <= far * 1.000001f;  // or rounding opens a gap between neighbours
    if (!__builtin_reduce_or(hit)) continue;
    for (int i = 0; i < 4; ++i) {
      if (hit[i] && node.layers[i] & layers) stack[size++] = {node.first[i], node.count[i], near[i]};
    }
  }
}

template <class F>
bool BoxTree::AnyIn(const Bounds& box, uint32_t layers, F call) const {
  const Vec3 min = box.Min(), max = box.Max();
  uint32_t stack[stackSize], size = 0;
  if (!nodes_.empty()) stack[size++] = 0;
  while (size > 0) {
    const Node& node = nodes_[stack[--size]];
    const auto touches = (node.min[0] <= max.x) & (node.min[1] <= max.y) & (node.min[2] <= max.z) &
                         (node.max[0] >= min.x) & (node.max[1] >= min.y) & (node.max[2] >= min.z);
    if (!__builtin_reduce_or(touches)) continue;
    for (int i = 0; i < 4; ++i) {
      if (!touches[i] || !(node.layers[i] & layers)) continue;
      if (node.count[i] == nodeBelow) {
        stack[size++] = node.first[i];
      } else if (call(node.first[i], node.count[i])) {
        return true;
      }
    }
  }
  return false;
}

}  // namespace engine
