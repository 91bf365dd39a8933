#include "engine/physics/World.h"

#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>
#include <LinearMath/btAabbUtil2.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/TriangleMesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// One of our meshes, as Bullet asks for it.
class MeshShape final : public btConcaveShape {
 public:
  MeshShape(const TriangleMesh& mesh, int index) : mesh_(mesh), index_(index) {
    m_shapeType = TRIANGLE_MESH_SHAPE_PROXYTYPE;
  }
  void processAllTriangles(btTriangleCallback* callback, const btVector3& min,
                           const btVector3& max) const override {
    mesh_.Any({FromBullet((min + max) / 2), FromBullet((max - min) / 2)}, [&](const Triangle& triangle) {
      btVector3 corners[]{ToBullet(triangle.a), ToBullet(triangle.a + triangle.ab),
                          ToBullet(triangle.a + triangle.ac)};
      callback->processTriangle(corners, 0, index_);
      return false;
    });
  }
  void getAabb(const btTransform& place, btVector3& min, btVector3& max) const override {
    const Bounds& bounds = mesh_.bounds();
    btTransformAabb(ToBullet(bounds.extents), getMargin(),
                    place * btTransform(btQuaternion::getIdentity(), ToBullet(bounds.center)), min, max);
  }
  const char* getName() const override { return "mesh"; }
  void setLocalScaling(const btVector3&) override {}
  const btVector3& getLocalScaling() const override {
    static const btVector3 one(1, 1, 1);
    return one;
  }
  void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }

 private:
  const TriangleMesh& mesh_;
  int index_;  // of its collider in the volume: Bullet hands it on with each contact
};

static std::unique_ptr<btCollisionShape> ForBullet(const ColliderShape& shape, int index) {
  switch (shape.kind) {
    case ColliderShape::Kind::Box:
      return std::make_unique<btBoxShape>(ToBullet(shape.halfSize));
    case ColliderShape::Kind::Sphere:
      return std::make_unique<btSphereShape>(shape.halfSize.x);
    case ColliderShape::Kind::Mesh:
      break;
  }
  return std::make_unique<MeshShape>(*shape.mesh, index);
}

static Volume& VolumeOf(const btCollisionObject& object) {
  return *static_cast<Volume*>(object.getUserPointer());
}
static Volume& VolumeOf(const btBroadphaseProxy& proxy) {
  return VolumeOf(*static_cast<btCollisionObject*>(proxy.m_clientObject));
}

// ---- Bullet's parts, where they ask us ----

class World::Dispatcher final : public btCollisionDispatcher {
 public:
  Dispatcher(World& world, btCollisionConfiguration* configuration)
      : btCollisionDispatcher(configuration), world_(world) {
    setNearCallback(
        [](btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
          static_cast<Dispatcher&>(dispatcher).world_.Meet(pair, info);
        });
  }

 private:
  World& world_;
};

class World::Filter final : public btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
    return VolumeOf(*a).mover != VolumeOf(*b).mover;  // neither two unmoving ones nor two of one body
  }
};

class World::Space final : public btDiscreteDynamicsWorld {
 public:
  explicit Space(World& world)
      : btDiscreteDynamicsWorld(world.dispatcher_.get(), &world.broadphase_, &world.solver_,
                                &world.configuration_),
        world_(world) {
    setForceUpdateAllAabbs(false);
  }
  void Step(float step) { internalSingleStepSimulation(step); }

 private:
  void solveConstraints(btContactSolverInfo& info) override {
    getSimulationIslandManager()->buildIslands(getDispatcher(), this);  // wakes what lies with the awake
    world_.Solve(info);
  }
  World& world_;
};

static btDefaultCollisionConstructionInfo SmallPools() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 512;
  return info;
}

World::World()
    : configuration_(SmallPools()),
      dispatcher_(std::make_unique<Dispatcher>(*this, &configuration_)),
      filter_(std::make_unique<Filter>()),
      space_(std::make_unique<Space>(*this)) {
  meets.fill(allLayers);
  broadphase_.getOverlappingPairCache()->setOverlapFilterCallback(filter_.get());
  // A slow contact doesn't bounce. What falls from rest for one step of any length counts as slow.
  space_->getSolverInfo().m_restitutionVelocityThreshold = 0.5f;
  // What has sunk in is lifted out, not thrown out.
  space_->getSolverInfo().m_splitImpulsePenetrationThreshold = 0;
}
World::~World() = default;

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
  meetings_.End(collider);
  Detach(collider);
}

