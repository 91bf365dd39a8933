#include "engine/physics/Space.h"

#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/physics/TriangleMesh.h"
#include "engine/physics/World.h"

namespace engine {

static btDefaultCollisionConstructionInfo SmallPools() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 512;
  return info;
}

SpaceParts::SpaceParts() : configuration(SmallPools()), dispatcher(&configuration) {}

/// Bullet asks it before it compares two parts of bodies: a car has parts that only some layers meet. A whole
/// body has no collider of its own.
static bool PartsMeet(const btCollisionShape* a, const btCollisionShape* b) {
  const auto *one = static_cast<const Collider*>(a->getUserPointer()),
             *other = static_cast<const Collider*>(b->getUserPointer());
  return !one || !other || World::Get().LayersMeet(*one, *other);
}

Space::Space(World& world)
    : btDiscreteDynamicsWorld(&dispatcher, &neighbours, &solver, &configuration), world_(world) {
  gCompoundChildShapePairCallback = &PartsMeet;
  getDispatchInfo().m_useContinuous = false;
  // A slow contact doesn't bounce. What falls from rest for one step of any length counts as slow.
  getSolverInfo().m_restitutionVelocityThreshold = 0.5f;
  // What has sunk in is lifted out, not thrown out.
  getSolverInfo().m_splitImpulsePenetrationThreshold = 0;
  touching_.reserve(64);
  manifolds_.reserve(64);
  awake_.reserve(64);
}

void Space::Add(Lone& lone, const Bounds& bounds) {
  // Not to Bullet's list of objects, which each step walks: most never move.
  lone.object.setBroadphaseHandle(neighbours.createProxy(ToBullet(bounds.Min()), ToBullet(bounds.Max()), 0,
                                                         &lone.object, 1, -1, &dispatcher));
}
void Space::Remove(Lone& lone) { neighbours.destroyProxy(lone.object.getBroadphaseHandle(), &dispatcher); }
void Space::SetBounds(Lone& lone, const Bounds& bounds) {
  neighbours.setAabb(lone.object.getBroadphaseHandle(), ToBullet(bounds.Min()), ToBullet(bounds.Max()),
                     &dispatcher);
}
void Space::ForgetContacts(Mover& mover) {
  neighbours.getOverlappingPairCache()->cleanProxyFromPairs(mover.bullet.getBroadphaseHandle(), &dispatcher);
}

/// The bounds are up to date: every move ends with them, because rays ask between the steps too.
void Space::performDiscreteCollisionDetection() {
  computeOverlappingPairs();
  btBroadphasePairArray& pairs = neighbours.getOverlappingPairCache()->getOverlappingPairArray();
  for (int i = 0; i < pairs.size(); ++i) Meet(pairs[i]);
}

void Space::Meet(btBroadphasePair& pair) {
  const Presence &one = Presence::Of(*pair.m_pProxy0), &other = Presence::Of(*pair.m_pProxy1);
  bool collide = false;
  for (Collider* x : one.colliders) {
    for (Collider* y : other.colliders) {
      if (!world_.MayTouch(*x, *y)) continue;
      if (!one.trigger && !other.trigger) {
        collide = one.MovesFreely() || other.MovesFreely();
      } else if (Overlap(x->CurrentShape(), y->CurrentShape())) {
        const bool ordered = x->Number() < y->Number();
        world_.meetings.Add({ordered ? x : y, ordered ? y : x, false});
      }
    }
  }
  if (collide) {
    btCollisionDispatcher::defaultNearCallback(pair, dispatcher, getDispatchInfo());
  } else if (pair.m_algorithm) {
    neighbours.getOverlappingPairCache()->cleanOverlappingPair(pair, &dispatcher);
  }
}

