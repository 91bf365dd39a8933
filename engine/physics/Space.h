// Bullet's own world: who is near to whom, and how contacts push.
#pragma once

#include <vector>

#include "engine/physics/Meetings.h"
#include "engine/physics/Mover.h"

namespace engine {

class World;

/// What Bullet's world is made of: a base, to be there before it.
struct SpaceParts {
  SpaceParts();
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher;
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
};

class Space final : private SpaceParts, private btDiscreteDynamicsWorld {
 public:
  explicit Space(World& world);

  void Add(Mover& mover) { addRigidBody(&mover.bullet); }
  void Remove(Mover& mover) { removeRigidBody(&mover.bullet); }
  void Add(Lone& lone, const Bounds& bounds);
  void Remove(Lone& lone);
  void SetBounds(Lone& lone, const Bounds& bounds);
  /// After a body was put somewhere else.
  void UpdateBounds(Mover& mover) { updateSingleAabb(&mover.bullet); }
  /// After its shape has changed.
  void ForgetContacts(Mover& mover);

  /// Moves all bodies by their velocities and lets them collide. All meetings are told to the world.
  void Step(float step) { internalSingleStepSimulation(step); }

  /// Calls for everything whose bounds a ray, or a box, touches.
  template <class F>
  void ForEachOn(Vec3 from, Vec3 direction, float distance, F call) {
    struct Ray final : btBroadphaseRayCallback {
      explicit Ray(F& f) : call(f) {}
      bool process(const btBroadphaseProxy* proxy) override { return call(VolumeOf(*proxy)), true; }
      F& call;
    } ray(call);
    Cast(from, direction, distance, ray);
  }
  template <class F>
  void ForEachIn(const Bounds& bounds, F call) {
    struct Box final : btBroadphaseAabbCallback {
      explicit Box(F& f) : call(f) {}
      bool process(const btBroadphaseProxy* proxy) override { return call(VolumeOf(*proxy)), true; }
      F& call;
    } box(call);
    broadphase.aabbTest(ToBullet(bounds.Min()), ToBullet(bounds.Max()), box);
  }

 private:
  static Volume& VolumeOf(const btBroadphaseProxy& proxy);
  void Cast(Vec3 from, Vec3 direction, float distance, btBroadphaseRayCallback& callback);

  // Bullet's stages of a step that are ours.
  void performDiscreteCollisionDetection() override;
  void solveConstraints(btContactSolverInfo& info) override;
  void Meet(btBroadphasePair& pair);
  void FindTouching();

  struct Touching {
    Meeting meeting;
    btPersistentManifold* manifold;
    bool swapped;  // Bullet has b first
  };
  World& world_;
  std::vector<Touching> touching_;
  std::vector<btPersistentManifold*> manifolds_;
  std::vector<btCollisionObject*> awake_;
};

}  // namespace engine