void World::Moved(Collider& collider) {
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
  space_->addRigidBody(&mover.bullet);
  Moved(mover);
  Remade(mover);
  for (const Ref<Collider>& collider : mover.owner.sceneObject().GetAllInChildren<Collider>()) {
    if (collider->number_ != 0 && collider->IsActiveAndEnabled()) Remade(*collider);
  }
}

void World::Remove(Mover& mover) {
  mover.inWorld = false;
  for (auto* list : {&mover.colliders, &mover.triggers}) {
    for (Collider* collider : std::vector(*list)) {
      Detach(*collider);
      Remade(*collider);
    }
  }
  space_->removeRigidBody(&mover.bullet);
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
  for (Mover* mover : changedMovers_) {
    if (mover->moved) mover->Place(Stand::Of(mover->owner.transform()));
    mover->bullet.activate();
  }
  for (Collider* collider : changedColliders_) {
    if (std::exchange(collider->change_, Collider::Change::None) == Collider::Change::Moved) {
      Follow(*collider);
    } else {
      Detach(*collider);
      Attach(*collider);
    }
  }
  changedColliders_.clear();
  for (Mover* mover : changedMovers_) {
    if (mover->remade) Assemble(*mover);
    mover->moved = mover->remade = false;
  }
  changedMovers_.clear();
}

/// Of the nearest body on its object or above.
Mover* World::CarrierOf(const Component& part) {
  for (const Transform* at = &part.transform(); at; at = at->Parent()) {
    auto body = at->sceneObject().Get<RigidBody>();
    if (body && body->mover_->inWorld) return body->mover_.get();
  }
  return nullptr;
}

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

  auto lone = std::make_unique<Lone>();
  lone->colliders = {&collider};
  lone->mover = mover;
  lone->trigger = collider.trigger_;
  lone->object.setUserPointer(static_cast<Volume*>(&*lone));
  lone->object.setActivationState(ISLAND_SLEEPING);
  if (mover) mover->triggers.push_back(&collider);
  if (collider.trigger_) {
    lone->object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT |
                                   btCollisionObject::CF_NO_CONTACT_RESPONSE);
  } else {
    lone->shape = ForBullet(collider.shape_, 0);
    lone->object.setCollisionShape(&*lone->shape);
    lone->object.setWorldTransform(ToBullet(collider.shape_.stand));
  }
  const Bounds bounds = collider.CurrentShape().bounds();
  // Not through Bullet's own list: in each step it walks all that stands there.
  lone->object.setBroadphaseHandle(broadphase_.createProxy(ToBullet(bounds.Min()), ToBullet(bounds.Max()), 0,
                                                           &lone->object, 1, -1, &*dispatcher_));
  collider.lone_ = std::move(lone);
}

void World::Detach(Collider& collider) {
  Mover* mover = std::exchange(collider.mover_, nullptr);
  if (collider.lone_) {
    if (mover) std::erase(mover->triggers, &collider);
    btBroadphaseProxy* proxy = collider.lone_->object.getBroadphaseHandle();
    if (!collider.lone_->trigger) WakeAround(proxy->m_aabbMin, proxy->m_aabbMax);
    broadphase_.destroyProxy(proxy, &*dispatcher_);
    collider.lone_.reset();
  } else if (mover) {
    std::erase(mover->colliders, &collider);
    Remade(*mover);
  }
}

static bool Same(const Stand& a, const Stand& b) {
  return Same(a.origin, b.origin) && Same(a.axes[1], b.axes[1]) && Same(a.axes[2], b.axes[2]);
}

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
  } else if (!collider.trigger_) {
    btCollisionObject& object = collider.lone_->object;
    WakeAround(object.getBroadphaseHandle()->m_aabbMin, object.getBroadphaseHandle()->m_aabbMax);
    object.setWorldTransform(ToBullet(shape.stand));
    SetBounds(object, shape.bounds());
  } else if (!mover) {  // a body takes its triggers along in each step
    SetBounds(collider.lone_->object, shape.bounds());
  }
}

void World::SetBounds(btCollisionObject& object, const Bounds& bounds) {
  broadphase_.setAabb(object.getBroadphaseHandle(), ToBullet(bounds.Min()), ToBullet(bounds.Max()),
                      &*dispatcher_);
}

