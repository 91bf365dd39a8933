/*
 * Gives a bot's car a collecting sphere 0.7 times as wide as the car's own trigger. OnStart finds
 * the car above it and sizes the sphere, and TryCollect then accepts whatever it is offered.
 */
#include "Sources/game/Collectables/Core/BotTriggerForCollectables.h"

#include "Sources/game/Actors/Car/CarActor.h"
#include "Sources/game/Collectables/Core/Collecting.h"
#include "engine/physics/SphereCollider.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BotTriggerForCollectables) { BASE(Component); }

void BotTriggerForCollectables::OnStart() {
  _botCarGameObject = &GetInParents<CarActor>()->sceneObject();
  // If there is no trigger to measure, 0.5 stays and the sphere gets 0.35.
  radiusOriginal_ = Collecting::RadiusOfTrigger(sceneObject()).value_or(radiusOriginal_);
  Ref<SphereCollider> sphere = Get<SphereCollider>();
  if (!sphere) {
    sphere = Collecting::SphereOn(*SceneObject::Make("BotTriggerForCollectablesCollider", &transform()));
  }
  sphere->SetRadius(Radius());
}

bool BotTriggerForCollectables::TryCollect(const Ref<ICollectablePhysical>& collectable,
                                           const Action<>& onCollected, float delay) {
  Collecting::CollectLater(collectable, _botCarGameObject, onCollected, delay).Forget();
  return true;
}

}  // namespace Ortavia::Velodash
