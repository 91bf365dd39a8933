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
  float range = 2.3f;  // metres at which a point or spot has half its light

  // A sun's shadows lie around one object, and move with it: so the edges of that object's own shadow, the
  // only one that stands still in the picture, don't crawl.
  bool castsShadow = true;
  int shadowResolution = 1024;                                  // pixels along each side of the shadow map
  Ref<Transform> shadowFocus;                                   // unset: the camera
  float shadowAhead = 46, shadowBehind = 10, shadowAside = 15;  // metres from it

 protected:
  void Activated() override;
  void Deactivated() override;
  void OnDestroy() override;

 private:
  friend class RenderWorld;
  int index_ = -1;
  REFLECTED(Light);
};

}  // namespace engine
