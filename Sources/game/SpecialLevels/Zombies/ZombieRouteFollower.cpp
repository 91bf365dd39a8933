/*
 * Moves a zombie along its route at a speed that its animation clip dictates. OnEnable leads to
 * StartMoving, after a delay the first time, which sets the animator walking and joins the physics
 * layer; from then on UpdateObject drives the route follower.
 */
#include "Sources/game/SpecialLevels/Zombies/ZombieRouteFollower.h"

#include "Sources/game/LevelDesign/CallLater.h"
#include "Sources/game/LevelDesign/TrafficRouteFollower.h"
#include "engine/animation/Animator.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(ZombieRouteFollower) {
  BASE(Component);
  FIELD(trafficRouteFollower);
  FIELD(animator);
  FIELD(movingAnimationCurveName);
  FIELD(movingAnimatorParameterName);
  FIELD(startMovingDelay);
}

void ZombieRouteFollower::OnCreate() {
  if (!trafficRouteFollower) trafficRouteFollower = Get<TrafficRouteFollower>();
  // Read once, before UpdateObject begins to overwrite the follower's speed; read later it would
  // already be scaled.
  defaultMovingSpeed = trafficRouteFollower->FollowSpeed();
  movingCurveHash_ = Animator::Hash(movingAnimationCurveName);
  movingParameterHash_ = Animator::Hash(movingAnimatorParameterName);
}

void ZombieRouteFollower::OnEnable() {
  isDisabled = false;
  if (isInited) return StartMoving();
  CallLater<&ZombieRouteFollower::StartMoving>(*this, startMovingDelay);
}
void ZombieRouteFollower::OnDisable() {
  isDisabled = true;
  LayerComponent::OnDisable();
}

void ZombieRouteFollower::StartMoving() {
  // The delayed call may arrive after it was disabled. isInited then stays false, so the next
  // enabling waits again.
  if (isDisabled) return;
  isInited = true;
  animator->SetInteger(movingParameterHash_, 1);
  JoinLayer(EUpdateLayer::Physics);
}

void ZombieRouteFollower::UpdateObject(float deltaTime) {
  // With a usual speed of 2, a curve value of 0.5 gives 1, and 0 stands still between steps.
  trafficRouteFollower->SetFollowSpeed(animator->GetFloat(movingCurveHash_) * defaultMovingSpeed);
  trafficRouteFollower->UpdateObject(deltaTime);
}

}  // namespace Ortavia::Velodash
