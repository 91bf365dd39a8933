// Flat shapes that cars of a month and its tokens share: for MeshBuilder::Slab, round the origin, 1 being as
// far as they reach.
#pragma once

#include <vector>

#include "tools/models/Basics.h"

namespace models {

/// The right half from its lowest point to its highest one, and the same at the left.
std::vector<Vec2> Mirrored(std::vector<Vec2> half);
std::vector<Vec2> Scaled(std::vector<Vec2> outline, float aside, float up);
inline std::vector<Vec2> Scaled(const std::vector<Vec2>& outline, float by) {
  return Scaled(outline, by, by);
}

std::vector<Vec2> Heart();
std::vector<Vec2> MapleLeaf();
std::vector<Vec2> CloverLeaves();
/// Of as many rays; their valleys reach as far as `inner`.
std::vector<Vec2> Star(int rays, float inner);
std::vector<Vec2> Round(int corners);
/// The upper half of a disc.
std::vector<Vec2> HalfDisc();

}  // namespace models
