// The world that the components stand in: Bullet's, with rays, triggers and wheels of our own.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Meetings.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Space.h"

namespace engine {

class World {
 public:
  World() : space_(*this) { meets.fill(allLayers); }
  static World& Get();

  void Add(Collider& collider);
  void Remove(Collider& collider);
  void Moved(Collider& collider);
  void Remade(Collider& collider);  // its shape, its kind or its place in the tree
  void Add(Mover& mover);
  void Remove(Mover& mover);
  void Moved(Mover& mover);
  void Remade(Mover& mover);
  /// The nearest body on its object or above.
  static Mover* CarrierOf(const Component& part);

  /// All these take effect here. Each step and each question begins with it.
  void Settle() {
    if (!changedColliders_.empty() || !changedMovers_.empty()) ApplyChanges();
  }
  /// After a body was put somewhere else between two steps.
  void UpdateBounds(Mover& mover);
  void Simulate(float step);

  bool LayersMeet(const Collider& a, const Collider& b) const;
  bool MayTouch(const Collider& a, const Collider& b) const;
  RayHit Raycast(Vec3 from, Vec3 direction, float distance, uint32_t layers, Triggers triggers,
                 bool movingToo = true);
  /// What carries a wheel or stops a fast body: solid, and not moving freely itself.
  RayHit FindGround(Vec3 from, Vec3 direction, float distance, int layer) {
    return Raycast(from, direction, distance, meets[size_t(layer)], Triggers::Ignore, false);
  }
  /// The same for several rays that lie close together: what is near to all of them is found once.
  using Grounds = std::vector<const Presence*, Reused<const Presence*>>;
  void FindGrounds(const Bounds& bounds, Grounds& found);
  RayHit FindGround(const Grounds& grounds, Vec3 from, Vec3 direction, float distance, int layer) const;
  int& SolverIterations() { return space_.SolverIterations(); }
  std::vector<Collider*> Overlaps(const ColliderShape& shape, uint32_t layers, Triggers triggers);

  Vec3 gravity{0, -standardGravity, 0};
  std::array<uint32_t, 32> meets;  // for each layer those that it meets, as masks
  Meetings meetings;

 private:
  void ApplyChanges();
  void Attach(Collider& collider);
  void Detach(Collider& collider);
  void Follow(Collider& collider);
  void WakeAround(const Bounds& bounds);

  void Prepare(Mover& mover, float step);
  void StopAtWalls(Mover& mover, float step);
  void Finish(Mover& mover);

  Space space_;
  std::vector<Mover*> movers_, changedMovers_;
  std::vector<Collider*> changedColliders_;
  uint64_t lastNumber_ = 0;
  const Mover* writing_ = nullptr;  // its pose comes from here, and needn't come back
};

}  // namespace engine
