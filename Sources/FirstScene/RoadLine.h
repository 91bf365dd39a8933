// The middle of a road as a line through space, taken from its models.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

class RoadLine {
 public:
  struct Place {
    engine::Vec3 centre, forward, right, up;
  };

  explicit RoadLine(const engine::SceneObject& track);
  /// By metres from its start.
  Place At(float along) const;
  engine::Vec3 OnRoad(float along, float across, float height = 0) const;
  float Length() const { return points_.empty() ? 0 : points_.back().along; }

 private:
  struct Point {
    float along;
    engine::Vec3 centre, up;
  };
  std::vector<Point> points_;
};
