// What stands in a driver's way, at its true size.
#pragma once

#include "tools/models/MeshBuilder.h"

namespace models {

/// Its origin lies on the road below its middle, its front looks at those who come. What swings, rolls or
/// breaks off is a part of its own, with its origin where it turns.
struct Obstacle {
  /// Each track has one of each kind, in its own style.
  enum class Kind {
    Barrier,    // low, across one lane
    Roadblock,  // across half the road
    Truck,
    Stack,  // breaks when it is hit
    Mover,  // swings or rolls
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

}  // namespace models
