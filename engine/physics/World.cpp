/*
 * Collects what changes about colliders and bodies, hands it to the space in one go, and steps the
 * bodies. Moved and Remade only put things on lists; Settle works them off before a step. Simulate
 * then gives each body its velocities, lets the space step, and writes the new poses back to the
 * transforms. Rays and overlaps ask the space for what is near and test the shapes themselves.
 */
#include "engine/physics/World.h"

#include <algorithm>

#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace engine {

World& World::Get() {
  static Static<World> world;
  return *world;
}

// ---- Who stands in it ----

void World::Add(Collider& collider) {
  if (collider.number_ == 0) collider.number_ = ++lastNumber_;
  Remade(collider);
}

void World::Remove(Collider& collider) {
  if (collider.change_ != Collider::Change::None) std::erase(changedColliders_, &collider);
  collider.change_ = Collider::Change::None;
  meetings.End(collider);
  Detach(collider);
}

void World::Moved(Collider& collider) {
  // While Finish writes a pose, the parts of that body must not come back as changes. The test for
  // null matters: a collider without a body would otherwise match an idle writing_. One already
  // marked Remade must not fall back to Moved.
  if ((writing_ && writing_ == collider.mover_) || collider.change_ != Collider::Change::None) return;
  collider.change_ = Collider::Change::Moved;
  changedColliders_.push_back(&collider);
}

void World::Remade(Collider& collider) {
  if (collider.change_ == Collider::Change::None) changedColliders_.push_back(&collider);
  collider.change_ = Collider::Change::Remade;
}

void World::Add(Mover& mover) {
  mover.inWorld = true;
  movers_.push_back(&mover);
  space_.Add(mover);
  Moved(mover);
  Remade(mover);
  // Colliders below it may have stood alone or on a body further up; attaching them again finds
  // the new carrier.
  for (const Ref<Collider>& collider : mover.owner.sceneObject().GetAllInChildren<Collider>()) {
    if (collider->number_ != 0 && collider->IsActiveAndEnabled()) Remade(*collider);
  }
}

void World::Remove(Mover& mover) {
  // Cleared first, so that detaching the parts doesn't queue this body again, and they later find
  // another carrier or stand alone.
  mover.inWorld = false;
  for (auto* list : {&mover.colliders, &mover.triggers}) {
    // A copy, because Detach erases from the list itself.
    const std::vector<Collider*, Reused<Collider*>> leaving(list->begin(), list->end());
    for (Collider* collider : leaving) {
      Detach(*collider);
      Remade(*collider);
    }
  }
  mover.wheels.Clear();
  space_.Remove(mover);
  std::erase(movers_, &mover);
  std::erase(changedMovers_, &mover);
  mover.moved = mover.remade = false;
  mover.next.reset();
  mover.push = mover.twist = Vec3(0);
  mover.bullet.setLinearVelocity({0, 0, 0});
  mover.bullet.setAngularVelocity({0, 0, 0});
}

void World::Moved(Mover& mover) {
  if (writing_ == &mover || !mover.inWorld) return;
  if (!mover.moved && !mover.remade) changedMovers_.push_back(&mover);
  mover.moved = true;
}

void World::Remade(Mover& mover) {
  if (!mover.inWorld) return;
  if (!mover.moved && !mover.remade) changedMovers_.push_back(&mover);
  mover.remade = true;
}

void World::ApplyChanges() {
  // Poses come first, then colliders, then the assembling of bodies. Attaching and detaching
  // append to changedMovers_, so assembling waits for the last collider, and a body that gained
  // ten parts is assembled once.
  for (Mover* mover : changedMovers_) {
    if (mover->moved) mover->Place(Stand::Of(mover->owner.transform()));
    mover->bullet.activate();
  }
  for (Collider* collider : changedColliders_) {
    try {
      // The mark is cleared before the work, so a collider that throws can be queued again by its
      // next change.
      if (std::exchange(collider->change_, Collider::Change::None) == Collider::Change::Moved) {
        Follow(*collider);
      } else {
        Detach(*collider);
        Attach(*collider);
      }
    } catch (...) {  // one without a shape costs the others nothing
      LogException(std::current_exception());
    }
  }
  changedColliders_.clear();
  for (Mover* mover : changedMovers_) {
    if (mover->remade) {
      mover->Assemble();
      space_.ForgetContacts(*mover);
    }
    mover->moved = mover->remade = false;
    UpdateBounds(*mover);
  }
  changedMovers_.clear();
}

