/*
 * Stands in for a booster that has no object of its own on the track. It holds only the type and
 * passes it on through race events, when made and when collected.
 */
#include "Sources/game/Collectables/SuperMysterizer/CollectableBoosterVirtual.h"

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

CollectableBoosterVirtual::CollectableBoosterVirtual(EBoosterType type) : type_(type) {
  The::RaceEvents()->PlayerBoosterSpawned.Invoke(type_);
}

void CollectableBoosterVirtual::OnCollected(const engine::Ref<engine::SceneObject>& car) {
  // The bot's event also carries the bot; other objects raise nothing.
  if (car->Get<PlayerCarActor>()) {
    The::RaceEvents()->PlayerBoosterCollected.Invoke(type_);
  } else if (auto bot = car->Get<AICarActor>()) {
    The::RaceEvents()->BotBoosterCollected.Invoke(type_, bot);
  }
}

}  // namespace Ortavia::Velodash
