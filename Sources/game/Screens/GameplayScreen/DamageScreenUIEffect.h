// A flash over the whole screen when the player's car crashes.
#pragma once

#include "Sources/Common/Update/LayerComponent.h"
#include "engine/core/Curve.h"
#include "engine/core/Subscriptions.h"

namespace engine {
class Image;
}

namespace Ortavia::Velodash {

class CarActor;

class DamageScreenUIEffect : public LayerComponent {
 public:
  engine::Ref<engine::Image> damageScreenOverlay;
  engine::Color startColor, endColor;
  engine::Curve animationCurve = engine::Curve::Linear();  // from one colour to the other
  float animationTime = 0.5f;                              // seconds
  float minAnimationTimeBeforeRestart = 0.3f;              // a crash before that changes nothing

  void UpdateObject(float deltaTime) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnCarCollidedWithObstacle(const engine::Ref<CarActor>& car, bool isLethal);
  void Stop();
  bool isPlaying_ = false;
  float animationTimer = 0;
  engine::Subscriptions listens_;
  REFLECTED(DamageScreenUIEffect);
};

}  // namespace Ortavia::Velodash
