// Lines in the world by which developers see what their code does.
#pragma once

#include <vector>

#include "engine/core/Maths.h"

namespace engine {

/// Only where the device's profile says "editor"; elsewhere a call does nothing.
class DebugLines {
 public:
  /// Over the picture, for so many seconds of game time. 0: in this frame.
  static void Add(Vec3 from, Vec3 to, Color color, float seconds = 0);
  /// Three circles, one around each axis.
  static void AddSphere(Vec3 center, float radius, Color color, float seconds = 0);

  struct Line {
    Vec3 from, to;
    Color color;
    double until;   // in game time
    int64_t frame;  // in which it was added
  };
  /// Those that are seen in this frame.
  static const std::vector<Line>& Lines();
};

}  // namespace engine
