#include "engine/physics/Neighbours.h"

#include <algorithm>

namespace engine {

static Volume& VolumeOf(const btBroadphaseProxy& proxy) {
  return Volume::Of(*static_cast<btCollisionObject*>(proxy.m_clientObject));
}

// ---- Who is there ----

/// Who has moved so often goes on moving.
static constexpr int restless = 4;

btBroadphaseProxy* Neighbours::createProxy(const btVector3& min, const btVector3& max, int, void* object, int,
                                           int, btDispatcher*) {
  Volume& volume = Volume::Of(*static_cast<btCollisionObject*>(object));
  volume.proxy = btBroadphaseProxy(min, max, object, 1, -1);
  volume.proxy.m_uniqueId = ++lastId_;
  volume.moves = volume.mover ? restless : 0;
  Loosen(volume);
  return &volume.proxy;
}

void Neighbours::Loosen(Volume& volume) {
  volume.inTree = -1;
  loose_.push_back(&volume);
  newcomers_ += volume.moves < restless;
}

void Neighbours::destroyProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) {
  pairs_.removeOverlappingPairsContainingProxy(proxy, dispatcher);
  Volume& volume = VolumeOf(*proxy);
  if (volume.inTree >= 0) {
    still_[size_t(volume.inTree)] = nullptr;
  } else {
    std::erase(loose_, &volume);
    newcomers_ -= volume.moves < restless;
  }
}

void Neighbours::setAabb(btBroadphaseProxy* proxy, const btVector3& min, const btVector3& max,
                         btDispatcher*) {
  proxy->m_aabbMin = min;
  proxy->m_aabbMax = max;
  Volume& volume = VolumeOf(*proxy);
  if (volume.moves >= restless) return;
  if (volume.inTree < 0) {
    newcomers_ -= ++volume.moves == restless;
  } else {
    still_[size_t(volume.inTree)] = nullptr;
    ++volume.moves;
    Loosen(volume);
  }
}

void Neighbours::getAabb(btBroadphaseProxy* proxy, btVector3& min, btVector3& max) const {
  min = proxy->m_aabbMin;
  max = proxy->m_aabbMax;
}

void Neighbours::Plant() {
  std::vector<Volume*> volumes;
  std::vector<BoxTree::Item> items;
  auto take = [&](Volume* volume) {
    if (!volume || volume->moves >= restless) return false;
    items.push_back({FromBullet(volume->proxy.m_aabbMin), FromBullet(volume->proxy.m_aabbMax), volume->layers,
                     uint32_t(volumes.size())});
    volumes.push_back(volume);
    return true;
  };
  std::ranges::for_each(still_, take);
  std::erase_if(loose_, take);
  tree_ = BoxTree(items);
  still_.clear();
  for (const BoxTree::Item& item : items) {
    volumes[item.index]->inTree = int(still_.size());
    still_.push_back(volumes[item.index]);
  }
  newcomers_ = steps_ = 0;
}

// ---- Who is near ----

void Neighbours::calculateOverlappingPairs(btDispatcher* dispatcher) {
  ++steps_;
  if (newcomers_ > 16 && (steps_ > 50 || newcomers_ > int(still_.size()) / 4)) Plant();

  btBroadphasePairArray& pairs = pairs_.getOverlappingPairArray();
  for (int i = pairs.size() - 1; i >= 0; --i) {
    const btBroadphaseProxy &a = *pairs[i].m_pProxy0, &b = *pairs[i].m_pProxy1;
    if (TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax)) continue;
    pairs_.removeOverlappingPair(pairs[i].m_pProxy0, pairs[i].m_pProxy1, dispatcher);
  }

  auto meet = [this](Volume& a, Volume& b) {
    if (a.mover != b.mover) pairs_.addOverlappingPair(&a.proxy, &b.proxy);
  };
  // From one end of the world to the other, so that only neighbours are compared.
  std::ranges::sort(loose_, {}, [](const Volume* volume) { return volume->proxy.m_aabbMin.z(); });
  for (size_t i = 0; i < loose_.size(); ++i) {
    Volume& volume = *loose_[i];
    const btVector3 &min = volume.proxy.m_aabbMin, &max = volume.proxy.m_aabbMax;
    for (size_t j = i + 1; j < loose_.size() && loose_[j]->proxy.m_aabbMin.z() <= max.z(); ++j) {
      const btBroadphaseProxy& other = loose_[j]->proxy;
      if (TestAabbAgainstAabb2(min, max, other.m_aabbMin, other.m_aabbMax)) meet(volume, *loose_[j]);
    }
    if (volume.mover) {
      ForEachStillIn(min, max, [&](Volume& still) { meet(volume, still); });
    }
  }
}

// ---- Rays ----

Neighbours::Ray::Ray(Vec3 start, Vec3 direction) : from(ToBullet(start)) {
  for (int axis = 0; axis < 3; ++axis) {
    inverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
    signs[axis] = inverse[axis] < 0;
  }
}
bool Neighbours::Ray::Touches(const btBroadphaseProxy& proxy, float distance) const {
  const btVector3 corners[]{proxy.m_aabbMin, proxy.m_aabbMax};
  btScalar enters;
  return btRayAabb2(from, inverse, signs, corners, enters, 0, distance * 1.000001f);
}

}  // namespace engine
