#include "engine/physics/Mover.h"

namespace engine {

Mover::Mover(RigidBody& whose) : owner(whose), shape(false), bullet(1, nullptr, &shape, btVector3(1, 1, 1)) {
  mover = this;
  bullet.setUserPointer(static_cast<Volume*>(this));
  bullet.setFlags(BT_DISABLE_WORLD_GRAVITY);
  bullet.setSleepingThresholds(0.1f, 0.1f);
}

void Mover::Place(const Stand& place) {
  stand = place;
  const btTransform there = ToBullet({stand.ToWorld(center), stand.axes});
  bullet.setWorldTransform(there);
  bullet.setInterpolationWorldTransform(there);
}

void Mover::Follow() {
  const btTransform& there = bullet.getWorldTransform();
  stand.axes = FromBullet(there.getBasis());
  stand.origin = FromBullet(there.getOrigin()) - stand.axes * center;
}

}  // namespace engine
