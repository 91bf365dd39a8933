/*
 * Turns a target point and the road's direction and normal into steering, torque and brakes, then
 * corrects the body's velocity and rotation so that it keeps within limits of speed and angle.
 * Road and target have to be set before Update runs. Contacts, shoves, repulsion and pushback only
 * leave flags, values and timers, which Update uses up or lets run out. Update passes one copy of
 * the velocity through its steps and writes it back near the end, so a later step overrules an
 * earlier one. Modifiers change a limit where it is read, and a running repulsion widens the
 * angles allowed.
 */
#include "Sources/game/Actors/Car/Movement/CarMovementModule.h"

#include <algorithm>

#include "Sources/game/Data/Car/CarMovementParameters.h"
#include "engine/core/Error.h"
#include "engine/host/Time.h"
#include "engine/physics/WheelCollider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

static constexpr float toKmPerHour = 3.6f;
static constexpr float freeTorque = 0.0001f;  // lets a wheel roll
// Compared with squared lengths: it stands for 0.1 m/s.
static constexpr float minSquaredVelocityToClamp = 0.01f;

// A modifier must override the function that fits its parameter type: the vector one for Velocity,
// this one for the others. Otherwise the first read of that parameter throws.
void CarMovementParameterModifierBase::ModifyFloatLerpableParameter(float&, float) const {
  throw StateError("this modifier changes no number");
}
void CarMovementParameterModifierBase::ModifyVector3Parameter(Vec3&) const {
  throw StateError("this modifier changes no vector");
}

CarMovementModule::CarMovementModule(Ref<RigidBody> rigidbody, Ref<CarMovementParameters> parameters,
                                     WheelColliders wheels, WheelColliders driveWheels,
                                     WheelColliders turnWheels)
    : rigidbody(std::move(rigidbody)),
      movementParameters(std::move(parameters)),
      wheels(std::move(wheels)),
      driveWheels(std::move(driveWheels)),
      turnWheels(std::move(turnWheels)) {
  carMovementParameterModifiers.reserve(10);
  // Needs `this->`: the constructor's argument of the same name has been moved from and no longer
  // tells the number of wheels.
  turnWheelsSteeringSmoothers.resize(this->turnWheels.size());
}

// Keeps the list sorted from the highest priority down, which ModifierOf and MaxSpeedUnder rely
// on. Among equals the one set first stays in front and counts: 5 put into 10, 5, 0 lands behind
// the other 5. Setting the same modifier twice makes two entries, and a removal takes one.
void CarMovementModule::SetCarMovementParameterModifier(
    const Ref<CarMovementParameterModifierBase>& modifier) {
  auto place = std::find_if(carMovementParameterModifiers.begin(), carMovementParameterModifiers.end(),
                            [&](const auto& other) { return other->Priority() < modifier->Priority(); });
  carMovementParameterModifiers.insert(place, modifier);
}

void CarMovementModule::RemoveCarMovementParameterModifier(
    const Ref<CarMovementParameterModifierBase>& modifier) {
  auto place =
      std::find(carMovementParameterModifiers.begin(), carMovementParameterModifiers.end(), modifier);
  if (place != carMovementParameterModifiers.end()) carMovementParameterModifiers.erase(place);
}

// The first match is the one with the highest priority. The list keeps ownership, so use the
// pointer at once and don't store it.
const CarMovementParameterModifierBase* CarMovementModule::ModifierOf(Parameter type) const {
  for (const auto& modifier : carMovementParameterModifiers) {
    if (modifier->ModifiedParameterType() == type) return &*modifier;
  }
  return nullptr;
}

float CarMovementModule::Modified(Parameter type, float value, float lerpT) const {
  if (const auto* modifier = ModifierOf(type)) modifier->ModifyFloatLerpableParameter(value, lerpT);
  return value;
}

void CarMovementModule::SetSpeed(float metresPerSecond) { speedKmPerHour = metresPerSecond * toKmPerHour; }

