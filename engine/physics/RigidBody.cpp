/*
 * Ties a component to its Mover, which holds the Bullet body, and to the World. Reads of pose and
 * velocity go through Settled, which lets the World settle first; pushes and new velocities go
 * through Woken, which also ends the body's sleep. SetPosition and SetRotation write to the
 * transform, while MovePosition and MoveRotation write to the Mover. A new mass, centre of mass or
 * kinematic flag is stored here and handed on through Remade.
 */
#include "engine/physics/RigidBody.h"

#include "engine/physics/World.h"
#include "engine/scene/Transform.h"

namespace engine {

using glm::cross;
using glm::dot;

RigidBody::RigidBody() : mover_(std::make_unique<Mover>(*this)) {}
// Stands here because the header only declares Mover, and unique_ptr needs the whole type to
// delete it.
RigidBody::~RigidBody() = default;

void RigidBody::Activated() { World::Get().Add(*mover_); }
void RigidBody::Deactivated() { World::Get().Remove(*mover_); }
void RigidBody::PoseChanged() { World::Get().Moved(*mover_); }
void RigidBody::Remade() { World::Get().Remade(*mover_); }

Mover& RigidBody::Settled() const {
  if (mover_->inWorld) {
    World::Get().Settle();
  } else {
    RequireAlive();
    // Outside the world the Mover isn't kept up to date, so each call takes the pose from the
    // transform anew.
    mover_->Place(Stand::Of(transform()));
  }
  return *mover_;
}
Mover& RigidBody::Woken() {
  Mover& mover = Settled();
  mover.bullet.activate();
  return mover;
}

// ---- The pose ----

Vec3 RigidBody::Position() const { return Settled().stand.origin; }
Quat RigidBody::Rotation() const { return glm::normalize(glm::quat_cast(Settled().stand.axes)); }

void RigidBody::SetPosition(Vec3 position) { transform().SetPose(position, Rotation()); }
void RigidBody::SetRotation(Quat rotation) { transform().SetPose(Position(), rotation); }

void RigidBody::MovePosition(Vec3 position) {
  Mover& mover = Woken();
  if (kinematic_) {
    // Keeps the axes that an earlier MoveRotation asked for, so that both calls before one step
    // work in either order.
    mover.next = {position, mover.next.value_or(mover.stand).axes};
  } else {
    Put({position, mover.stand.axes});
  }
}
void RigidBody::MoveRotation(Quat rotation) {
  Mover& mover = Woken();
  const glm::mat3 axes = glm::mat3_cast(rotation);
  if (kinematic_) {
    mover.next = {mover.next.value_or(mover.stand).origin, axes};
  } else {
    // The origin is chosen so that the centre of mass stays. With an upright body at zero and its
    // centre at (0, 1, 0), a quarter turn about z takes the centre's offset to (-1, 0, 0), so the
    // origin goes to (1, 1, 0).
    Put({mover.WorldCenter() - axes * mover.center, axes});
  }
}

void RigidBody::Put(const Stand& place) {
  mover_->Place(place);
  if (mover_->inWorld) World::Get().UpdateBounds(*mover_);
}

// ---- Velocities ----

Vec3 RigidBody::Velocity() const { return FromBullet(Settled().bullet.getLinearVelocity()); }
void RigidBody::SetVelocity(Vec3 velocity) { Woken().bullet.setLinearVelocity(ToBullet(velocity)); }

Vec3 RigidBody::AngularVelocity() const {
  return glm::degrees(FromBullet(Settled().bullet.getAngularVelocity()));
}
void RigidBody::SetAngularVelocity(Vec3 velocity) {
  Woken().bullet.setAngularVelocity(ToBullet(glm::radians(velocity)));
}
Vec3 RigidBody::VelocityAt(Vec3 point) const {
  const Mover& mover = Settled();
  // Bullet wants the offset from the centre of mass, along the axes of the world.
  return FromBullet(mover.bullet.getVelocityInLocalPoint(ToBullet(point - mover.WorldCenter())));
}

// ---- Forces ----

void RigidBody::AddForce(Vec3 force, ForceMode mode) { AddForceAtPosition(force, WorldCenterOfMass(), mode); }

void RigidBody::AddForceAtPosition(Vec3 force, Vec3 position, ForceMode mode) {
  if (kinematic_) return;
  Mover& mover = Woken();
  const bool wholeMass = mode == ForceMode::Force || mode == ForceMode::Impulse;
  const Vec3 push = wholeMass ? force / mass_ : force;
  const btMatrix3x3& inertia = mover.bullet.getInvInertiaTensorWorld();
  // Times the mass again, so that a VelocityChange or Acceleration turns the body as the matching
  // impulse or force would.
  const Vec3 twist = FromBullet(inertia * ToBullet(cross(position - mover.WorldCenter(), push * mass_)));
  if (mode == ForceMode::Force || mode == ForceMode::Acceleration) {
    mover.push += push;
    mover.twist += twist;
  } else {
    mover.bullet.setLinearVelocity(mover.bullet.getLinearVelocity() + ToBullet(push));
    mover.bullet.setAngularVelocity(mover.bullet.getAngularVelocity() + ToBullet(twist));
  }
}

void RigidBody::AddExplosionForce(float force, Vec3 center, float radius, float upwards, ForceMode mode) {
  Mover& mover = Settled();
  Vec3 nearest = mover.WorldCenter();
  // With colliders, the infinite start lets the first closest point win over the centre of mass.
  float distance = mover.colliders.empty() ? glm::distance(nearest, center) : INFINITY;
  for (const Collider* collider : mover.colliders) {
    const Vec3 point = collider->ClosestPoint(center);
    if (glm::distance(point, center) < distance) distance = glm::distance(point, center), nearest = point;
  }
  if (radius > 0 && distance >= radius) return;
  const Vec3 from = center - Vec3(0, upwards, 0);
  Vec3 direction = Normalize(nearest - from);
  if (direction == Vec3(0)) direction = up;
  // Fades evenly: at 4 of a radius of 10, a force of 100 pushes with 60. The distance counts from
  // the true centre, whatever `upwards` is.
  AddForceAtPosition(direction * force * (radius > 0 ? 1 - distance / radius : 1), nearest, mode);
}

// ---- What it is ----

void RigidBody::SetMass(float mass) {
  mass_ = mass;
  Remade();
}
Vec3 RigidBody::CenterOfMass() const { return centerOfMass_ ? *centerOfMass_ : Settled().center; }
void RigidBody::SetCenterOfMass(Vec3 center) {
  centerOfMass_ = center;
  Remade();
}
Vec3 RigidBody::WorldCenterOfMass() const { return Settled().WorldCenter(); }
void RigidBody::SetUsesGravity(bool use) {
  if (useGravity_ != use) Woken();
  useGravity_ = use;
}
void RigidBody::SetKinematic(bool kinematic) {
  if (kinematic_ == kinematic) return;
  kinematic_ = kinematic;
  Remade();
}

REFLECT(RigidBody) {
  BASE(Component);
  FIELD(mass_).Named("mass");
  FIELD(linearDamping_).Named("linearDamping");
  FIELD(angularDamping_).Named("angularDamping");
  FIELD(centerOfMass_).Named("centerOfMass");
  FIELD(useGravity_).Named("useGravity");
  FIELD(kinematic_).Named("kinematic");
  FIELD(continuous_).Named("continuous");
}

}  // namespace engine
