// Drives a car's body by its wheels, and keeps it on its way.
#pragma once

#include <cmath>
#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Actors/Car/Movement/CarMovementParameterModifier.h"
#include "engine/core/Static.h"
#include "engine/physics/RigidBody.h"

namespace engine {
class WheelCollider;
}

namespace Ortavia::Velodash {

class CarMovementParameters;

/// Speeds are in km/h, along the road. Its owner tells it each physics step what lies under and before the
/// car, and then calls Update.
class CarMovementModule : public engine::Object {
 public:
  using WheelColliders = std::vector<engine::Ref<engine::WheelCollider>>;

  /// Clamps the body's rotation in the other of two forms, which gives way less to repulsion.
  inline static engine::Static<bool> UseJobForCarRotationClamping;

  CarMovementModule(engine::Ref<engine::RigidBody> rigidbody,
                    engine::Ref<CarMovementParameters> movementParameters, WheelColliders wheels,
                    WheelColliders driveWheels, WheelColliders turnWheels);

  void SetCarMovementParameterModifier(const engine::Ref<CarMovementParameterModifierBase>& modifier);
  void RemoveCarMovementParameterModifier(const engine::Ref<CarMovementParameterModifierBase>& modifier);
  void SetMovementParameters(engine::Ref<CarMovementParameters> parameters) {
    movementParameters = std::move(parameters);
  }

  /// At rest, as after a return to the road. Modifiers stay.
  void Reset();
  void SetTargetPosition(engine::Vec3 targetPosition) { lookAtPosition = targetPosition; }
  void SetRoadSurfaceData(engine::Vec3 position, engine::Vec3 forward, engine::Vec3 normal) {
    positionOnRoadSurface = position;
    roadForwardDirection = forward;
    roadNormal = normal;
  }
  /// To the right above 0. Wherever it wants to go, it slides across the road no faster.
  void SetSidewaysSpeedRange(FloatRange metresPerSecond) { sidewaysSpeed_ = metresPerSecond; }
  void StartAccelerating();
  void StopAcceleration();
  void LoseSpeedPercent(float share);  // of the speed, 0 to 1

  /// Pushes the car, and lets it leave its way for so many seconds.
  void ApplyRepulsionForceAtPosition(engine::Vec3 repulsionForce, engine::Vec3 forcePosition,
                                     engine::ForceMode forceMode, float repulsionTime,
                                     float repulsionForceFactor);
  /// Another car touches it in this step, and lies against that direction. That doesn't spin it, nor does a
  /// touch from the side brake it, unless it rams somebody ahead as well.
  void Touch(engine::Vec3 away);
  /// Wherever it wants to go: in the next step it slides so fast to the right, in metres a second.
  void Shove(float sideways) { shove_ = sideways; }
  void StopAndPushBack(float pushBackForce, engine::ForceMode forceMode, float pushBackTime);

  void SetMaxSpeedKMPerHour(float maxSpeed) { maxSpeedKmPerHourOverride = maxSpeed; }  // 0: none
  void SetMinSpeedKMPerHour(float minSpeed) { minSpeedKmPerHour = minSpeed; }          // 0: none
  /// Raises the top speed by a share that is gone after so many seconds. Modifiers build on it: where one
  /// ends, the car is as fast as before.
  void Hasten(float share, float seconds);

  /// A physics step. Offsets are metres from the middle of the road; the normalized one is 1 at its edge.
  void Update(float normalizedLateralOffset, float currentLateralOffset, float targetPositionLateralOffset,
              bool isAboveRoad);

  float SpeedKmPerHour() const { return speedKmPerHour; }
  /// While something else moves the car.
  void SetSpeed(float metresPerSecond);
  bool IsAccelerating() const { return isAccelerating; }
  engine::Vec3 VelocityDirection() const { return engine::Normalize(rigidbody->Velocity()); }
  engine::Vec3 LinearVelocity() const { return rigidbody ? rigidbody->Velocity() : engine::Vec3(0); }
  float WheelsSteeringAngle() const { return currentWheelsSteeringAngle; }  // degrees
  bool HasMaxSpeedOverride() const { return maxSpeedKmPerHourOverride > 0; }
  float MaxSpeed() const;
  float UsualMaxSpeed() const;  // without what changes it for a while
  /// The limit that an effect of this priority raises. As its strength ends, that becomes the one which holds
  /// afterwards: a bot that waits for the player would lose 80 km/h at once.
  float MaxSpeedUnder(int priority, float usual, float strength) const;

 private:
  /// The road under the car: x across it, y along its normal.
  struct Frame {
    engine::Vec3 position;
    engine::Quat rotation;
    engine::Vec3 ToLocal(engine::Vec3 v) const { return glm::conjugate(rotation) * v; }
  };
  using Parameter = EModifiableCarMovementParameterType;
  const CarMovementParameterModifierBase* ModifierOf(Parameter type) const;
  float Modified(Parameter type, float value, float lerpT) const;
  float HastenedMaxSpeed() const;
  float WidenedByRepulsion(float degrees) const;

  float SteeringAngle(const Frame& road) const;
  void DriveWheels(float steeringAngle);
  void ReleaseMotor();
  void ClampSpeed(engine::Vec3& velocity, const Frame& road);
  void UpdateRepulsion();
  void KeepToRoom(engine::Vec3& velocity, const Frame& road) const;
  void ClampVelocityXZByAngleToTargetDirection(engine::Vec3& velocity, float currentLateralOffset,
                                               float targetLateralOffset) const;
  void ClampRotation(const Frame& road, float currentLateralOffset, float targetLateralOffset,
                     float normalizedLateralOffset, float angleToRoadNormal);
  /// Back towards the road's normal. `measured` decides whether there is a need.
  engine::Quat ClampedToRoadNormal(engine::Quat rotation, engine::Quat measured, const Frame& road) const;

  struct Smoother {
    float angle = 0, velocity = 0;
  };
  std::vector<Smoother> turnWheelsSteeringSmoothers;  // one for each steered wheel
  std::vector<engine::Ref<CarMovementParameterModifierBase>> carMovementParameterModifiers;
  engine::Ref<engine::RigidBody> rigidbody;
  engine::Ref<CarMovementParameters> movementParameters;
  WheelColliders wheels, driveWheels, turnWheels;
  engine::Vec3 lookAtPosition{0}, positionOnRoadSurface{0}, roadForwardDirection{0, 0, 1},
      roadNormal{0, 1, 0};
  float speedKmPerHour = 0, maxSpeedKmPerHourOverride = 0, minSpeedKmPerHour = 0;
  float haste_ = 0, hasteTime_ = 0;
  double hasteStart_ = 0;
  bool isAccelerating = false;
  float minSpeedDuringDeacceleration = 0;
  float currentWheelsSteeringAngle = 0;

  bool isApplyingRepulsion = false;
  float repulsionForceFactorMultiplier = 0, repulsionForceFactor = 0;
  double repulsionForceApplyingStartTime = 0;
  float repulsionForceApplyingTime = 0;
  bool isApplyingPushback = false;
  double pushbackForceApplyingEndTime = 0;
  bool isTouching_ = false, isTouchedAside_ = false, isRamming_ = false;
  float speedAhead_ = 0;  // along the road, after the last step; metres a second
  float shove_ = 0;
  FloatRange sidewaysSpeed_{-INFINITY, INFINITY};
};

}  // namespace Ortavia::Velodash