template <class F>
struct EachIn final : btBroadphaseAabbCallback {
  explicit EachIn(F f) : call(std::move(f)) {}
  bool process(const btBroadphaseProxy* proxy) override {
    call(VolumeOf(*proxy));
    return true;
  }
  F call;
};

void World::WakeAround(const btVector3& min, const btVector3& max) {
  EachIn wake([](Volume& volume) {
    if (volume.mover && !volume.trigger) volume.mover->bullet.activate();
  });
  broadphase_.aabbTest(min, max, wake);
}

/// Makes one thing of the solid colliders of a body: its shape, its centre of mass and its inertia.
void World::Assemble(Mover& mover) {
  const RigidBody& owner = mover.owner;
  std::ranges::sort(mover.colliders, {}, &Collider::Number);
  float volume = 0;
  Vec3 middle(0), min(INFINITY), max(-INFINITY);
  std::vector<std::pair<Bounds, float>> parts;
  for (const Collider* collider : mover.colliders) {
    const Bounds bounds = collider->shape_.bounds();
    const float size = std::max(bounds.extents.x * bounds.extents.y * bounds.extents.z, 1e-9f);
    parts.push_back({bounds, size});
    volume += size;
    middle += bounds.center * size;
    min = glm::min(min, bounds.Min());
    max = glm::max(max, bounds.Max());
  }
  if (parts.empty()) {  // something has to turn
    parts.push_back({{Vec3(0), Vec3(0.5f)}, 1});
    volume = 1;
    min = max = Vec3(0);
  }
  mover.center = owner.centerOfMass_.value_or(middle / volume);
  mover.wheels.Fit(mover);
  mover.halfSize = (max - min) * 0.5f;

  Vec3 inertia(0);
  for (const auto& [bounds, size] : parts) {
    const Vec3 half = bounds.extents * bounds.extents / 3.f, away = bounds.center - mover.center;
    const Vec3 square = half + away * away;
    inertia += Vec3(square.y + square.z, square.z + square.x, square.x + square.y) * (size / volume);
  }

  while (mover.shape.getNumChildShapes() > 0) mover.shape.removeChildShapeByIndex(0);
  mover.parts.clear();
  for (Collider* collider : mover.colliders) {
    const ColliderShape& shape = collider->shape_;
    const bool falls = shape.kind == ColliderShape::Kind::Mesh && !owner.IsKinematic();
    if (falls) LogWarning(owner.sceneObject().Path() + " moves freely, so its mesh collider touches nothing");
    mover.parts.push_back(falls ? std::make_unique<btEmptyShape>()
                                : ForBullet(shape, int(mover.parts.size())));
    mover.shape.addChildShape(ToBullet({shape.stand.origin - mover.center, shape.stand.axes}),
                              &*mover.parts.back());
  }

  btRigidBody& bullet = mover.bullet;
  const bool kinematic = owner.IsKinematic();
  bullet.setMassProps(kinematic ? 0 : owner.Mass(),
                      kinematic ? btVector3(0, 0, 0) : ToBullet(inertia * owner.Mass()));
  bullet.setCollisionFlags(kinematic ? btCollisionObject::CF_KINEMATIC_OBJECT : 0);
  // Bodies on wheels stay awake: the ground that carries them isn't one of Bullet's contacts.
  bullet.forceActivationState(kinematic || !mover.wheels.Empty() ? DISABLE_DEACTIVATION : ACTIVE_TAG);
  mover.Place(mover.stand);
  bullet.updateInertiaTensor();
  broadphase_.getOverlappingPairCache()->cleanProxyFromPairs(bullet.getBroadphaseHandle(), &*dispatcher_);
}

// ---- A step ----

void World::Simulate(float step) {
  Settle();
  for (Mover* mover : movers_) Prepare(*mover, step);
  space_->Step(step);
  for (Mover* mover : movers_) Finish(*mover);
}

