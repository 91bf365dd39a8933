/*
 * Keeps the world informed about a collider: activation adds it, deactivation removes it, and
 * changes in between are reported only while it is active. Answers about the present let the world
 * settle first.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/World.h"

namespace engine {

Collider::Collider() = default;
Collider::~Collider() {
  // Ignoring is mutual, so each partner has to forget this pointer before it dangles.
  for (Collider* other : ignored_) std::erase(other->ignored_, this);
}

void Collider::SetTrigger(bool trigger) {
  trigger_ = trigger;
  Reshaped();
}

RigidBody* Collider::Body() const {
  if (!IsActiveAndEnabled()) return nullptr;
  World::Get().Settle();
  return mover_ ? &mover_->owner : nullptr;
}

void Collider::Activated() { World::Get().Add(*this); }
void Collider::Deactivated() { World::Get().Remove(*this); }
void Collider::Reshaped() {
  if (IsActiveAndEnabled()) World::Get().Remade(*this);
}
void Collider::PoseChanged() {
  if (IsActiveAndEnabled()) World::Get().Moved(*this);
}

ColliderShape Collider::WorldShape() const {
  // An inactive one isn't in the world, so its shape is made anew from the transform.
  if (!IsActiveAndEnabled()) return MakeShape();
  World::Get().Settle();
  return CurrentShape();
}
ColliderShape Collider::CurrentShape() const { return mover_ ? shape_.On(mover_->stand) : shape_; }

REFLECT(Collider) {
  BASE(Component);
  FIELD(trigger_).Named("trigger");
  FIELD(friction_).Named("friction");
  FIELD(bounce_).Named("bounce");
}

}  // namespace engine
