/*
 * Turns colliders into Bullet objects: a Lone for a single collider, a Mover for all solid ones of
 * a body. Assemble derives centre of mass, inertia and compound shape from the colliders. Bullet's
 * transform stands at the centre of mass and `stand` at the object's origin; Place and Follow
 * convert between them.
 */
#include "engine/physics/Mover.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace engine {

bool Presence::MovesFreely() const { return mover && !mover->bullet.isKinematicObject(); }

Lone::Lone(Collider& collider, Mover* carrier) {
  colliders = {&collider};
  mover = carrier;
  trigger = collider.IsTrigger();
  layers = collider.Layers();
  // Presence::Of casts the plain pointer back to Presence, so it has to be stored as exactly that.
  object.setUserPointer(static_cast<Presence*>(this));
  object.setActivationState(ISLAND_SLEEPING);
  if (trigger) {
    object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT | btCollisionObject::CF_NO_CONTACT_RESPONSE);
  } else {
    shape = MakeBulletShape(collider.PlacedShape(), 0);
    shape->setUserPointer(&collider);
    object.setCollisionShape(&*shape);
    Place(collider.PlacedShape().stand);
  }
}

Mover::Mover(RigidBody& whose) : owner(whose), shape(false), bullet(1, nullptr, &shape, btVector3(1, 1, 1)) {
  mover = this;
  bullet.setUserPointer(static_cast<Presence*>(this));
  bullet.setFlags(BT_DISABLE_WORLD_GRAVITY);
  bullet.setSleepingThresholds(0.1f, 0.1f);
}

void Mover::Assemble() {
  struct Part {
    Bounds box;
    float size;
  };
  std::vector<Part, Reused<Part>> boxes;
  // The parts take this order too, so an index into one list fits the other.
  std::ranges::sort(colliders, {}, &Collider::Number);
  for (const Collider* collider : colliders) {
    const Bounds box = collider->PlacedShape().bounds();
    // A flat box has no volume; the floor keeps the division by the sum below from being one by
    // zero.
    boxes.push_back({box, std::max(box.extents.x * box.extents.y * box.extents.z, 1e-9f)});
  }
  if (boxes.empty()) boxes.push_back({{Vec3(0), Vec3(0.5f)}, 1});  // something has to turn
  Vec3 middle(0), min(INFINITY), max(-INFINITY), inertia(0);
  float volume = 0;
  for (const auto& [box, size] : boxes) {
    middle += box.center * size;
    volume += size;
    min = glm::min(min, box.Min());
    max = glm::max(max, box.Max());
  }
  halfSize = (max - min) * 0.5f;
  // Boxes of size 1 at x = 0 and size 2 at x = 3 balance at 6 / 3 = 2, unless the owner names a
  // centre.
  center = owner.centerOfMass_.value_or(middle / volume);
  for (const auto& [box, size] : boxes) {
    // The inertia of a solid box for each unit of mass, moved to the common centre by the square
    // of the distance. A lone cube with half size 0.5 gets 1/6 about each axis.
    const Vec3 away = box.center - center, square = box.extents * box.extents / 3.f + away * away;
    inertia += Vec3(square.y + square.z, square.z + square.x, square.x + square.y) * (size / volume);
  }

  const bool kinematic = owner.IsKinematic();
  while (shape.getNumChildShapes() > 0) shape.removeChildShapeByIndex(0);
  // Only after the compound has let go of them, as it holds plain pointers to its parts.
  parts.clear();
  layers = 0;
  for (Collider* collider : colliders) {
    layers |= collider->Layers();
    const ColliderShape& part = collider->PlacedShape();
    const bool falls = part.kind == ColliderShape::Kind::Mesh && !kinematic;
    if (falls) LogWarning(owner.sceneObject().Path() + " moves freely, so its mesh collider touches nothing");
    // The empty shape holds the place of the mesh, so that later parts keep their index.
    parts.push_back(falls ? std::make_unique<btEmptyShape>() : MakeBulletShape(part, int(parts.size())));
    parts.back()->setUserPointer(collider);
    shape.addChildShape(ToBullet({part.stand.origin - center, part.stand.axes}), &*parts.back());
  }

  bullet.setMassProps(kinematic ? 0 : owner.Mass(), ToBullet(kinematic ? Vec3(0) : inertia * owner.Mass()));
  // After the mass, since a mass of 0 makes Bullet set its static flag, which this replaces.
  bullet.setCollisionFlags(kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
  Place(stand);
  // Needs the new rotation, so it comes after Place.
  bullet.updateInertiaTensor();
  wheels.Fit(*this);
  // Bodies on wheels stay awake: the ground that carries them isn't one of Bullet's contacts.
  bullet.forceActivationState(kinematic || !wheels.Empty() ? DISABLE_DEACTIVATION : ACTIVE_TAG);
}

void Mover::Place(const Stand& place) {
  stand = place;
  const btTransform there = ToBullet({stand.ToWorld(center), stand.axes});
  bullet.setWorldTransform(there);
  // Bullet takes the speed of a kinematic body from the difference of the two transforms, so a
  // jump has to set both.
  bullet.setInterpolationWorldTransform(there);
}

void Mover::Follow() {
  const btTransform& there = bullet.getWorldTransform();
  stand.axes = FromBullet(there.getBasis());
  // Undoes Place: with the centre at (0, 0.5, 0) and Bullet at (0, 2, 0), unturned, the origin is
  // (0, 1.5, 0).
  stand.origin = FromBullet(there.getOrigin()) - stand.axes * center;
}

}  // namespace engine