void World::Prepare(Mover& mover, float step) {
  const RigidBody& owner = mover.owner;
  btRigidBody& bullet = mover.bullet;
  if (owner.IsKinematic()) {
    Vec3 velocity(0), spin(0);
    if (mover.next) {
      velocity = (mover.next->ToWorld(mover.center) - mover.WorldCenter()) / step;
      Quat turn = glm::quat_cast(mover.next->axes * glm::transpose(mover.stand.axes));
      if (turn.w < 0) turn = -turn;
      spin = glm::axis(turn) * (glm::angle(turn) / step);
    }
    bullet.setLinearVelocity(ToBullet(velocity));
    bullet.setAngularVelocity(ToBullet(spin));
  } else if (bullet.isActive()) {
    const Vec3 push = owner.UsesGravity() ? mover.push + gravity : mover.push;
    const Vec3 velocity = FromBullet(bullet.getLinearVelocity()) + push * step;
    const Vec3 spin = FromBullet(bullet.getAngularVelocity()) + mover.twist * step;
    bullet.setLinearVelocity(ToBullet(velocity * std::max(0.f, 1 - owner.LinearDamping() * step)));
    bullet.setAngularVelocity(ToBullet(spin * std::max(0.f, 1 - owner.AngularDamping() * step)));
    if (!mover.wheels.Empty()) mover.wheels.Step(*this, mover, step);
    if (owner.IsContinuous()) StopAtWalls(mover, step);
  }
  mover.push = mover.twist = Vec3(0);
  for (Collider* trigger : mover.triggers)
    SetBounds(trigger->lone_->object, trigger->CurrentShape().bounds());
}

/// A body that would fly through a thin wall in this step arrives at it instead.
void World::StopAtWalls(Mover& mover, float step) {
  const Vec3 velocity = FromBullet(mover.bullet.getLinearVelocity());
  const float speed = Length(velocity);
  const Vec3 direction = velocity / speed, local = glm::abs(direction * mover.stand.axes);
  const Vec3 reaches = mover.halfSize / local;
  const float reach = std::min(reaches.x, std::min(reaches.y, reaches.z));
  if (!(speed * step > reach)) return;
  const RayHit hit =
      FindGround(mover.WorldCenter(), direction, speed * step + reach, mover.owner.sceneObject().Layer());
  if (!hit) return;
  const float closing = -glm::dot(velocity, hit.normal);
  const float allowed = std::max(0.f, hit.distance - reach) * -glm::dot(direction, hit.normal) / step;
  if (closing > allowed)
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

// ---- Who meets whom ----

bool World::MayTouch(const Collider& a, const Collider& b) const {
  return meets[size_t(a.layer_)] >> b.layer_ & 1 && !Physics::Ignores(a, b);
}

static bool MovesFreely(const Volume& volume) { return volume.mover && !volume.mover->owner.IsKinematic(); }

/// For each pair whose bounds were found to touch.
void World::Meet(btBroadphasePair& pair, const btDispatcherInfo& info) {
  const btBroadphaseProxy &a = *pair.m_pProxy0, &b = *pair.m_pProxy1;
  const Volume &one = VolumeOf(a), &other = VolumeOf(b);
  // A pair that has parted stays for a while, and how long depends on what else has happened in this world.
  // Two runs must not differ by that.
  const bool near = TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax);
  bool solid = false;
  for (Collider* x : one.colliders) {
    for (Collider* y : other.colliders) {
      if (!near || !MayTouch(*x, *y)) continue;
      if (!one.trigger && !other.trigger) {
        solid = MovesFreely(one) || MovesFreely(other);
      } else if (Overlap(x->CurrentShape(), y->CurrentShape())) {
        if (x->number_ > y->number_) std::swap(x, y);
        meetings_.Add({x, y, false});
      }
    }
  }
  if (solid) {
    btCollisionDispatcher::defaultNearCallback(pair, *dispatcher_, info);
  } else if (pair.m_algorithm) {
    broadphase_.getOverlappingPairCache()->cleanOverlappingPair(pair, &*dispatcher_);
  }
}

