/*
 * Turns a car's driving state into small movements of its handlebar, wheels and rider. Bind lets a
 * part remember its rest rotation, and Tick then hands it the state. Handlebar and wheels set
 * their own transform at once. The two rider parts only note targets or impulses in Tick, smooth
 * them in OnUpdate and write the result to a PoseOffset, which applies it to the figure in the
 * late update.
 */
#include "Sources/game/Actors/Car/CarBodyControlBehaviours.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "engine/host/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarBodyControlBehaviour) { BASE(Component); }
REFLECT(FakeHandlebarRotation) {
  BASE(CarBodyControlBehaviour);
  FIELD(rotationAxis);
  FIELD(steerMultiplier);
  FIELD(minAngleDegrees);
  FIELD(maxAngleDegrees);
}
REFLECT(FakeWheelSpin) {
  BASE(CarBodyControlBehaviour);
  FIELD(spinAxis);
  FIELD(wheelRadius);
}
REFLECT(PoseOffset) {
  BASE(Component);
  FIELD(constrainedObject);
  FIELD(position);
  FIELD(rotation);
}
REFLECT(RiderBodyLean) {
  BASE(CarBodyControlBehaviour);
  FIELD(spineOverrideConstraint);
  FIELD(forwardLeanAxis);
  FIELD(sideLeanAxis);
  FIELD(forwardLeanStartSpeedKmPerHour);
  FIELD(forwardLeanFullSpeedKmPerHour);
  FIELD(forwardLeanDegrees);
  FIELD(sideLeanMultiplier);
  FIELD(maxSideLeanDegrees);
  FIELD(smoothingTime);
}
REFLECT(RiderImpactCompression) {
  BASE(CarBodyControlBehaviour);
  FIELD(impactOverrideConstraint);
  FIELD(compressionDirection);
  FIELD(landingSensitivity);
  FIELD(collisionSensitivity);
  FIELD(collisionThreshold);
  FIELD(maxCompression);
  FIELD(springStiffness);
  FIELD(springDamping);
}

void FakeHandlebarRotation::OnBound() {
  // Kept from the first binding only. After a Tick the transform already contains the steering,
  // and reading it again would add that angle to the rest rotation.
  if (!initialLocalRotation) initialLocalRotation = transform().LocalRotation();
}
void FakeHandlebarRotation::Tick(const CarControlState& state, float) {
  float angle = std::clamp(state.SteerAngleDegrees * steerMultiplier, minAngleDegrees, maxAngleDegrees);
  transform().SetLocalRotation(initialLocalRotation.value_or(noTurn) * AngleAxis(angle, rotationAxis));
}

void FakeWheelSpin::OnBound() {
  initialLocalRotation = transform().LocalRotation();
  spinAngleDegrees = 0;
}
void FakeWheelSpin::Tick(const CarControlState& state, float deltaTime) {
  // km/h over 3.6 gives metres per second, and over the radius radians per second. At 36 km/h and
  // radius 0.3 that is about 1910 degrees per second, or 38 in a step of 0.02 s. The lower limit
  // avoids division by a zero radius.
  spinAngleDegrees += glm::degrees(state.SpeedKmPerHour / 3.6f / std::max(wheelRadius, 0.001f)) * deltaTime;
  spinAngleDegrees = Repeat(spinAngleDegrees, 360);
  transform().SetLocalRotation(initialLocalRotation * AngleAxis(spinAngleDegrees, spinAxis));
}

void PoseOffset::OnCreate() {
  if (constrainedObject) {
    rest_ = {constrainedObject->LocalPosition(), constrainedObject->LocalRotation()};
  }
}
void PoseOffset::OnLateUpdate() {
  if (!constrainedObject) return;
  // Set from the rest pose rather than added to the present one, so offsets do not pile up from
  // frame to frame.
  constrainedObject->SetLocalPosition(rest_.position + position);
  constrainedObject->SetLocalRotation(rest_.rotation * Euler(rotation));
}

void RiderBodyLean::Tick(const CarControlState& state, float) {
  // With the defaults, 50 km/h lies halfway between 20 and 80 and gives 7.5 degrees. A steering
  // angle of 20 would give 30 to the side and is held at 25.
  targetForward = forwardLeanDegrees * InverseLerp(forwardLeanStartSpeedKmPerHour,
                                                   forwardLeanFullSpeedKmPerHour, state.SpeedKmPerHour);
  targetSide =
      std::clamp(state.SteerAngleDegrees * sideLeanMultiplier, -maxSideLeanDegrees, maxSideLeanDegrees);
}
void RiderBodyLean::OnUpdate() {
  if (!spineOverrideConstraint) return;
  currentForward = SmoothDamp(currentForward, targetForward, forwardVelocity, smoothingTime, Time::Step());
  currentSide = SmoothDamp(currentSide, targetSide, sideVelocity, smoothingTime, Time::Step());
  spineOverrideConstraint->rotation =
      EulerOf(AngleAxis(currentForward, forwardLeanAxis) * AngleAxis(currentSide, sideLeanAxis));
}

void RiderImpactCompression::Tick(const CarControlState& state, float) {
  // The first tick after a respawn is skipped too, as the remembered velocity and ground contact
  // come from before it.
  bool jumped = state.IsRespawning || wasRespawning;  // being put back is no landing
  if (!jumped) {
    if (state.IsAboveRoad && !wasGrounded) {
      // Uses the fall speed of the previous tick, since contact may already have stopped the fall
      // in this one. Falling at 8 with the default 0.25 adds 2.
      compressionVelocity += std::max(0.f, -lastFallSpeed) * landingSensitivity;
    }
    float change = lastVelocity ? glm::distance(state.Velocity, *lastVelocity) : 0;
    if (change > collisionThreshold) compressionVelocity += change * collisionSensitivity;
    lastVelocity = state.Velocity;
  } else {
    lastVelocity.reset();
  }
  wasGrounded = state.IsAboveRoad;
  lastFallSpeed = state.Velocity.y;
  wasRespawning = state.IsRespawning;
}
void RiderImpactCompression::OnUpdate() {
  if (!impactOverrideConstraint) return;
  float step = Time::Step();
  // The velocity is updated first and then moves the compression, which keeps the spring steadier
  // than the reverse order.
  compressionVelocity += step * (-springStiffness * compression - springDamping * compressionVelocity);
  compression += step * compressionVelocity;
  // At either limit only velocity that leads back into the range survives, otherwise the spring
  // would go on pressing against the stop.
  if (compression < 0) {
    compression = 0;
    compressionVelocity = std::max(compressionVelocity, 0.f);
  } else if (compression > maxCompression) {
    compression = maxCompression;
    compressionVelocity = std::min(compressionVelocity, 0.f);
  }
  impactOverrideConstraint->position = Normalize(compressionDirection) * compression;
}

}  // namespace Ortavia::Velodash
