// Who is near to whom, by the bounds alone.
#pragma once

#include <LinearMath/btAabbUtil2.h>

#include <vector>

#include "engine/physics/BoxTree.h"
#include "engine/physics/Mover.h"

namespace engine {

/// Bullet tells it of everything that comes, goes and moves. What never moves stands in a tree, the rest in a
/// short list.
class Neighbours final : public btBroadphaseInterface {
 public:
  /// Calls for everything `counts` says yes to whose bounds a ray touches. The call may shorten the distance.
  template <class Counts, class F>
  void ForEachOn(Vec3 from, Vec3 direction, const float& distance, uint32_t layers, Counts counts, F call) {
    tree_.ForEachOn(from, direction, distance, layers, [&](uint32_t first, uint32_t count) {
      for (uint32_t i = first; i < first + count; ++i) {
        if (still_[i] && counts(*still_[i])) call(*still_[i]);
      }
    });
    const Ray ray(from, direction);
    for (Presence* presence : loose_) {
      if (presence->layers & layers && counts(*presence) && ray.Touches(presence->proxy, distance))
        call(*presence);
    }
  }
  /// The same for a box.
  template <class F>
  void ForEachIn(const btVector3& min, const btVector3& max, F call) {
    ForEachStillIn(min, max, call);
    for (Presence* presence : loose_) {
      if (TestAabbAgainstAabb2(min, max, presence->proxy.m_aabbMin, presence->proxy.m_aabbMax))
        call(*presence);
    }
  }

  /// Calls for what is solid there and doesn't move freely, as it was at the start of the step.
  template <class F>
  void ForEachGroundIn(const btVector3& min, const btVector3& max, F call) {
    ForEachStillIn(min, max, [&](const Presence& presence) {
      if (IsGround(presence)) call(presence);
    });
    for (const Presence* presence : looseGrounds_) {
      if (TestAabbAgainstAabb2(min, max, presence->proxy.m_aabbMin, presence->proxy.m_aabbMax))
        call(*presence);
    }
  }
  void BeginStep();  // before anything asks for ground

  btBroadphaseProxy* createProxy(const btVector3& min, const btVector3& max, int, void* object, int, int,
                                 btDispatcher*) override;
  void destroyProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) override;
  void setAabb(btBroadphaseProxy* proxy, const btVector3& min, const btVector3& max, btDispatcher*) override;
  void getAabb(btBroadphaseProxy* proxy, btVector3& min, btVector3& max) const override;
  /// Leaves out pairs that belong to one body, or to none.
  void calculateOverlappingPairs(btDispatcher* dispatcher) override;
  btHashedOverlappingPairCache* getOverlappingPairCache() override { return &pairs_; }
  const btHashedOverlappingPairCache* getOverlappingPairCache() const override { return &pairs_; }

 private:
  struct Ray {
    Ray(Vec3 from, Vec3 direction);
    bool Touches(const btBroadphaseProxy& proxy, float distance) const;
    btVector3 from, inverse;
    unsigned signs[3];
  };
  template <class F>
  void ForEachStillIn(const btVector3& min, const btVector3& max, F call) {
    const Bounds bounds{FromBullet((min + max) / 2), FromBullet((max - min) / 2)};
    tree_.AnyIn(bounds, ~0u, [&](uint32_t first, uint32_t count) {
      for (uint32_t i = first; i < first + count; ++i) {
        Presence* presence = still_[i];
        if (presence &&
            TestAabbAgainstAabb2(min, max, presence->proxy.m_aabbMin, presence->proxy.m_aabbMax)) {
          call(*presence);
        }
      }
      return false;
    });
  }
  static bool IsGround(const Presence& presence) { return !presence.trigger && !presence.MovesFreely(); }
  void Loosen(Presence& presence);
  void Plant();

  // Bullet's world has questions of its own, but we don't use them.
  void rayTest(const btVector3&, const btVector3&, btBroadphaseRayCallback&, const btVector3&,
               const btVector3&) override {}
  void aabbTest(const btVector3&, const btVector3&, btBroadphaseAabbCallback&) override {}
  void getBroadphaseAabb(btVector3&, btVector3&) const override {}
  void printStats() override {}

  BoxTree tree_;
  std::vector<Presence*> still_;  // in the order of the tree; null where one has left
  std::vector<Presence*> loose_;
  std::vector<const Presence*> looseGrounds_;
  std::vector<Presence*> planted_;    // these two only while the tree is made: their room is kept,
  std::vector<BoxTree::Item> boxes_;  // as what a new lap brings is planted in the midst of a race
  btHashedOverlappingPairCache pairs_;
  int lastId_ = 0;
  int newcomers_ = 0;  // in the list, that may well stand still
  int steps_ = 0;      // since the tree was made
};

}  // namespace engine