/// Bullet's order of contacts depends on what else has happened in this world, so we bring our own.
void World::Solve(btContactSolverInfo& info) {
  touching_.clear();
  for (int i = 0; i < dispatcher_->getNumManifolds(); ++i) {
    btPersistentManifold& manifold = *dispatcher_->getManifoldByIndexInternal(i);
    if (manifold.getNumContacts() == 0) continue;
    const btManifoldPoint& first = manifold.getContactPoint(0);
    const Volume &one = VolumeOf(*manifold.getBody0()), &other = VolumeOf(*manifold.getBody1());
    Collider* a = one.colliders[size_t(std::max(0, first.m_index0))];
    Collider* b = other.colliders[size_t(std::max(0, first.m_index1))];
    if (!MayTouch(*a, *b)) continue;
    auto velocityOf = [](const Volume& volume) {
      return volume.mover ? FromBullet(volume.mover->bullet.getLinearVelocity()) : Vec3(0);
    };
    const Vec3 velocity = velocityOf(other) - velocityOf(one);
    for (int k = 0; k < manifold.getNumContacts(); ++k) {
      manifold.getContactPoint(k).m_combinedFriction = a->friction_ * b->friction_;
      manifold.getContactPoint(k).m_combinedRestitution = std::max(a->bounce_, b->bounce_);
    }
    const bool swapped = a->number_ > b->number_;
    if (swapped) std::swap(a, b);
    touching_.push_back({{a, b, true, swapped ? -velocity : velocity}, &manifold, swapped});
  }
  std::ranges::sort(touching_, {},
                    [](const Touching& t) { return std::pair(t.meeting.a->number_, t.meeting.b->number_); });

  manifolds_.clear();
  awake_.clear();
  for (const Touching& touching : touching_) manifolds_.push_back(touching.manifold);
  for (Mover* mover : movers_) {
    if (mover->bullet.isActive() && !mover->owner.IsKinematic()) awake_.push_back(&mover->bullet);
  }
  if (!manifolds_.empty() && !awake_.empty()) {
    solver_.solveGroup(awake_.data(), int(awake_.size()), manifolds_.data(), int(manifolds_.size()), nullptr,
                       0, info, nullptr, &*dispatcher_);
  }

  for (auto& [meeting, manifold, swapped] : touching_) {
    // Bullet sees a contact coming. It has begun when it pushes.
    bool pushes = meetings_.Had(*meeting.a, *meeting.b);
    for (; int(meeting.count) < manifold->getNumContacts(); ++meeting.count) {
      const btManifoldPoint& point = manifold->getContactPoint(int(meeting.count));
      pushes |= point.getDistance() <= 0 || point.getAppliedImpulse() > 0;
      const Vec3 normal = FromBullet(point.m_normalWorldOnB);
      meeting.points[meeting.count] = {FromBullet(point.getPositionWorldOnB()), swapped ? -normal : normal};
    }
    if (pushes) meetings_.Add(meeting);
  }
}

// ---- Questions ----

RayHit World::Raycast(Vec3 from, Vec3 direction, float distance, uint32_t layers, Triggers triggers,
                      bool movingToo) const {
  struct Ray final : btBroadphaseRayCallback {
    bool process(const btBroadphaseProxy* proxy) override {
      const Volume& volume = VolumeOf(*proxy);
      if (volume.trigger ? triggers == Triggers::Ignore : !movingToo && MovesFreely(volume)) return true;
      for (Collider* collider : volume.colliders) {
        if (!(layers >> collider->layer_ & 1)) continue;
        if (collider->CurrentShape().Raycast(from, direction, hit.distance, hit.normal))
          hit.collider = collider;
      }
      return true;
    }
    Vec3 from, direction;
    uint32_t layers;
    Triggers triggers;
    bool movingToo;
    RayHit hit;
  } ray;
  ray.from = from;
  ray.direction = direction;
  ray.layers = layers;
  ray.triggers = triggers;
  ray.movingToo = movingToo;
  ray.hit.distance = ray.m_lambda_max = distance;
  for (int axis = 0; axis < 3; ++axis) {
    ray.m_rayDirectionInverse[axis] = direction[axis] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / direction[axis];
    ray.m_signs[axis] = ray.m_rayDirectionInverse[axis] < 0;
  }
  broadphase_.rayTest(ToBullet(from), ToBullet(from + direction * distance), ray);
  if (ray.hit) {
    ray.hit.point = from + direction * ray.hit.distance;
    ray.hit.body = ray.hit.collider->Body();
  }
  return ray.hit;
}

std::vector<Collider*> World::Overlaps(const ColliderShape& shape, uint32_t layers, Triggers triggers) {
  Settle();
  std::vector<Collider*> found;
  EachIn look([&](Volume& volume) {
    if (volume.trigger && triggers == Triggers::Ignore) return;
    for (Collider* collider : volume.colliders) {
      if (layers >> collider->layer_ & 1 && Overlap(shape, collider->CurrentShape()))
        found.push_back(collider);
    }
  });
  const Bounds bounds = shape.bounds();
  broadphase_.aabbTest(ToBullet(bounds.Min()), ToBullet(bounds.Max()), look);
  std::ranges::sort(found, {}, &Collider::Number);
  return found;
}

static const bool hooked = FrameLoop::On(Phase::Simulation, [] { World::Get().Simulate(Time::Step()); }) &&
                           FrameLoop::On(Phase::Contacts, [] { World::Get().TellOfMeetings(); });

}  // namespace engine