Mover* World::CarrierOf(const Component& part) {
  for (const Transform* at = &part.transform(); at; at = at->Parent()) {
    auto body = at->sceneObject().Get<RigidBody>();
    if (body && body->mover_->inWorld) return body->mover_.get();
  }
  return nullptr;
}

// A solid collider on a body becomes one of its parts; a trigger, or one without a body, gets a
// presence of its own. On a body the shape is kept in the body's frame, so it holds while the body
// moves. Expects the collider to be detached.
void World::Attach(Collider& collider) {
  collider.layer_ = collider.sceneObject().Layer();
  collider.mover_ = CarrierOf(collider);
  collider.shape_ = collider.MakeShape();
  Mover* mover = collider.mover_;
  if (mover) collider.shape_ = collider.shape_.On(Stand::Of(mover->owner.transform()).Inverse());
  if (mover && !collider.trigger_) {
    mover->colliders.push_back(&collider);
    Remade(*mover);
    return;
  }

  collider.lone_ = std::make_unique<Lone>(collider, mover);
  if (mover) mover->triggers.push_back(&collider);
  space_.Add(*collider.lone_, collider.CurrentShape().bounds());
}

void World::Detach(Collider& collider) {
  Mover* mover = std::exchange(collider.mover_, nullptr);
  if (collider.lone_) {
    if (mover) {
      std::erase(mover->triggers, &collider);
    } else if (!collider.lone_->trigger) {
      // Bodies that sleep on it would otherwise stay asleep in the air.
      WakeAround(collider.shape_.bounds());
    }
    space_.Remove(*collider.lone_);
    collider.lone_.reset();
  } else if (mover) {
    std::erase(mover->colliders, &collider);
    Remade(*mover);
  }
}

static bool Same(const Stand& a, const Stand& b) {
  return Same(a.origin, b.origin) && Same(a.axes[1], b.axes[1]) && Same(a.axes[2], b.axes[2]);
}

// A solid part that shifted within its body, or a solid collider that changed its size, is
// attached anew. A trigger, or a lone solid of the same size, keeps its presence and is only
// moved.
void World::Follow(Collider& collider) {
  Mover* mover = collider.mover_;
  ColliderShape shape = collider.MakeShape();
  if (mover) shape = shape.On(Stand::Of(mover->owner.transform()).Inverse());
  const ColliderShape before = std::exchange(collider.shape_, shape);
  const bool resized = !engine::Same(shape.halfSize, before.halfSize) || shape.mesh != before.mesh;
  if (mover && !resized && Same(shape.stand, before.stand)) {
    collider.shape_ = before;  // the whole body was moved: rounding needn't shift its parts
  } else if (!collider.trigger_ && (mover || resized)) {
    Detach(collider);
    Attach(collider);
  } else {
    if (!collider.trigger_) {
      // At the old place something may have lost its support, at the new one something may be hit.
      WakeAround(before.bounds());
      WakeAround(shape.bounds());
      collider.lone_->Place(shape.stand);
    }
    space_.SetBounds(*collider.lone_, collider.CurrentShape().bounds());
  }
}

void World::UpdateBounds(Mover& mover) {
  space_.UpdateBounds(mover);
  for (const Collider* trigger : mover.triggers) {
    space_.SetBounds(*trigger->lone_, trigger->CurrentShape().bounds());
  }
}

void World::WakeAround(const Bounds& bounds) {
  space_.ForEachIn(bounds, [](const Presence& presence) {
    if (presence.mover && !presence.trigger) presence.mover->bullet.activate();
  });
}

// ---- A step ----

void World::Simulate(float step) {
  Settle();
  space_.Begin();
  for (Mover* mover : movers_) Prepare(*mover, step);
  space_.Step(step);
  for (Mover* mover : movers_) Finish(*mover);
}

