/*
 * Finds pairs whose bounds overlap, for Bullet to examine closer. A presence starts in loose_;
 * Plant moves those that have seldom moved into the tree, and setAabb takes them out again when
 * they move. Each step calculateOverlappingPairs drops pairs that have parted, then compares the
 * loose ones with each other and with the tree. The count newcomers_ has to match the loose ones
 * below `restless`, so every change to the list or to `moves` adjusts it.
 */
#include "engine/physics/Neighbours.h"

#include <algorithm>

#include "engine/physics/World.h"

namespace engine {

// ---- Who is there ----

/// Who has moved so often goes on moving.
static constexpr int restless = 4;

btBroadphaseProxy* Neighbours::createProxy(const btVector3& min, const btVector3& max, int, void* object, int,
                                           int, btDispatcher*) {
  Presence& presence = Presence::Of(*static_cast<btCollisionObject*>(object));
  presence.proxy = btBroadphaseProxy(min, max, object, 1, -1);
  // The pair cache tells proxies apart by this number, so no two may share one.
  presence.proxy.m_uniqueId = ++lastId_;
  // What belongs to a body counts as restless at once and never enters the tree.
  presence.moves = presence.mover ? restless : 0;
  Loosen(presence);
  return &presence.proxy;
}

void Neighbours::Loosen(Presence& presence) {
  presence.inTree = -1;
  loose_.push_back(&presence);
  newcomers_ += presence.moves < restless;
}

void Neighbours::destroyProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) {
  pairs_.removeOverlappingPairsContainingProxy(proxy, dispatcher);
  Presence& presence = Presence::Of(*proxy);
  if (presence.inTree >= 0) {
    // Only emptied, as the tree refers to places in this list and the others mustn't shift.
    still_[size_t(presence.inTree)] = nullptr;
  } else {
    std::erase(loose_, &presence);
    newcomers_ -= presence.moves < restless;
  }
}

void Neighbours::setAabb(btBroadphaseProxy* proxy, const btVector3& min, const btVector3& max,
                         btDispatcher*) {
  proxy->m_aabbMin = min;
  proxy->m_aabbMax = max;
  Presence& presence = Presence::Of(*proxy);
  if (presence.moves >= restless) return;
  if (presence.inTree < 0) {
    // The fourth move, from 3 to 4, makes it restless, and it is no newcomer any more.
    newcomers_ -= ++presence.moves == restless;
  } else {
    still_[size_t(presence.inTree)] = nullptr;
    ++presence.moves;
    Loosen(presence);
  }
}

void Neighbours::getAabb(btBroadphaseProxy* proxy, btVector3& min, btVector3& max) const {
  min = proxy->m_aabbMin;
  max = proxy->m_aabbMax;
}

void Neighbours::Plant() {
  planted_.clear();
  boxes_.clear();
  auto take = [&](Presence* presence) {
    if (!presence || presence->moves >= restless) return false;
    boxes_.push_back({FromBullet(presence->proxy.m_aabbMin), FromBullet(presence->proxy.m_aabbMax),
                      presence->layers, uint32_t(planted_.size())});
    planted_.push_back(presence);
    return true;
  };
  std::ranges::for_each(still_, take);
  std::erase_if(loose_, take);
  // The tree may reorder the boxes, so the index in each leads back to its presence, and still_ is
  // filled in the new order.
  tree_.Make(boxes_);
  still_.clear();
  for (const BoxTree::Item& box : boxes_) {
    planted_[box.index]->inTree = int(still_.size());
    still_.push_back(planted_[box.index]);
  }
  newcomers_ = steps_ = 0;
}

/// Few of the list can carry a wheel, and each car asks for them.
void Neighbours::BeginStep() {
  looseGrounds_.clear();
  looseGrounds_.reserve(loose_.capacity());
  std::ranges::copy_if(loose_, std::back_inserter(looseGrounds_),
                       [](const Presence* presence) { return IsGround(*presence); });
}

// ---- Who is near ----

/// Half of all neighbours in a race pass through each other.
static bool LayersMeet(const Presence& a, const Presence& b) {
  const World& world = World::Get();
  for (const Collider* one : a.colliders) {
    for (const Collider* other : b.colliders) {
      if (world.LayersMeet(*one, *other)) return true;
    }
  }
  return false;
}

void Neighbours::calculateOverlappingPairs(btDispatcher* dispatcher) {
  ++steps_;
  // With 400 in the tree, 17 newcomers wait until 51 steps have passed, while 101 are planted at
  // once.
  if (newcomers_ > 16 && (steps_ > 50 || newcomers_ > int(still_.size()) / 4)) Plant();

  btBroadphasePairArray& pairs = pairs_.getOverlappingPairArray();
  // Backwards, because removal puts the last pair into the gap, and that one has been checked
  // already.
  for (int i = pairs.size() - 1; i >= 0; --i) {
    const btBroadphaseProxy &a = *pairs[i].m_pProxy0, &b = *pairs[i].m_pProxy1;
    if (TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax)) continue;
    pairs_.removeOverlappingPair(pairs[i].m_pProxy0, pairs[i].m_pProxy1, dispatcher);
  }

  auto meet = [this](Presence& a, Presence& b) {
    // Two without a mover are equal here as well, so things that stand alone never pair up. A pair
    // that is already known stays as it is.
    if (a.mover != b.mover && LayersMeet(a, b)) pairs_.addOverlappingPair(&a.proxy, &b.proxy);
  };
  // From one end of the world to the other, so that only neighbours are compared.
  std::ranges::sort(loose_, {}, [](const Presence* presence) { return presence->proxy.m_aabbMin.z(); });
  for (size_t i = 0; i < loose_.size(); ++i) {
    Presence& presence = *loose_[i];
    const btVector3 &min = presence.proxy.m_aabbMin, &max = presence.proxy.m_aabbMax;
    // Later ones begin even further on, so the first beyond the end stops the search: a box from z
    // = 0 to 4 meets one that begins at 3 and stops at one at 5.
    for (size_t j = i + 1; j < loose_.size() && loose_[j]->proxy.m_aabbMin.z() <= max.z(); ++j) {
      const btBroadphaseProxy& other = loose_[j]->proxy;
      if (TestAabbAgainstAabb2(min, max, other.m_aabbMin, other.m_aabbMax)) meet(presence, *loose_[j]);
    }
    // Nothing in the tree has a mover, so without one there is no pair to find.
    if (presence.mover) {
      ForEachStillIn(min, max, [&](Presence& still) { meet(presence, still); });
    }
  }
}

// ---- Rays ----

Neighbours::Ray::Ray(Vec3 start, Vec3 direction) : from(ToBullet(start)) {
  for (int axis = 0; axis < 3; ++axis) {
    // Not infinity: times a distance of 0, when the ray starts on a side of the box, that would
    // give NaN.
    inverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
    signs[axis] = inverse[axis] < 0;
  }
}
bool Neighbours::Ray::Touches(const btBroadphaseProxy& proxy, float distance) const {
  const btVector3 corners[]{proxy.m_aabbMin, proxy.m_aabbMax};
  btScalar enters;
  // Slightly longer, as the test leaves out a box that the ray enters exactly at the limit.
  return btRayAabb2(from, inverse, signs, corners, enters, 0, distance * 1.000001f);
}

}  // namespace engine