// At a factor of 0.5 a limit of 30 degrees becomes 105, and at 1 it is 180, which limits nothing.
float CarMovementModule::WidenedByRepulsion(float degrees) const {
  return repulsionForceFactor > 0 ? Lerp(degrees, 180, repulsionForceFactor) : degrees;
}

// The speed override, the minimum speed, a running haste, the sideways range and the steering
// smoothers stay too. The body's own velocity isn't touched here.
void CarMovementModule::Reset() {
  repulsionForceFactor = speedKmPerHour = minSpeedDuringDeacceleration = currentWheelsSteeringAngle = 0;
  isApplyingRepulsion = isApplyingPushback = isAccelerating = false;
  isTouching_ = isTouchedAside_ = isRamming_ = false;
  speedAhead_ = 0;
  shove_ = 0;
  for (const auto& wheel : wheels) {
    wheel->SetMotorTorque(freeTorque);
    wheel->SetBrakeTorque(0);
  }
}

void CarMovementModule::StartAccelerating() {
  minSpeedDuringDeacceleration = 0;
  isAccelerating = true;
}

void CarMovementModule::StopAcceleration() {
  // A second call would start the floor for braking again from a speed that has already dropped.
  if (!isAccelerating) return;
  minSpeedDuringDeacceleration = speedKmPerHour;
  isAccelerating = false;
  ReleaseMotor();  // a car that waits for its return isn't updated
}

void CarMovementModule::ReleaseMotor() {
  for (const auto& wheel : wheels) wheel->SetMotorTorque(freeTorque);
}

// 0.25 leaves three quarters of the velocity, in all directions, the vertical one included.
void CarMovementModule::LoseSpeedPercent(float share) {
  rigidbody->SetVelocity(rigidbody->Velocity() * (1 - share));
}

// The forces of several calls add up, but the newest call alone sets the duration and the factor.
// The angles widen from the next Update on, when UpdateRepulsion works out the factor.
void CarMovementModule::ApplyRepulsionForceAtPosition(Vec3 force, Vec3 position, ForceMode mode, float time,
                                                      float factor) {
  rigidbody->AddForceAtPosition(force, position, mode);
  isApplyingRepulsion = true;
  repulsionForceApplyingStartTime = Time::Game();
  repulsionForceApplyingTime = time;
  repulsionForceFactorMultiplier = factor;
}

// With a unit vector, `ahead` is the cosine of its angle to the road: below -0.5 the other car is
// within 60 degrees of straight ahead, between -0.5 and 0.5 it is at the side. The flags add up
// over several contacts until the next Update clears them.
void CarMovementModule::Touch(Vec3 away) {
  isTouching_ = true;
  const float ahead = dot(away, roadForwardDirection);
  if (ahead < -0.5f) isRamming_ = true;
  if (std::abs(ahead) < 0.5f) isTouchedAside_ = true;
}

void CarMovementModule::StopAndPushBack(float force, ForceMode mode, float time) {
  ReleaseMotor();
  // Only the part along the road's normal is left, so the push starts from a standstill on the
  // road without stopping a fall or a jump.
  rigidbody->SetVelocity(Project(rigidbody->Velocity(), roadNormal));
  rigidbody->AddForce(-roadForwardDirection * force, mode);
  speedKmPerHour = 0;
  // Until the time is over Update clamps neither the direction of the velocity nor the car's yaw,
  // as both would fight the way back.
  isApplyingPushback = true;
  pushbackForceApplyingEndTime = Time::Game() + time;
}

float CarMovementModule::UsualMaxSpeed() const {
  return maxSpeedKmPerHourOverride > 0 ? maxSpeedKmPerHourOverride : movementParameters->MaxSpeed();
}

// An override beats haste and modifiers alike.
float CarMovementModule::MaxSpeed() const {
  if (maxSpeedKmPerHourOverride > 0) return maxSpeedKmPerHourOverride;
  return Modified(Parameter::MaxSpeed, HastenedMaxSpeed(), 0);
}