void World::Prepare(Mover& mover, float step) {
  const RigidBody& owner = mover.owner;
  btRigidBody& bullet = mover.bullet;
  if (owner.IsKinematic()) {
    Vec3 velocity(0), spin(0);
    if (mover.next) {
      // The speed that brings the body to its next pose in just this step: 0.1 m in 0.02 s is 5
      // m/s.
      velocity = (mover.next->ToWorld(mover.center) - mover.WorldCenter()) / step;
      Quat turn = glm::quat_cast(mover.next->axes * glm::transpose(mover.stand.axes));
      // Both signs mean the same turn; this one takes the short way, 10 degrees rather than 350.
      if (turn.w < 0) turn = -turn;
      spin = glm::axis(turn) * (glm::angle(turn) / step);
    }
    bullet.setLinearVelocity(ToBullet(velocity));
    bullet.setAngularVelocity(ToBullet(spin));
  } else if (bullet.isActive()) {
    // push and twist are accelerations. They are dropped at the end of Prepare, also for a body
    // that sleeps.
    const Vec3 push = owner.UsesGravity() ? mover.push + gravity : mover.push;
    const Vec3 velocity = FromBullet(bullet.getLinearVelocity()) + push * step;
    const Vec3 spin = FromBullet(bullet.getAngularVelocity()) + mover.twist * step;
    // Without the floor, a damping of 60 at a step of 0.02 s would give -0.2 and turn the body
    // around.
    bullet.setLinearVelocity(ToBullet(velocity * std::max(0.f, 1 - owner.LinearDamping() * step)));
    bullet.setAngularVelocity(ToBullet(spin * std::max(0.f, 1 - owner.AngularDamping() * step)));
    // After gravity, which the springs count on, and before StopAtWalls, which must see what the
    // wheels made of the velocity.
    if (!mover.wheels.Empty()) mover.wheels.Step(*this, mover, step);
    if (owner.IsContinuous()) StopAtWalls(mover, step);
  }
  mover.push = mover.twist = Vec3(0);
}

/// A body that would fly through a thin wall in this step arrives at it instead.
void World::StopAtWalls(Mover& mover, float step) {
  const Vec3 velocity = FromBullet(mover.bullet.getLinearVelocity());
  const float speed = Length(velocity);
  // The direction in the frame of the body. The half sizes divided by it give the distances from
  // the center to the faces, and the shortest is where the box ends; an axis square to the flight
  // gives infinity and drops out.
  const Vec3 direction = velocity / speed, local = glm::abs(direction * mover.stand.axes);
  const Vec3 reaches = mover.halfSize / local;
  const float reach = std::min(reaches.x, std::min(reaches.y, reaches.z));
  // Written as a negation, so that a body at rest, whose direction is not a number, returns here
  // too.
  if (!(speed * step > reach)) return;
  const RayHit hit =
      FindGround(mover.WorldCenter(), direction, speed * step + reach, mover.owner.sceneObject().Layer());
  if (!hit) return;
  const float closing = -glm::dot(velocity, hit.normal);
  // Only the speed into the wall is cut, so the body can still slide along it. Head on at 100 m/s,
  // with a step of 0.02 s, a wall 1.5 m from the center and a reach of 0.5 m, it keeps 50 m/s and
  // covers the free 1 m.
  const float allowed = std::max(0.f, hit.distance - reach) * -glm::dot(direction, hit.normal) / step;
  if (closing <= allowed) return;
  mover.bullet.setLinearVelocity(ToBullet(velocity + hit.normal * (closing - allowed)));
}

void World::Finish(Mover& mover) {
  if (mover.owner.IsKinematic()) {
    if (!mover.next) return;
    mover.Place(*std::exchange(mover.next, {}));
  } else if (mover.bullet.isActive()) {
    mover.Follow();
  } else {
    return;
  }
  UpdateBounds(mover);
  // Keeps Moved from taking the pose written here for a change from outside. It has to be cleared
  // again below, or later moves of this body would go unnoticed.
  writing_ = &mover;
  Transform& transform = mover.owner.transform();
  transform.SetPose(mover.stand.origin, glm::normalize(glm::quat_cast(mover.stand.axes)));
  // Who asks for a pose is told of the next change.
  transform.ToWorld();
  for (auto* list : {&mover.colliders, &mover.triggers}) {
    for (const Collider* collider : *list) collider->transform().ToWorld();
  }
  writing_ = nullptr;
}

