// The shapes that touch each other, stop rays and trigger.
#pragma once

#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {

class RigidBody;

/// Belongs to the nearest body on its object or above; without one it is part of the unmoving world. Two that
/// both have no body never touch. A trigger stops nobody and reports whatever overlaps it, other triggers
/// too. Callbacks go to both sides: to the components on the collider's object and on its body's.
class Collider : public Component {
 public:
  bool IsTrigger() const { return trigger_; }
  void SetTrigger(bool trigger);
  /// Of a contact, multiplied with the other's.
  float Friction() const { return friction_; }
  void SetFriction(float friction) { friction_ = friction; }
  /// 0: it stays where it lands; 1: it jumps as high as it fell. Of a contact, the higher of the two.
  float Bounce() const { return bounce_; }
  void SetBounce(float bounce) { bounce_ = bounce; }

  /// Null when it belongs to none.
  RigidBody* Body() const;
  /// In the world.
  engine::Bounds Bounds() const;
  /// The point of the collider that is nearest to a point of the world; that point itself when it lies
  /// inside.
  virtual Vec3 ClosestPoint(Vec3 point) const = 0;

 private:
  bool trigger_ = false;
  float friction_ = 0.6f, bounce_ = 0;
  REFLECTED(Collider);
};

}  // namespace engine
