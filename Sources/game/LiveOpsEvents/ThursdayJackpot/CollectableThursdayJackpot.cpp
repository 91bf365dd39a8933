/*
 * Tells the race events and the event manager that the player's car has picked up a box, and plays
 * its sound.
 */
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/CollectableThursdayJackpot.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Map.h"
#include "engine/json/Value.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(CollectableThursdayJackpot) {
  BASE(CollectableOnTrackBase);
  FIELD(collectSound);
}

void CollectableThursdayJackpot::OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) {
  // Cars without a PlayerCarActor don't count: they raise no event and make no sound.
  if (!collectingCar->Get<PlayerCarActor>()) return;
  The::RaceEvents()->ThursdayJackpotBoxCollected.Invoke();
  The::EventManager()->InvokeCollectableCollected(this, {});
  collectSound.Play();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