/// Of a contact with a mesh, on either side of it.
static void Smooth(btManifoldPoint& point, const Collider& a, const Collider& b) {
  const ColliderShape one = a.CurrentShape(), other = b.CurrentShape();
  const bool meshFirst = one.kind == ColliderShape::Kind::Mesh;
  const ColliderShape& mesh = meshFirst ? one : other;
  if (mesh.kind != ColliderShape::Kind::Mesh) return;
  const Vec3 place = FromBullet(meshFirst ? point.getPositionWorldOnA() : point.getPositionWorldOnB());
  const Vec3 normal = FromBullet(point.m_normalWorldOnB) * (meshFirst ? -1.f : 1.f);
  const Vec3 touching = (meshFirst ? other : one).stand.origin;
  const Vec3 smooth =
      mesh.stand.axes * mesh.mesh->SmoothNormal(mesh.stand.ToLocal(place), normal * mesh.stand.axes,
                                                mesh.stand.ToLocal(touching));
  point.m_normalWorldOnB = ToBullet(meshFirst ? -smooth : smooth);
}

/// In the order of the colliders: Bullet's own depends on what else has happened in this world.
void Space::FindTouching() {
  touching_.clear();
  for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
    btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
    if (manifold.getNumContacts() == 0) continue;
    const btManifoldPoint& first = manifold.getContactPoint(0);
    const Presence &one = Presence::Of(*manifold.getBody0()), &other = Presence::Of(*manifold.getBody1());
    Collider* a = one.colliders[size_t(std::max(0, first.m_index0))];
    Collider* b = other.colliders[size_t(std::max(0, first.m_index1))];
    if (!world_.MayTouch(*a, *b)) continue;
    const bool awake = manifold.getBody0()->isActive() || manifold.getBody1()->isActive();
    for (int k = 0; awake && k < manifold.getNumContacts(); ++k) {
      btManifoldPoint& point = manifold.getContactPoint(k);
      point.m_combinedFriction = a->Friction() * b->Friction();
      point.m_combinedRestitution = std::max(a->Bounce(), b->Bounce());
      Smooth(point, *a, *b);
    }
    auto velocityOf = [](const Presence& presence) {
      return presence.mover ? FromBullet(presence.mover->bullet.getLinearVelocity()) : Vec3(0);
    };
    const Vec3 velocity = velocityOf(other) - velocityOf(one);
    const bool swapped = a->Number() > b->Number();
    if (swapped) std::swap(a, b);
    touching_.push_back({{a, b, true, swapped ? -velocity : velocity}, &manifold, swapped, awake});
  }
  std::ranges::sort(touching_, {}, [](const Touching& touching) {
    return std::pair(touching.meeting.a->Number(), touching.meeting.b->Number());
  });
}

void Space::solveConstraints(btContactSolverInfo& info) {
  getSimulationIslandManager()->buildIslands(&dispatcher, this);  // wakes what lies with the awake
  FindTouching();

  awake_.clear();
  manifolds_.clear();
  for (int i = 0; i < m_nonStaticRigidBodies.size(); ++i) {
    btRigidBody* body = m_nonStaticRigidBodies[i];
    if (body->isActive() && !body->isKinematicObject()) awake_.push_back(body);
  }
  for (const Touching& touching : touching_) {
    if (touching.awake) manifolds_.push_back(touching.manifold);
  }
  if (!manifolds_.empty() && !awake_.empty()) {
    solver.solveGroup(awake_.data(), int(awake_.size()), manifolds_.data(), int(manifolds_.size()), nullptr,
                      0, info, nullptr, &dispatcher);
  }

  for (auto& [meeting, manifold, swapped, awake] : touching_) {
    // Bullet sees a contact coming. It has begun when it pushes.
    bool pushes = world_.meetings.Had(*meeting.a, *meeting.b);
    for (; int(meeting.count) < manifold->getNumContacts(); ++meeting.count) {
      const btManifoldPoint& point = manifold->getContactPoint(int(meeting.count));
      pushes |= point.getDistance() <= 0 || point.getAppliedImpulse() > 0;
      const Vec3 normal = FromBullet(point.m_normalWorldOnB);
      meeting.points[meeting.count] = {FromBullet(point.getPositionWorldOnB()), swapped ? -normal : normal};
    }
    if (pushes) world_.meetings.Add(meeting);
  }
}

}  // namespace engine
