/*
 * Keeps a sphere round the car as wide as its widest collector needs, and settles who picks up a
 * thing. SetCar gives the car and the base radius; without a car nothing is collected. Collectors
 * are kept in order as they are added, and TryCollect offers the thing to them one by one, then
 * collects it for the car if all refuse.
 */
#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Collectables/Core/Collecting.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTriggerForCollectables) { BASE(Component); }

void CarTriggerForCollectables::SetCar(const Ref<CarActor>& carActor, std::optional<float> radius) {
  _carActor = carActor;
  if (!radius) radius = Collecting::RadiusOfTrigger(carActor->sceneObject());
  const Vec3& halfCar = carActor->CarBounds().extents;
  // With no radius given or found, the longer horizontal half counts: extents of 0.9 in x and 2.1
  // in z give 2.1.
  radiusOriginal_ = radius.value_or(std::max(halfCar.x, halfCar.z));
  UpdateCollider();
}

void CarTriggerForCollectables::OnDestroy() {
  _carActor = nullptr;
  _objectCollectors.clear();
}

/// Who only brings a thing to the car comes before who takes it, and the slowest last: it has the final word
/// on the thing's way.
static float Turn(const Ref<IObjectCollector>& collector) {
  // Delays of 0.5, 0 and 0.2 are ordered as 0.2, 0.5, 0.
  return collector->Delay() > 0 ? collector->Delay() : std::numeric_limits<float>::infinity();
}

void CarTriggerForCollectables::AddObjectCollector(const Ref<IObjectCollector>& collector) {
  // A second add is ignored.
  if (std::ranges::find(_objectCollectors, collector) != _objectCollectors.end()) return;
  // Among equal turns the newcomer goes last.
  _objectCollectors.insert(std::ranges::upper_bound(_objectCollectors, Turn(collector), {}, Turn), collector);
  UpdateCollider();
}

void CarTriggerForCollectables::RemoveObjectCollector(const Ref<IObjectCollector>& collector) {
  if (std::erase(_objectCollectors, collector) > 0) UpdateCollider();
}

void CarTriggerForCollectables::UpdateCollider() {
  if (!_collider) _collider = Collecting::SphereOn(sceneObject());
  _collider->SetRadius(Radius());
}

float CarTriggerForCollectables::Radius() const {
  float radius = radiusOriginal_;
  for (const auto& collector : _objectCollectors) radius = std::max(radius, collector->Radius());
  return radius;
}

float CarTriggerForCollectables::Delay() const {
  float delay = 0;
  for (const auto& collector : _objectCollectors) delay = std::max(delay, collector->Delay());
  return delay;
}

bool CarTriggerForCollectables::TryCollect(const Ref<ICollectablePhysical>& collectable,
                                           const Action<>& onCollected, float delay) {
  if (!_carActor || _carActor->IsRespawning()) return false;
  // Goes through a copy, so a collector may be added or removed during the loop.
  for (const auto& collector : std::vector(_objectCollectors)) {
    if (collector->TryCollect(collectable, onCollected, delay)) return true;
  }
  Collecting::CollectLater(collectable, &_carActor->sceneObject(), onCollected, delay).Forget();
  return true;
}

}  // namespace Ortavia::Velodash
