/*
 * Keeps a wheel tied to the body that carries it, and works out where the wheel is seen. WorldPose
 * reads the lift and roll of the last step.
 */
#include "engine/physics/WheelCollider.h"

#include "engine/host/Time.h"
#include "engine/physics/World.h"
#include "engine/scene/Transform.h"

namespace engine {

void WheelCollider::Remade() {
  // Leaves the old body first, since new parents may mean another carrier or none.
  Deactivated();
  if (Mover* mover = World::CarrierOf(*this)) World::Get().Remade(*mover);
}

void WheelCollider::Deactivated() {
  if (mover_) mover_->wheels.Remove(*this);
  mover_ = nullptr;
  hit_.reset();
}

engine::Pose WheelCollider::WorldPose() const {
  // It is seen between the last two steps, as the body is: see SmoothMotion.
  const float since = Time::PhysicsStep() * (1 - Time::PhysicsShare());
  // Turned back to the moment that is shown: with steps of 0.02 s and a share of 0.25, a wheel at
  // 400 degrees per second goes back by 6.
  Quat turn = AngleAxis(rolled_ - rollsAt_ * since, right);
  // Steering multiplies from the left, so it turns the axle that the wheel rolls about.
  if (steerAngle_ != 0) turn = AngleAxis(steerAngle_, up) * turn;
  if (!mover_) return {transform().Position(), transform().Rotation() * turn};
  World::Get().Settle();
  const Stand& body = mover_->stand;
  return {body.ToWorld(rest_ + Vec3(0, lift_, 0)), glm::normalize(glm::quat_cast(body.axes)) * turn};
}

REFLECT(WheelCollider) {
  BASE(Component);
  FIELD(motorTorque_).Named("motorTorque");
  FIELD(brakeTorque_).Named("brakeTorque");
  FIELD(steerAngle_).Named("steerAngle");
  FIELD(forwardStiffness_).Named("forwardStiffness");
  FIELD(sidewaysStiffness_).Named("sidewaysStiffness");
  FIELD(radius_).Named("radius");
  FIELD(spring_).Named("spring");
  FIELD(damper_).Named("damper");
  FIELD(travelUp_).Named("travelUp");
  FIELD(travelDown_).Named("travelDown");
  FIELD(forwardGrip_).Named("forwardGrip");
  FIELD(sidewaysGrip_).Named("sidewaysGrip");
  FIELD(forceHeight_).Named("forceHeight");
}

}  // namespace engine
