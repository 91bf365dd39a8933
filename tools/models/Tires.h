// Wheels as models: their axle lies along x, their centre at the origin, and they look towards x.
#pragma once

#include <string>
#include <vector>

#include "tools/models/MeshBuilder.h"

namespace models {

enum class Detail { Near, Middle, Far };

// Where every car has its wheels, in metres. A body may draw them larger, or a little further out.
constexpr float wheelRadius = .35f, wheelWidth = .30f, wheelAside = .80f, wheelAlong = 1.30f;

struct TireDesign {
  std::string name;
  int spokes;
  float atHub, atRim;  // half a spoke's width there, as a share of the space that each spoke has
  uint32_t metal;
  float twist = 0;            // how far a spoke leans, in the same measure
  float rim = .76f;           // of the wheel's radius
  float dish = .05f;          // how deep the hub lies, metres
  uint32_t well = 0x0c0d10;   // behind the spokes
  uint32_t wall = 0;          // a coloured ring on the rubber
  uint32_t knobs = 0x25262c;  // every other block of the tread
  float glow = 0;             // of the metal
};

const std::vector<TireDesign>& TireDesigns();
/// All designs are alike from afar.
engine::Ref<engine::Mesh> MakeTire(const TireDesign& design, Detail detail);

}  // namespace models
