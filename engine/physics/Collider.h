// The shapes that touch each other, stop rays and trigger.
#pragma once

#include <memory>

#include "engine/core/Maths.h"
#include "engine/physics/ColliderShape.h"
#include "engine/scene/Component.h"

namespace engine {

class RigidBody;
struct Lone;
struct Mover;

/// Belongs to the nearest body on its object or above; without one it is part of the unmoving world. Two that
/// both have no body never touch. A trigger stops nobody and reports whatever overlaps it, other triggers
/// too. Callbacks go to both sides: to the components on the collider's object and on its body's.
class Collider : public Component {
 public:
  ~Collider() override;

  bool IsTrigger() const { return trigger_; }
  void SetTrigger(bool trigger);
  /// Of a contact, multiplied with the other's.
  float Friction() const { return friction_; }
  void SetFriction(float friction) { friction_ = friction; }
  /// 0: it stays where it lands; 1: it jumps as high as it fell. Of a contact, the higher of the two.
  float Bounce() const { return bounce_; }

  /// Null when it belongs to none, or isn't active.
  RigidBody* Body() const;
  /// In the world.
  engine::Bounds Bounds() const { return WorldShape().bounds(); }
  /// The point of the collider that is nearest to a point of the world; that point itself when it lies
  /// inside.
  Vec3 ClosestPoint(Vec3 point) const { return WorldShape().ClosestPoint(point); }

  // For the room itself, inside a step.
  uint32_t Layers() const { return 1u << layer_; }
  uint64_t Number() const { return number_; }                  // grows in the order of their first activation
  const ColliderShape& PlacedShape() const { return shape_; }  // on its body, or in the world without one
  ColliderShape CurrentShape() const;                          // in the world

 protected:
  Collider();
  void Activated() override;
  void Deactivated() override;
  void LayerChanged() override { Reshaped(); }
  void ParentsChanged() override { Reshaped(); }
  void PoseChanged() override;

  /// For the kinds of collider, when what MakeShape tells has changed.
  void Reshaped();
  /// In the world, where the transform has it now.
  virtual ColliderShape MakeShape() const = 0;

 private:
  friend class Physics;
  friend class World;
  ColliderShape WorldShape() const;  // after all changes, active or not

  bool trigger_ = false;
  float friction_ = 0.6f, bounce_ = 0;

  // The rest is the world's.
  enum class Change : uint8_t { None, Moved, Remade } change_ = Change::None;
  int layer_ = 0;
  uint64_t number_ = 0;
  ColliderShape shape_;
  Mover* mover_ = nullptr;          // of its body
  std::unique_ptr<Lone> lone_;      // unless it is one of its body's solid ones
  std::vector<Collider*> ignored_;  // which ignore it too
  REFLECTED(Collider);
};

}  // namespace engine
