// A wheel that carries, drives, brakes and steers the body above it.
#pragma once

#include <optional>

#include "engine/core/Maths.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine {

struct Mover;

/// What a wheel stands on, and how it slides over it.
struct WheelHit {
  RayHit ground;
  int layer = 0;  // of the ground
  /// The force that it would need, as a share of what its grip gives: it slides from 1 on. Positive when it
  /// is pushed forward, or to the right.
  float forwardSlip = 0, sidewaysSlip = 0;
};

/// Its object stands where the centre of the wheel is while the car stands. It touches what its object's
/// layer meets, but no triggers and nothing that moves freely.
class WheelCollider final : public Component {
 public:
  /// Newton metres on this wheel. Without a torque, or with a tiny one, it rolls freely.
  void SetMotorTorque(float torque) { motorTorque_ = torque; }
  void SetBrakeTorque(float torque) { brakeTorque_ = torque; }
  /// Degrees, positive to the right.
  void SetSteerAngle(float degrees) { steerAngle_ = degrees; }
  /// Multiplies the grip in that direction.
  float ForwardStiffness() const { return forwardStiffness_; }
  void SetForwardStiffness(float stiffness) { forwardStiffness_ = stiffness; }
  void SetSidewaysStiffness(float stiffness) { sidewaysStiffness_ = stiffness; }

  float Radius() const { return radius_; }  // metres
  void SetRadius(float radius) { radius_ = radius; }

  /// Where the wheel is seen: on the ground, steered and rolling. The body dips rather than the wheel.
  engine::Pose WorldPose() const;
  bool IsGrounded() const { return hit_.has_value(); }
  /// As of the last physics step; unset in the air.
  const std::optional<WheelHit>& GroundHit() const { return hit_; }

 protected:
  void Activated() override { Remade(); }
  void Deactivated() override;
  void ParentsChanged() override { Remade(); }

 private:
  friend class Wheels;
  void Remade();

  float motorTorque_ = 0, brakeTorque_ = 0, steerAngle_ = 0;
  float forwardStiffness_ = 1, sidewaysStiffness_ = 1;

  float radius_ = 0.35f;
  float spring_ = 50000, damper_ = 5000;            // N/m, N s/m
  float travelUp_ = 0.12f, travelDown_ = 0.10f;     // metres from where it stands
  float forwardGrip_ = 1.8f, sidewaysGrip_ = 2.5f;  // the most force, as a multiple of the load
  float forceHeight_ = 0.7f;  // tires push this far up towards the centre of mass, or the car rolls over

  // Of the last step.
  Mover* mover_ = nullptr;
  Vec3 rest_{0};       // its centre on the standing body
  float lift_ = 0;     // from there to where it is
  float rolled_ = 0;   // degrees
  float rollsAt_ = 0;  // degrees per second
  std::optional<WheelHit> hit_;
  REFLECTED(WheelCollider);
};

}  // namespace engine
