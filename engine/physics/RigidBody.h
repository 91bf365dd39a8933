// What makes an object move by forces and contacts.
#pragma once

#include <memory>
#include <optional>

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

struct Mover;
struct Stand;

/// The numbers stand in configs.
enum class ForceMode {
  Force = 0,           // newtons, for one physics step
  Impulse = 1,         // newton seconds
  VelocityChange = 2,  // metres per second
  Acceleration = 5,    // metres per second squared, for one physics step
};

/// Moves its object, and with it all colliders on and below the object that have no nearer body. Where the
/// game moves the transform, the body follows at once and keeps its velocity.
class RigidBody final : public Component {
 public:
  RigidBody();
  ~RigidBody() override;

  /// Of the object's origin, as of the last physics step or the last move since.
  Vec3 Position() const;
  Quat Rotation() const;
  /// Puts the body there at once.
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  /// A kinematic body travels there during the next physics step and pushes what stands in its way. Any other
  /// is put there, turning about its centre of mass; its velocities stay.
  void MovePosition(Vec3 position);
  void MoveRotation(Quat rotation);

  /// Of the centre of mass, metres per second.
  Vec3 Velocity() const;
  void SetVelocity(Vec3 velocity);
  /// Degrees per second about each axis of the world.
  Vec3 AngularVelocity() const;
  void SetAngularVelocity(Vec3 velocity);
  /// Of a point of the world that moves with the body.
  Vec3 VelocityAt(Vec3 point) const;

  void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
  /// Turns the body too, unless the point is its centre of mass.
  void AddForceAtPosition(Vec3 force, Vec3 position, ForceMode mode = ForceMode::Force);
  /// Pushes away from the centre, less with the distance and not at all from `radius` on; 0 is no limit.
  /// `upwards` lifts: the push comes from that many metres below the centre.
  void AddExplosionForce(float force, Vec3 center, float radius, float upwards = 0,
                         ForceMode mode = ForceMode::Force);

  float Mass() const { return mass_; }  // kilograms
  void SetMass(float mass);
  /// In the object's own space. Unless it is set, the middle of the solid colliders.
  Vec3 CenterOfMass() const;
  void SetCenterOfMass(Vec3 center);
  Vec3 WorldCenterOfMass() const;
  /// The share of the velocity that is lost per second.
  float LinearDamping() const { return linearDamping_; }
  void SetLinearDamping(float damping) { linearDamping_ = damping; }
  float AngularDamping() const { return angularDamping_; }
  void SetAngularDamping(float damping) { angularDamping_ = damping; }
  bool UsesGravity() const { return useGravity_; }
  void SetUsesGravity(bool use);
  /// Moved by the game only; forces and contacts do nothing to it. One that is set free keeps its velocity.
  bool IsKinematic() const { return kinematic_; }
  void SetKinematic(bool kinematic);
  /// For a fast body that must not fly through thin walls.
  bool IsContinuous() const { return continuous_; }
  void SetContinuous(bool continuous) { continuous_ = continuous; }

 protected:
  void Activated() override;
  void Deactivated() override;
  void PoseChanged() override;

 private:
  friend class World;
  friend struct Mover;
  Mover& Settled() const;  // to read
  Mover& Woken();          // to change
  void Put(const Stand& place);
  void Remade();

  float mass_ = 1, linearDamping_ = 0, angularDamping_ = 0.05f;
  std::optional<Vec3> centerOfMass_;
  bool useGravity_ = true, kinematic_ = false, continuous_ = false;
  std::unique_ptr<Mover> mover_;
  REFLECTED(RigidBody);
};

}  // namespace engine
