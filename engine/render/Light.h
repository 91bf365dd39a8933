// What shines: one sun, and a few lamps.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

/// A sun shines along its object's forward axis, everywhere; a camera takes the sun of its own scene, or else
/// the first. A spot shines along that axis in a cone. Of points and spots, the nearest few count.
class Light : public Component {
 public:
  enum class Kind { Sun, Point, Spot };
  Kind kind = Kind::Sun;
  Color color{1, 1, 1, 1};
  float strength = 1;
  float range = 2.3f;       // metres at which a point has half its light
  bool castsShadow = true;  // a sun only

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class RenderWorld;
  int index_ = -1;
  REFLECTED(Light);
};

}  // namespace engine
