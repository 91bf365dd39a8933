// The world that the components stand in: Bullet's, with rays, triggers and wheels of our own.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Meetings.h"
#include "engine/physics/Mover.h"
#include "engine/physics/Physics.h"

namespace engine {

class World {
 public:
  World();
  ~World();
  static World& Get();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Moved(Collider& collider);
  void Remade(Collider& collider);  // its shape, its kind or its place in the tree
  void Add(Mover& mover);
  void Remove(Mover& mover);
  void Moved(Mover& mover);
  void Remade(Mover& mover);

  /// All these take effect here. Each step and each question begins with it.
  void Settle() {
    if (!changedColliders_.empty() || !changedMovers_.empty()) ApplyChanges();
  }
  void Simulate(float step);
  void TellOfMeetings() { meetings_.Tell(); }

  RayHit Raycast(Vec3 from, Vec3 direction, float distance, uint32_t layers, Triggers triggers,
                 bool movingToo = true) const;
  /// What carries a wheel or stops a fast body: solid, and not moving freely itself.
  RayHit FindGround(Vec3 from, Vec3 direction, float distance, int layer) const {
    return Raycast(from, direction, distance, meets[size_t(layer)], Triggers::Ignore, false);
  }
  /// The nearest body on its object or above.
  static Mover* CarrierOf(const Component& part);
  std::vector<Collider*> Overlaps(const ColliderShape& shape, uint32_t layers, Triggers triggers);

  Vec3 gravity{0, -standardGravity, 0};
  std::array<uint32_t, 32> meets;  // for each layer those that it meets, as masks

 private:
  class Dispatcher;
  class Filter;
  class Space;

  void ApplyChanges();
  void Attach(Collider& collider);
  void Detach(Collider& collider);
  void Follow(Collider& collider);
  void Assemble(Mover& mover);
  void SetBounds(btCollisionObject& object, const Bounds& bounds);
  void WakeAround(const btVector3& min, const btVector3& max);

  void Prepare(Mover& mover, float step);
  void StopAtWalls(Mover& mover, float step);
  void Finish(Mover& mover);

  bool MayTouch(const Collider& a, const Collider& b) const;
  void Meet(btBroadphasePair& pair, const btDispatcherInfo& info);
  void Solve(btContactSolverInfo& info);

  btDefaultCollisionConfiguration configuration_;
  std::unique_ptr<Dispatcher> dispatcher_;
  std::unique_ptr<Filter> filter_;
  mutable btDbvtBroadphase broadphase_;  // its questions use a stack of its own
  btSequentialImpulseConstraintSolver solver_;
  std::unique_ptr<Space> space_;

  std::vector<Mover*> movers_, changedMovers_;
  std::vector<Collider*> changedColliders_;
  uint64_t lastNumber_ = 0;
  const Mover* writing_ = nullptr;  // its pose comes from here, and needn't come back

  struct Touching {
    Meeting meeting;
    btPersistentManifold* manifold;
    bool swapped;  // Bullet has b first
  };
  std::vector<Touching> touching_;
  std::vector<btPersistentManifold*> manifolds_;
  std::vector<btCollisionObject*> awake_;
  Meetings meetings_;
};

}  // namespace engine
