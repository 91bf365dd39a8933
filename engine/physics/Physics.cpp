/*
 * The static face of the physics world: settings, layers, ignored pairs and queries. Most calls
 * check or convert their arguments and hand them to World. The layer masks and the ignored lists
 * are kept on both sides, so a question needs to look at only one.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/World.h"
#include "engine/scene/Layers.h"

namespace engine {

Vec3 Physics::Gravity() { return World::Get().gravity; }
void Physics::SetGravity(Vec3 gravity) { World::Get().gravity = gravity; }

int Physics::SolverIterations() { return World::Get().SolverIterations(); }
void Physics::SetSolverIterations(int count) { World::Get().SolverIterations() = std::max(count, 1); }

bool Physics::LayersMeet(int a, int b) {
  LayerName(a), LayerName(b);  // each throws when there is no such layer
  return World::Get().meets[size_t(a)] >> b & 1;
}
void Physics::SetLayersMeet(int a, int b, bool meet) {
  // Also checks both layers before anything changes. Past this line the bits are known to differ
  // from `meet`, so flipping is setting: for layers 2 and 5, bit 5 of mask 2 and bit 2 of mask 5.
  if (LayersMeet(a, b) == meet) return;
  World::Get().meets[size_t(a)] ^= 1u << b;
  // A layer with itself has a single bit, and a second flip would undo the first.
  if (a != b) World::Get().meets[size_t(b)] ^= 1u << a;
}

void Physics::Ignore(Collider& a, Collider& b, bool ignore) {
  // Keeps each collider at most once in the other's list, however often this is called.
  if (&a == &b || Ignores(a, b) == ignore) return;
  if (ignore) {
    a.ignored_.push_back(&b);
    b.ignored_.push_back(&a);
  } else {
    std::erase(a.ignored_, &b);
    std::erase(b.ignored_, &a);
  }
}
bool Physics::Ignores(const Collider& a, const Collider& b) {
  return std::ranges::find(a.ignored_, &b) != a.ignored_.end();
}

RayHit Physics::Raycast(Vec3 from, Vec3 direction, float distance, uint32_t layers, Triggers triggers) {
  const float length = glm::length(direction);
  // Written as negations so that NaN gives no hit either.
  if (!(length > 0) || !(distance > 0)) return {};
  World::Get().Settle();
  return World::Get().Raycast(from, direction / length, distance, layers, triggers);
}

RayHit Physics::Linecast(Vec3 from, Vec3 to, uint32_t layers, Triggers triggers) {
  // Equal ends give a length of 0 and so no hit.
  return Raycast(from, to - from, glm::distance(from, to), layers, triggers);
}

std::vector<Collider*> Physics::OverlapSphere(Vec3 center, float radius, uint32_t layers, Triggers triggers) {
  return World::Get().Overlaps(ColliderShape::Sphere(center, radius), layers, triggers);
}
std::vector<Collider*> Physics::OverlapBox(Vec3 center, Vec3 halfSize, Quat rotation, uint32_t layers,
                                           Triggers triggers) {
  // The rotation has to be of unit length, or the axes would be stretched.
  return World::Get().Overlaps(ColliderShape::Box({center, glm::mat3_cast(rotation)}, halfSize), layers,
                               triggers);
}

}  // namespace engine
