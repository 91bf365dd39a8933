// Walks along a route in surges, as its steps go.
#pragma once

#include <string>

#include "Sources/Common/Update/LayerComponent.h"

namespace engine {
class Animator;
}

namespace Ortavia::Velodash {

class TrafficRouteFollower;

/// It alone moves the follower of the route, which is switched off by itself.
class ZombieRouteFollower final : public LayerComponent {
 public:
  engine::Ref<TrafficRouteFollower> trafficRouteFollower;  // unset: that of this object
  engine::Ref<engine::Animator> animator;
  std::string movingAnimationCurveName = "anim_moving_curve";  // a number of its clip: the share of its speed
  std::string movingAnimatorParameterName = "walking";         // 1 while it walks
  float startMovingDelay = 0;                                  // seconds, the first time

  void UpdateObject(float deltaTime) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void StartMoving();

  int movingCurveHash_ = 0, movingParameterHash_ = 0;
  float defaultMovingSpeed = 0;
  bool isInited = false, isDisabled = false;
  REFLECTED(ZombieRouteFollower);
};

}  // namespace Ortavia::Velodash
