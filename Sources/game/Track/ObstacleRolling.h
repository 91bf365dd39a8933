// Lets a ball, a cask or a reel roll instead of slide.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// Turns a part about its axle, which looks along the road, by the way that this object goes across.
class ObstacleRolling final : public engine::Component {
 public:
  engine::Ref<engine::Transform> part;
  float radius = 1;  // metres

 protected:
  void OnEnable() override;
  void OnUpdate() override;

 private:
  engine::Vec3 lastPlace_{0};
  REFLECTED(ObstacleRolling);
};

}  // namespace Ortavia::Velodash
