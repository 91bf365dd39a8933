// Parts of a car's body that move with its driving.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

class CarActor;
struct CarControlState;

// Base of the parts that CarBody gathers from its children. Bind comes first, then Tick while the
// part is active and enabled. Actor() may be unset, because a body shown in a window has no car,
// so Tick works from the state it is given.
class CarBodyControlBehaviour : public engine::Component {
 public:
  const engine::Ref<CarActor>& Actor() const { return actor_; }
  // The actor is stored before OnBound runs, so an override can already use Actor(). Binding again
  // calls OnBound again.
  void Bind(engine::Ref<CarActor> actor) {
    actor_ = std::move(actor);
    OnBound();
  }
  virtual void Tick(const CarControlState& state, float deltaTime) = 0;

 protected:
  virtual void OnBound() {}

 private:
  engine::Ref<CarActor> actor_;
  REFLECTED(CarBodyControlBehaviour);
};

class FakeHandlebarRotation final : public CarBodyControlBehaviour {
 public:
  engine::Vec3 rotationAxis{0, 1, 0};
  float steerMultiplier = 1, minAngleDegrees = -45, maxAngleDegrees = 45;
  void Tick(const CarControlState& state, float) override;

 protected:
  void OnBound() override;

 private:
  // Empty until the first binding, and Tick then takes no turn as the rest rotation.
  std::optional<engine::Quat> initialLocalRotation;
  REFLECTED(FakeHandlebarRotation);
};

class FakeWheelSpin final : public CarBodyControlBehaviour {
 public:
  engine::Vec3 spinAxis{1, 0, 0};
  float wheelRadius = 0.3f;
  void Tick(const CarControlState& state, float deltaTime) override;

 protected:
  void OnBound() override;

 private:
  engine::Quat initialLocalRotation = engine::noTurn;
  // Kept within one turn by Tick, so it does not lose precision on a long drive.
  float spinAngleDegrees = 0;
  REFLECTED(FakeWheelSpin);
};

/// Moves a part of a figure away from where it rests.
class PoseOffset final : public engine::Component {
 public:
  engine::Ref<engine::Transform> constrainedObject;
  // Written from outside: RiderBodyLean sets only the rotation and RiderImpactCompression only the
  // position, so both can share one PoseOffset.
  engine::Vec3 position{0}, rotation{0};  // in its parent, degrees

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  engine::Pose rest_;
  REFLECTED(PoseOffset);
};

/// A rider bends forward with the speed, and into the bend.
class RiderBodyLean final : public CarBodyControlBehaviour {
 public:
  engine::Ref<PoseOffset> spineOverrideConstraint;
  engine::Vec3 forwardLeanAxis{1, 0, 0}, sideLeanAxis{0, 0, 1};
  float forwardLeanStartSpeedKmPerHour = 20, forwardLeanFullSpeedKmPerHour = 80, forwardLeanDegrees = 15;
  float sideLeanMultiplier = 1.5f, maxSideLeanDegrees = 25;
  float smoothingTime = 0.2f;
  void Tick(const CarControlState& state, float) override;

 protected:
  void OnUpdate() override;

 private:
  // The two velocities are SmoothDamp's memory from frame to frame, one for each angle. Sharing or
  // resetting them would make the lean jerk.
  float currentForward = 0, currentSide = 0, forwardVelocity = 0, sideVelocity = 0, targetForward = 0,
        targetSide = 0;
  REFLECTED(RiderBodyLean);
};

/// A rider sinks in when the car lands or hits something.
class RiderImpactCompression final : public CarBodyControlBehaviour {
 public:
  engine::Ref<PoseOffset> impactOverrideConstraint;
  engine::Vec3 compressionDirection{0, -1, 0};
  // The change of velocity between two ticks has to exceed the threshold: 5 adds nothing, while 10
  // adds 1.5.
  float landingSensitivity = 0.25f, collisionSensitivity = 0.15f, collisionThreshold = 5;
  float maxCompression = 0.4f, springStiffness = 40, springDamping = 5;
  void Tick(const CarControlState& state, float) override;

 protected:
  void OnUpdate() override;

 private:
  float compression = 0, compressionVelocity = 0;
  bool wasGrounded = true, wasRespawning = false;
  float lastFallSpeed = 0;
  // Empty at first and after a respawn, so the next counted tick sees no change instead of a false
  // impact.
  std::optional<engine::Vec3> lastVelocity;
  REFLECTED(RiderImpactCompression);
};

}  // namespace Ortavia::Velodash
