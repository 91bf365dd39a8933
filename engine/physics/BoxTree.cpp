/*
 * Builds the tree over boxes by halving the items twice for each node, which gives four parts, and
 * going on in each part that is too big for a leaf. The items themselves are reordered, so a leaf
 * is just a range of places in them. The root is node 0, where the searches start.
 */
#include "engine/physics/BoxTree.h"

#include <algorithm>
#include <array>

namespace engine {

/// One box around all, and the layers of all.
static BoxTree::Item Around(std::span<const BoxTree::Item> items) {
  // Inside out, so that an empty part touches nothing and its leaf is never visited.
  BoxTree::Item all{.min = Vec3(INFINITY), .max = Vec3(-INFINITY), .layers = 0};
  for (const BoxTree::Item& item : items) {
    all.min = glm::min(all.min, item.min);
    all.max = glm::max(all.max, item.max);
    all.layers |= item.layers;
  }
  return all;
}

/// Puts the lower half, along the longest side, before the upper one.
static size_t Halve(std::span<BoxTree::Item> items) {
  const BoxTree::Item all = Around(items);
  const Vec3 size = all.max - all.min;
  const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  const size_t half = items.size() / 2;
  std::nth_element(items.begin(), items.begin() + ptrdiff_t(half), items.end(),
                   [axis](const BoxTree::Item& a, const BoxTree::Item& b) {
                     // Sums are twice the centres, which sort alike.
                     return a.min[axis] + a.max[axis] < b.min[axis] + b.max[axis];
                   });
  return half;
}

void BoxTree::Make(std::span<Item> items) {
  nodes_.clear();
  if (!items.empty()) Build(items, 0);
}

uint32_t BoxTree::Build(std::span<Item> items, uint32_t first) {
  const auto index = uint32_t(nodes_.size());
  nodes_.emplace_back();
  const size_t middle = Halve(items);
  // Ten items give 0, 2, 5, 7, 10. The braces work from left to right, and each half is only
  // reordered within itself.
  const std::array ends{size_t(0), Halve(items.first(middle)), middle, middle + Halve(items.subspan(middle)),
                        items.size()};
  for (size_t i = 0; i < 4; ++i) {
    const std::span part = items.subspan(ends[i], ends[i + 1] - ends[i]);
    const auto begin = uint32_t(first + ends[i]);
    const bool leaf = part.size() <= 4;
    const uint32_t below = leaf ? begin : Build(part, begin);
    const Item all = Around(part);
    // Taken after Build, which may have moved the nodes by adding more.
    Node& node = nodes_[index];
    for (int axis = 0; axis < 3; ++axis) {
      node.min[axis][i] = all.min[axis];
      node.max[axis][i] = all.max[axis];
    }
    node.layers[i] = all.layers;
    node.first[i] = below;
    node.count[i] = leaf ? uint32_t(part.size()) : nodeBelow;
  }
  return index;
}

}  // namespace engine
