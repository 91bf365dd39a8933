/*
 * Helps triggers to collect things: prepares a sphere collider, measures a car's reach and
 * delivers a collection after a delay.
 */
#include "Sources/game/Collectables/Core/Collecting.h"

#include <algorithm>

#include "Sources/game/Actors/Car/CarTrigger.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

Ref<SphereCollider> Collecting::SphereOn(SceneObject& object) {
  // A sphere that is already there is returned as it is, and the object keeps its layer.
  if (auto own = object.Get<SphereCollider>()) return own;
  object.SetLayer(LayerByName("TriggerCollector"));
  auto sphere = object.Add<SphereCollider>();
  sphere->SetTrigger(true);
  return sphere;
}

std::optional<float> Collecting::RadiusOfTrigger(const SceneObject& car) {
  auto trigger = car.GetInChildren<CarTrigger>(true);
  auto box = trigger ? trigger->Get<BoxCollider>() : nullptr;
  if (!box) return std::nullopt;
  // A box 2 wide and 4 long gives 2; its height doesn't count.
  return std::max(box->Size().x, box->Size().z) / 2;
}

Task<> Collecting::CollectLater(Ref<ICollectablePhysical> collectable, Ref<SceneObject> car,
                                Action<> onCollected, float delay) {
  co_await Delay(delay);
  // Checked only after the wait, as the thing or the car can be destroyed during it.
  if (!collectable) co_return;
  if (car) collectable->OnCollected(car);
  onCollected();
}

}  // namespace Ortavia::Velodash