float CarMovementModule::MaxSpeedUnder(int priority, float usual, float strength) const {
  constexpr float lastOfTheEffect = 0.33f;
  if (strength >= lastOfTheEffect) return usual;
  float value = HastenedMaxSpeed();
  for (const auto& modifier : carMovementParameterModifiers) {  // the highest priority first
    // Equal priorities are skipped as well, so an effect that asks with its own priority doesn't
    // find itself.
    if (modifier->Priority() >= priority || modifier->ModifiedParameterType() != Parameter::MaxSpeed)
      continue;
    modifier->ModifyFloatLerpableParameter(value, 0);
    break;
  }
  return Lerp(value, usual, Clamp01(strength / lastOfTheEffect));
}

// The extra speed fades slowly at first and faster later: a share of 0.2 on 100 km/h still gives
// 115 at half time. Without a duration it counts as over, which also avoids a division by zero.
float CarMovementModule::HastenedMaxSpeed() const {
  const float passed = hasteTime_ > 0 ? Clamp01(float(Time::Game() - hasteStart_) / hasteTime_) : 1;
  return movementParameters->MaxSpeed() * (1 + haste_ * (1 - passed * passed));
}

// Replaces a haste that is still running and doesn't add to it.
void CarMovementModule::Hasten(float share, float seconds) {
  haste_ = share;
  hasteTime_ = seconds;
  hasteStart_ = Time::Game();
}

void CarMovementModule::Update(float normalizedLateralOffset, float currentLateralOffset,
                               float targetLateralOffset, bool isAboveRoad) {
  Frame road{positionOnRoadSurface, LookRotation(roadForwardDirection, roadNormal)};
  Vec3 velocity = rigidbody->Velocity();
  const bool isRamming = std::exchange(isRamming_, false);
  // The exchange has to stay leftmost: behind the other conditions it could be skipped, and the
  // flag would last into a later step. The correction only ever adds speed, up to what the car had
  // ahead after the last step.
  if (std::exchange(isTouchedAside_, false) && !isRamming && isAccelerating) {
    // Cars that look aside a little would brake each other as long as they touch.
    velocity += roadForwardDirection * std::max(speedAhead_ - dot(velocity, roadForwardDirection), 0.f);
  }
  Vec3 onRoad = road.ToLocal(velocity);
  // Leaves out movement along the normal, so a jump or a fall doesn't count as speed. ClampSpeed
  // and the torque curve use this value.
  speedKmPerHour = glm::length(Vec2(onRoad.x, onRoad.z)) * toKmPerHour;

  if (ModifierOf(Parameter::WheelsForwardFrictionStiffness) && !wheels.empty()) {
    float stiffness =
        Modified(Parameter::WheelsForwardFrictionStiffness, wheels.front()->ForwardStiffness(), 0);
    for (const auto& wheel : wheels) {
      wheel->SetForwardStiffness(stiffness);
      wheel->SetSidewaysStiffness(stiffness);
    }
  }
  DriveWheels(SteeringAngle(road));

  if (isAccelerating) {
    // Comes after the speed was measured, so ClampSpeed doesn't see yet what this adds.
    if (const auto* modifier = ModifierOf(Parameter::Velocity)) modifier->ModifyVector3Parameter(velocity);
  }
  ClampSpeed(velocity, road);
  float angleToRoadNormal = Angle(rigidbody->transform().Up(), roadNormal);
  // Has to run before the clamps of velocity and rotation, which read the factor it sets.
  UpdateRepulsion();
  if (isApplyingPushback && Time::Game() >= pushbackForceApplyingEndTime) isApplyingPushback = false;
  // A car that is tilted further from the road's normal is left to the physics.
  if (!isApplyingPushback &&
      angleToRoadNormal < movementParameters->MinAngleDeviationFromRoadNormalForVelocityClamping) {
    ClampVelocityXZByAngleToTargetDirection(velocity, currentLateralOffset, targetLateralOffset);
  }
  if (std::exchange(isTouching_, false)) {
    // It would look aside for half a second, and its wheels would brake it.
    const Vec3 spin = rigidbody->AngularVelocity();
    // Takes away only the spin around the road's normal; pitch and roll go on.
    rigidbody->SetAngularVelocity(spin - roadNormal * dot(spin, roadNormal));
  }
  // Sets the sideways speed and doesn't add to it: at 1 m/s to the right, a shove of 4 adds 3. It
  // follows the clamp to the target's direction, which would otherwise cut it. 0 means that there
  // is no shove.
  if (const float sideways = std::exchange(shove_, 0)) {
    const Vec3 right = road.rotation * Vec3(1, 0, 0);
    velocity += right * (sideways - dot(velocity, right));
  }
  // After the shove, so that even a shoved car keeps to its sideways range.
  KeepToRoom(velocity, road);
  ClampRotation(road, currentLateralOffset, targetLateralOffset, normalizedLateralOffset, angleToRoadNormal);
  // Limits only the way up, so that bumps don't throw the car off; falling stays free.
  if (isAboveRoad) {
    float upwards = dot(velocity, roadNormal) - movementParameters->MaxAllowedVerticalVelocity;
    if (upwards > 0) velocity -= roadNormal * upwards;
  }
  rigidbody->SetVelocity(velocity);
  speedAhead_ = dot(velocity, roadForwardDirection);
}

