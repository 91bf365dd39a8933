// A line that leads round bends.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class GuideSpline final : public engine::Component {
 public:
  std::vector<engine::Vec3> points;  // beside its own place; two at least

  /// Where it leads to at its point nearest to `position`.
  engine::Vec3 DirectionNear(engine::Vec3 position) const;
  REFLECTED(GuideSpline);
};

}  // namespace Ortavia::Velodash
