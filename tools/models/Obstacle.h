// What stands in a driver's way, at its true size.
#pragma once

#include <functional>

#include "tools/models/MeshBuilder.h"

namespace models {

/// Its origin lies on the road below its middle, its front looks at those who come. What swings, rolls or
/// breaks off is a part of its own, with its origin where it turns.
struct Obstacle {
  /// Each track has one of each kind that its plan names, in its own style.
  enum class Kind {
    Barrier,    // low, across one lane
    Roadblock,  // across half the road
    Truck,
    Stack,  // breaks when it is hit
    Mover,  // rolls to and fro
    Gate,   // swings
    Ramp,
  };
  struct Part {
    std::string name;
    Vec3 place;
    engine::Ref<engine::Mesh> mesh;
  };

  Kind kind;
  std::vector<Part> parts;

  /// `draw` is called with a MeshBuilder&.
  template <typename Draw>
  Obstacle& Add(std::string name, Vec3 place, Draw draw) {
    MeshBuilder mesh;
    draw(mesh);
    parts.push_back({std::move(name), place, mesh.Build()});
    return *this;
  }
};

/// What is read from 100 m: two colours that the track's ground lacks.
struct WarningColors {
  uint32_t light, dark;
  float glow = .25f;
  uint32_t lamp = 0xffb01f;
};

/// Slanting stripes over a face: its lower left, lower right, upper right and upper left corner.
void Stripes(MeshBuilder& mesh, const Vec3 (&face)[4], int count, const WarningColors& colors);

/// A cross-section of {z, y}, drawn out from side to side. It must bulge outwards everywhere.
void Extrude(MeshBuilder& mesh, const std::vector<Vec2>& section, float halfWidth);
/// Stands on the road, 30 cm wide.
void AddWheel(MeshBuilder& mesh, float x, float z, float radius);

constexpr float rollerRadius = 1.2f;  // of a mover, as Obstacles/Mover has it

// The kinds that look alike on all tracks, but for their colours.
Obstacle MakeBarrier(const WarningColors& colors);    // 3.2 m wide, 1 m high
Obstacle MakeRoadblock(const WarningColors& colors);  // 5.4 m wide, 1.6 m high
Obstacle MakeRamp(const WarningColors& colors);       // 3.4 m wide, 8 m long, 1.3 m high
/// A gate of 5 m, whose `Arm` turns about its post.
Obstacle MakeGate(const WarningColors& colors);
/// Six pieces in three rows, each as large as `size`. `draw` draws one around its middle.
Obstacle MakeStack(Vec3 size, const std::function<void(MeshBuilder&, int index)>& draw);
/// 2.5 m wide, 8.6 m long. `load` draws on its bed: 1.1 m up, 2.3 m wide, z from -4.2 to 1.6.
Obstacle MakeTruck(const WarningColors& colors, uint32_t cab, const std::function<void(MeshBuilder&)>& load);

}  // namespace models
