/*
 * Reacts to a car driving into the chest. For the player it raises the race event that
 * SecretBoxManager counts, then reports the pickup; the effect plays for bots too.
 */
#include "Sources/game/Collectables/SecretBox/CollectableSecretBox.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/Map.h"
#include "engine/json/Value.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash {

REFLECT(CollectableSecretBox) {
  BASE(CollectableOnTrackBase);
  FIELD(_playerVFX);
}

void CollectableSecretBox::OnCollected(const engine::Ref<engine::SceneObject>& collectingCar) {
  // Whatever is not a car gets neither events nor effect.
  if (!collectingCar->Get<CarActor>()) return;
  bool isPlayer = bool(collectingCar->Get<PlayerCarActor>());
  if (isPlayer) {
    The::RaceEvents()->SecretBoxCollected.Invoke();
    The::EventManager()->InvokeCollectableCollected(this, {});
  }
  _playerVFX.Play(collectingCar->transform(), isPlayer);
}

}  // namespace Ortavia::Velodash
