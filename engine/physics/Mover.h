// What one collision object of Bullet stands for.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Memory.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Wheels.h"

namespace engine {

class Collider;
class RigidBody;
struct Mover;

struct Presence {
  static Presence& Of(const btCollisionObject& object) {
    return *static_cast<Presence*>(object.getUserPointer());
  }
  static Presence& Of(const btBroadphaseProxy& proxy) {
    return Of(*static_cast<btCollisionObject*>(proxy.m_clientObject));
  }
  bool MovesFreely() const;

  std::vector<Collider*, Reused<Collider*>> colliders;  // Bullet numbers the parts of a contact alike
  Mover* mover = nullptr;                               // that they belong to
  uint32_t layers = 0;                                  // of any of them, as a mask
  bool trigger = false;

  // For Neighbours.
  btBroadphaseProxy proxy;  // the bounds
  int inTree = -1;
  int moves = 0;
};

/// A trigger, or a solid collider without a body.
struct Lone : Presence, InReused {
  Lone(Collider& collider, Mover* mover);
  void Place(const Stand& place) { object.setWorldTransform(ToBullet(place)); }

  btCollisionObject object;
  std::unique_ptr<btCollisionShape> shape;  // none of a trigger
};

/// The solid colliders of a RigidBody together, and how they move.
struct Mover : Presence {
  explicit Mover(RigidBody& owner);

  /// Makes one thing of the colliders: its shape, its centre of mass and its inertia.
  void Assemble();
  /// Puts the object there. The velocities stay.
  void Place(const Stand& place);
  /// Takes over where Bullet has moved the body.
  void Follow();
  Vec3 WorldCenter() const { return FromBullet(bullet.getWorldTransform().getOrigin()); }

  RigidBody& owner;
  btCompoundShape shape;
  std::vector<std::unique_ptr<btCollisionShape>, Reused<std::unique_ptr<btCollisionShape>>> parts;
  btRigidBody bullet;  // stands at the centre of mass
  std::vector<Collider*, Reused<Collider*>> triggers;
  Wheels wheels;

  Stand stand;                // of the object
  Vec3 center{0};             // of mass, in the object's space
  Vec3 halfSize{0};           // of all solid colliders, about their middle
  Vec3 push{0}, twist{0};     // accelerations that the forces of this step give, the second in radians
  std::optional<Stand> next;  // where a kinematic body travels to
  bool inWorld = false, moved = false, remade = false;
};

}  // namespace engine