// ---- Questions ----

bool World::LayersMeet(const Collider& a, const Collider& b) const {
  // Only the row of a is read, so meets has to be symmetric for the order of the two not to
  // matter.
  return meets[size_t(a.layer_)] >> b.layer_ & 1;
}
bool World::MayTouch(const Collider& a, const Collider& b) const {
  return LayersMeet(a, b) && !Physics::Ignores(a, b);
}

/// Whether the ray hits something nearer there.
static void Raycast(const Presence& presence, Vec3 from, Vec3 direction, uint32_t layers, RayHit& hit) {
  // hit.distance is the limit and the result in one: each hit shortens the ray for what follows,
  // so the nearest one remains.
  for (Collider* collider : presence.colliders) {
    if (!(layers & collider->Layers())) continue;
    float at = hit.distance;
    Vec3 normal;
    if (!collider->CurrentShape().Raycast(from, direction, at, normal)) continue;
    // Of two that are equally near the older one is hit, in whichever order they come.
    if (hit && at == hit.distance && hit.collider->Number() < collider->Number()) continue;
    hit.distance = at;
    hit.normal = normal;
    hit.collider = collider;
  }
}

static void Finish(RayHit& hit, Vec3 from, Vec3 direction) {
  if (!hit) return;
  hit.point = from + direction * hit.distance;
  hit.body = hit.collider->Body();
}

RayHit World::Raycast(Vec3 from, Vec3 direction, float distance, uint32_t layers, Triggers triggers,
                      bool movingToo) {
  RayHit hit;
  hit.distance = distance;
  auto counts = [&](const Presence& presence) {
    return presence.trigger ? triggers != Triggers::Ignore : movingToo || !presence.MovesFreely();
  };
  space_.ForEachOn(from, direction, hit.distance, layers, counts, [&](const Presence& presence) {
    engine::Raycast(presence, from, direction, layers, hit);
  });
  engine::Finish(hit, from, direction);
  return hit;
}

void World::FindGrounds(const Bounds& bounds, Grounds& found) {
  // The pointers hold only until the space changes, and a later ray has to stay within these
  // bounds to find all its ground.
  found.clear();
  space_.ForEachGroundIn(bounds, [&](const Presence& ground) { found.push_back(&ground); });
}
RayHit World::FindGround(const Grounds& grounds, Vec3 from, Vec3 direction, float distance, int layer) const {
  RayHit hit;
  hit.distance = distance;
  for (const Presence* ground : grounds) engine::Raycast(*ground, from, direction, meets[size_t(layer)], hit);
  engine::Finish(hit, from, direction);
  return hit;
}

std::vector<Collider*> World::Overlaps(const ColliderShape& shape, uint32_t layers, Triggers triggers) {
  Settle();
  std::vector<Collider*> found;
  space_.ForEachIn(shape.bounds(), [&](const Presence& presence) {
    if (presence.trigger && triggers == Triggers::Ignore) return;
    for (Collider* collider : presence.colliders) {
      if (!(layers & collider->Layers())) continue;
      if (Overlap(shape, collider->CurrentShape())) found.push_back(collider);
    }
  });
  // By age, so that the result doesn't depend on the order in the space.
  std::ranges::sort(found, {}, &Collider::Number);
  return found;
}

// What a frame changed is taken in before the next one: a step asks for no memory.
static const bool hooked = FrameLoop::On(Phase::Answers, [] { World::Get().Settle(); }) &&
                           FrameLoop::On(Phase::Simulation, [] { World::Get().Simulate(Time::Step()); }) &&
                           FrameLoop::On(Phase::Contacts, [] { World::Get().meetings.Tell(); });

}  // namespace engine