/// What it doesn't slide it goes ahead: the next contact would take it, again and again, until half the speed
/// is gone.
void CarMovementModule::KeepToRoom(Vec3& velocity, const Frame& road) const {
  Vec3 local = road.ToLocal(velocity);
  const float sideways = sidewaysSpeed_.Clamp(local.x);
  if (sideways == local.x) return;
  // Keeps the speed on the road the same: 5 m/s sideways and 20 ahead, limited to 3 sideways,
  // become about 20.4 ahead. It is negative if the range demands more than the whole speed, and
  // then nothing is left to go ahead. The sign keeps a car that rolls backwards going backwards.
  const float square = local.x * local.x + local.z * local.z - sideways * sideways;
  local = {sideways, local.y, std::copysign(std::sqrt(std::max(square, 0.f)), local.z)};
  velocity = road.rotation * local;
}

/// Measured on the road's surface: seen from above, a car on a steep one would weave.
float CarMovementModule::SteeringAngle(const Frame& road) const {
  auto level = [&](Vec3 direction) {
    Vec3 local = road.ToLocal(direction);
    return Vec3(local.x, 0, local.z);
  };
  const Transform& car = rigidbody->transform();
  // This angle has no sign, so the range clamps its size. The side comes last, from the target's
  // place in the car's own space: negative is left.
  float angle = Angle(level(car.Forward()), level(lookAtPosition - positionOnRoadSurface));
  angle = movementParameters->AngleToTargetDirectionRange.Clamp(angle);
  return car.PointToLocal(lookAtPosition).x < 0 ? -angle : angle;
}

void CarMovementModule::DriveWheels(float steeringAngle) {
  const CarMovementParameters& parameters = *movementParameters;
  // Small deviations count as straight on, and the wheels still return to the middle smoothly.
  if (std::abs(steeringAngle) <= parameters.MinSteerAngleDeviationToStartSteering) steeringAngle = 0;
  currentWheelsSteeringAngle = 0;
  for (size_t i = 0; i < turnWheels.size(); ++i) {
    // SmoothDamp keeps its speed here between steps, so wheels must not share a smoother.
    Smoother& smoother = turnWheelsSteeringSmoothers[i];
    smoother.angle =
        SmoothDamp(smoother.angle, steeringAngle, smoother.velocity, parameters.WheelsSteeringSmoothingTime,
                   Time::PhysicsStep(), parameters.WheelsSteeringSmoothingMaxSpeed);
    turnWheels[i]->SetSteerAngle(smoother.angle);
    if (i == 0) currentWheelsSteeringAngle = smoother.angle;
  }
  for (const auto& wheel : wheels) {
    wheel->SetBrakeTorque(isAccelerating ? 0 : parameters.BrakeForce);
    if (!isAccelerating) wheel->SetMotorTorque(freeTorque);
  }
  if (!isAccelerating) return;
  // The speed gives a place in its range, the curve turns that into a height, and the height picks
  // the torque. The modifier gets the place, not the height.
  float t = parameters.SpeedRangeInKMPerHour.GetInverseLerpValue(speedKmPerHour);
  float torque = parameters.MotorTorqueRange.Lerp(parameters.MotorTorqueOverSpeedCurve.At(t));
  torque = Modified(Parameter::MotorTorqueOverSpeed, torque, t);
  // The drive wheels share the torque: 400 with a gearing of 2 gives 200 to each of four.
  for (const auto& wheel : driveWheels)
    wheel->SetMotorTorque(torque * parameters.DiffGearing / float(driveWheels.size()));
}

