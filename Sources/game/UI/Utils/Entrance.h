// How the parts of a window come to their places.
#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Ortavia::UI {

/// Each time it is switched on, its rectangle glides to where it belongs.
class Entrance : public engine::Component {
 public:
  engine::Vec2 from{0};       // so far beside its place, in units
  engine::Vec2 fromScale{1};  // from its pivot
  float delay = 0;            // seconds
  float apart = 0;            // later than the sibling before it
  float seconds = 0.25f;
  engine::Ease ease = engine::Ease::OutExpo;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Show(float way);
  engine::Vec2 place_{0};
  engine::Vec3 scale_{1};
  engine::Ref<engine::Tween> tween_;
  REFLECTED(Entrance);
};

}  // namespace Ortavia::UI
