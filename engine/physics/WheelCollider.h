// A wheel that carries, drives, brakes and steers the body above it.
#pragma once

#include "engine/core/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine {

/// What a wheel stands on, and how it slides over it.
struct WheelHit {
  RayHit ground;
  float forwardSlip = 0, sidewaysSlip = 0;  // the part of its grip that it uses, over 1 while it slides
};

/// Its object stands where the wheel's centre is while the car stands. It touches what its object's layer
/// meets, but no triggers.
class WheelCollider final : public Component {
 public:
  /// Newton metres on this wheel's axle. The least torque lets it roll freely.
  float MotorTorque() const { return motorTorque_; }
  void SetMotorTorque(float torque) { motorTorque_ = torque; }
  float BrakeTorque() const { return brakeTorque_; }
  void SetBrakeTorque(float torque) { brakeTorque_ = torque; }
  /// Degrees, positive to the right.
  float SteerAngle() const { return steerAngle_; }
  void SetSteerAngle(float degrees) { steerAngle_ = degrees; }
  /// Multiplies the grip in that direction.
  float ForwardStiffness() const { return forwardStiffness_; }
  void SetForwardStiffness(float stiffness) { forwardStiffness_ = stiffness; }
  float SidewaysStiffness() const { return sidewaysStiffness_; }
  void SetSidewaysStiffness(float stiffness) { sidewaysStiffness_ = stiffness; }

  float Radius() const { return radius_; }  // metres
  void SetRadius(float radius) { radius_ = radius; }

  /// Where the wheel is seen: on the ground, steered and rolling.
  engine::Pose WorldPose() const;
  bool IsGrounded() const;
  /// Unset in the air, as of the last physics step.
  std::optional<WheelHit> GroundHit() const;

 private:
  float motorTorque_ = 0, brakeTorque_ = 0, steerAngle_ = 0;
  float forwardStiffness_ = 1, sidewaysStiffness_ = 1;
  float radius_ = 0.35f;
  REFLECTED(WheelCollider);
};

}  // namespace engine