void CarMovementModule::ClampSpeed(Vec3& velocity, const Frame& road) {
  float maxSpeed = MaxSpeed(), minSpeed = minSpeedKmPerHour;
  float loss = movementParameters->MaxAllowedSpeedLossPerSecondWhileStopping;
  // The floor starts at the speed at which acceleration stopped and sinks steadily, so brakes
  // can't slow the car faster: from 100 km/h with a loss of 50 it is at least 50 after one second.
  // A loss of 0 sets no floor.
  if (!isAccelerating && loss > 0) {
    minSpeedDuringDeacceleration -= loss * Time::PhysicsStep();
    minSpeed = std::max(minSpeed, minSpeedDuringDeacceleration);
  }
  minSpeed = Modified(Parameter::MinSpeed, minSpeed, 0);

  float wanted;
  // If the minimum is above the maximum, the minimum wins: with 100 and 80, a car at 90 is raised
  // to 100.
  if (speedKmPerHour > maxSpeed && maxSpeed > minSpeed) {
    wanted = maxSpeed;
  } else if (minSpeed > 0 && speedKmPerHour < minSpeed) {
    wanted = minSpeed;
  } else {
    return;
  }
  Vec3 local = road.ToLocal(velocity);
  // Changes the length and keeps the direction; movement along the normal stays as it was.
  Vec2 level = Normalize(Vec2(local.x, local.z)) * (wanted / toKmPerHour);
  velocity = road.rotation * Vec3(level.x, local.y, level.y);
}

void CarMovementModule::UpdateRepulsion() {
  if (!isApplyingRepulsion) return;
  auto passed = float(Time::Game() - repulsionForceApplyingStartTime);
  // Once the time is over the factor becomes 0, and the angle limits are back at their usual
  // width. A duration of 0 ends here too, before anything is divided by it.
  isApplyingRepulsion = passed < repulsionForceApplyingTime;
  repulsionForceFactor =
      isApplyingRepulsion
          ? movementParameters->RepulsionForceApplyingCurve.At(passed / repulsionForceApplyingTime) *
                repulsionForceFactorMultiplier
          : 0;
}

void CarMovementModule::ClampVelocityXZByAngleToTargetDirection(Vec3& velocity, float currentLateralOffset,
                                                                float targetLateralOffset) const {
  // A car that hardly moves has no direction worth correcting. The test below repeats this for the
  // road's plane, since a car may move along the normal alone.
  if (dot(velocity, velocity) < minSquaredVelocityToClamp) return;
  Quat toTarget = LookRotation(Normalize(lookAtPosition - positionOnRoadSurface), roadNormal);
  Vec3 local = glm::conjugate(toTarget) * velocity;
  Vec3 level(local.x, 0, local.z);
  if (dot(level, level) < minSquaredVelocityToClamp) return;

  const CarMovementParameters& parameters = *movementParameters;
  // The distance still to go across the road picks the allowed angle.
  float t = parameters.LateralOffsetRangeForVelocityClamping.GetInverseLerpValue(
      std::abs(targetLateralOffset - currentLateralOffset));
  float height = parameters.VelocityAngleDeviationFromTargetPointDirectionByLateralOffsetCurve.At(t);
  float allowed = parameters.MinMaxVelocityAngleDeviationFromTargetPointDirectionByLateralOffset.Lerp(height);
  allowed = WidenedByRepulsion(
      Modified(Parameter::VelocityAngleDeviationFromDirectionToTargetPoint, allowed, height));
  if (Angle(level, forward) <= allowed) return;
  // Turns the velocity to the edge of the allowed angle on its own side and keeps its speed: 40
  // degrees off with 15 allowed becomes 15 off.
  Vec3 direction = RotateTowards(noTurn, LookRotation(level), allowed) * forward * glm::length(level);
  velocity = toTarget * Vec3(direction.x, local.y, direction.z);
}

