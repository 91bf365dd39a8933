// Bullet's own world: who is near to whom, and how contacts push.
#pragma once

#include <vector>

#include "engine/physics/Meetings.h"
#include "engine/physics/Mover.h"
#include "engine/physics/Neighbours.h"

namespace engine {

class World;

/// What Bullet's world is made of: a base, to be there before it.
struct SpaceParts {
  SpaceParts();
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher;
  Neighbours neighbours;
  btSequentialImpulseConstraintSolver solver;
};

class Space final : private SpaceParts, private btDiscreteDynamicsWorld {
 public:
  explicit Space(World& world);

  void Add(Mover& mover) { addRigidBody(&mover.bullet, 1, -1); }
  void Remove(Mover& mover) { removeRigidBody(&mover.bullet); }
  void Add(Lone& lone, const Bounds& bounds);
  void Remove(Lone& lone);
  void SetBounds(Lone& lone, const Bounds& bounds);
  /// After a body was put somewhere else.
  void UpdateBounds(Mover& mover) { updateSingleAabb(&mover.bullet); }
  /// After its shape has changed.
  void ForgetContacts(Mover& mover);

  template <class F>
  void ForEachGroundIn(const Bounds& bounds, F call) {
    neighbours.ForEachGroundIn(ToBullet(bounds.Min()), ToBullet(bounds.Max()), call);
  }
  void Begin() { neighbours.BeginStep(); }
  /// Moves all bodies by their velocities and lets them collide. All meetings are told to the world.
  void Step(float step) { internalSingleStepSimulation(step); }

  int& SolverIterations() { return getSolverInfo().m_numIterations; }

  /// See Neighbours.
  template <class Counts, class F>
  void ForEachOn(Vec3 from, Vec3 direction, const float& distance, uint32_t layers, Counts counts, F call) {
    neighbours.ForEachOn(from, direction, distance, layers, counts, call);
  }
  template <class F>
  void ForEachIn(const Bounds& bounds, F call) {
    neighbours.ForEachIn(ToBullet(bounds.Min()), ToBullet(bounds.Max()), call);
  }

 private:
  // Bullet's stages of a step that are ours.
  void performDiscreteCollisionDetection() override;
  void solveConstraints(btContactSolverInfo& info) override;
  void Meet(btBroadphasePair& pair);
  void FindTouching();

  struct Touching {
    Meeting meeting;
    btPersistentManifold* manifold;
    bool swapped;  // Bullet has b first
    bool awake;
  };
  World& world_;
  std::vector<Touching> touching_;
  std::vector<btPersistentManifold*> manifolds_;
  std::vector<btCollisionObject*> awake_;
};

}  // namespace engine
