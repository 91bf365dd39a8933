#include "Sources/game/Collectables/SuperMysterizer/CollectableBoosterVirtual.h"

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/EventManager.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

CollectableBoosterVirtual::CollectableBoosterVirtual(EBoosterType type) : type_(type) {
  The::EventManager()->PlayerBoosterSpawned.Invoke(type_);
}

void CollectableBoosterVirtual::OnCollected(const engine::Ref<engine::SceneObject>& car) {
  if (car->Get<PlayerCarActor>()) {
    The::EventManager()->PlayerBoosterCollected.Invoke(type_);
  } else if (auto bot = car->Get<AICarActor>()) {
    The::EventManager()->BotBoosterCollected.Invoke(type_, bot);
  }
}

}  // namespace Ortavia::Velodash