// Corrects the yaw towards the road first, then the tilt towards its normal, and gives the body a
// single rotation.
void CarMovementModule::ClampRotation(const Frame& road, float currentLateralOffset,
                                      float targetLateralOffset, float normalizedLateralOffset,
                                      float angleToRoadNormal) {
  const CarMovementParameters& parameters = *movementParameters;
  const FloatRange& normalRange = parameters.AngleDeviationRangeFromRoadNormalForRotationClamping;
  Quat rotation = rigidbody->Rotation();
  const Quat before = rotation;
  if (!isApplyingPushback && angleToRoadNormal < normalRange.max) {
    Vec3 ahead = road.ToLocal(rotation * forward);
    ahead.y = 0;
    float t = parameters.LateralOffsetRangeForRotationClamping.GetInverseLerpValue(
        std::abs(targetLateralOffset - currentLateralOffset));
    float allowed = Modified(Parameter::AllowedYAngleDeviationFromRoadDirection,
                             parameters.AllowedYRotationDeviationFromRoadDirectionAnglesRange.Lerp(t), t);
    // In the other form repulsion doesn't widen the yaw limit; the limit for the tilt is widened
    // in both.
    if (!*UseJobForCarRotationClamping) allowed = WidenedByRepulsion(allowed);
    if (Angle(ahead, forward) > allowed) {
      float speed = parameters.RotationClampingSpeedMultiplierOverDeviationFromRoadNormal.At(
          normalRange.GetInverseLerpValue(angleToRoadNormal));
      speed *= parameters.RotationSlerpTOverNormalizedLateralOffset.Lerp(
          parameters.RotationSlerpByNormalizedLateralOffsetCurve.At(std::abs(normalizedLateralOffset)));
      Quat looks = LookRotation(ahead);
      // Goes only a part of the way in each step, so the car eases back and doesn't snap.
      Quat turned = Slerp(looks, RotateTowards(noTurn, looks, allowed), speed * Time::PhysicsStep());
      // Multiplied from the left, it turns around the road's normal in world space and leaves
      // pitch and roll alone.
      rotation = AngleAxis(SignedAngle(ahead, turned * forward, up), roadNormal) * rotation;
    }
  }
  rigidbody->MoveRotation(
      ClampedToRoadNormal(rotation, *UseJobForCarRotationClamping ? before : rotation, road));
}

Quat CarMovementModule::ClampedToRoadNormal(Quat rotation, Quat measured, const Frame& road) const {
  const CarMovementParameters& parameters = *movementParameters;
  float height = road.ToLocal(rigidbody->Position() - road.position).y;
  // Below the surface, or tilted beyond the maximum, the tilt isn't corrected.
  if (height < 0) return rotation;
  float tilt = Angle(road.ToLocal(measured * up), up);
  if (tilt >= parameters.MaxAngleDeviationFromRoadNormalForClamping) return rotation;
  float t = parameters.OffsetFromRoadSurfaceRangeForClampingToRoadNormal.GetInverseLerpValue(height);
  float allowed =
      WidenedByRepulsion(parameters.MaxAllowedAngleDeviationFromRoadNormalByOffsetFromRoad.Lerp(t));
  if (tilt <= allowed) return rotation;
  // The target lies the allowed angle away from the road's own orientation, on the way to the
  // car's, so it can take back some yaw as well.
  Quat target = RotateTowards(road.rotation, rotation, allowed);
  return Slerp(measured, target,
               parameters.RotationClampingToRoadNormalSlerpTByOffsetFromRoad.Lerp(t) * Time::PhysicsStep());
}

}  // namespace Ortavia::Velodash
