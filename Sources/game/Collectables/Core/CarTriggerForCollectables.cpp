#include "Sources/game/Collectables/Core/CarTriggerForCollectables.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Actors/Car/CarTrigger.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CarTriggerForCollectables) { BASE(Component); }

static float RadiusOf(const CarActor& car) {
  if (auto trigger = car.GetInChildren<CarTrigger>(true)) {
    if (auto box = trigger->Get<BoxCollider>()) return std::max(box->Size().x, box->Size().z) / 2;
  }
  return std::max(car.CarBounds().extents.x, car.CarBounds().extents.z);
}

void CarTriggerForCollectables::SetCar(const Ref<CarActor>& carActor, std::optional<float> radius) {
  _carActor = carActor;
  radiusOriginal_ = radius ? *radius : RadiusOf(*carActor);
  UpdateCollider();
}

void CarTriggerForCollectables::OnDestroy() {
  _carActor = nullptr;
  _objectCollectors.clear();
}

void CarTriggerForCollectables::AddObjectCollector(const Ref<IObjectCollector>& collector) {
  if (std::ranges::find(_objectCollectors, collector) != _objectCollectors.end()) return;
  _objectCollectors.push_back(collector);
  UpdateCollider();
}

void CarTriggerForCollectables::RemoveObjectCollector(const Ref<IObjectCollector>& collector) {
  if (std::erase(_objectCollectors, collector) > 0) UpdateCollider();
}

void CarTriggerForCollectables::UpdateCollider() {
  if (!_collider) _collider = Get<SphereCollider>();
  if (!_collider) {
    sceneObject().SetLayer(LayerByName("TriggerCollector"));
    _collider = sceneObject().Add<SphereCollider>();
    _collider->SetTrigger(true);
  }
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
  for (const auto& collector : std::vector(_objectCollectors)) {
    if (collector->TryCollect(collectable, onCollected, delay)) return true;
  }
  CollectDelayed(collectable, onCollected, delay).Forget();
  return true;
}

Task<> CarTriggerForCollectables::CollectDelayed(Ref<ICollectablePhysical> collectable, Action<> onCollected,
                                                 float delay) {
  co_await engine::Delay(delay);
  if (collectable && _carActor) collectable->OnCollected(&_carActor->sceneObject());
  onCollected();
}

}  // namespace Ortavia::Velodash
