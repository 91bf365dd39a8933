// Machines differ and are shared, so the speed of races is told beside that of bare physics.
#pragma once

#include <functional>

#include "engine/core/Maths.h"

namespace engine {

/// A road of 5 km with bends and crests, 15 m wide.
struct LongRoad {
  LongRoad();
  /// On its centre line, looking along it.
  Pose At(float distance) const;

  std::vector<Vec3> vertices;
  std::vector<uint32_t> indices;

 private:
  std::vector<Pose> line_;  // every metre
};

/// The time of steps of 0.02 s, as a multiple of the yardstick's, which takes turns of 500 steps with them: 8
/// boxes that hover over that road and cast 72 rays a step, in nothing but Bullet. The best turns count.
double ByYardstick(const std::function<void()>& step, int turns = 5);

}  // namespace engine
