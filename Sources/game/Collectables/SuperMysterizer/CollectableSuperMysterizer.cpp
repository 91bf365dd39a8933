/*
 * Draws its content when it is created and keeps it hidden in a virtual booster until a car drives
 * in. Collecting passes the car on to that booster, then plays the effect, and reports the pickup
 * if the car is the player's.
 */
#include "Sources/game/Collectables/SuperMysterizer/CollectableSuperMysterizer.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/SuperMysterizer/CollectableBoosterVirtual.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Map.h"
#include "engine/json/Value.h"
#include "engine/scene/SceneObject.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CollectableSuperMysterizer) {
  BASE(CollectableOnTrackBase);
  FIELD(_config);
  FIELD(_playerVFX);
}

// The booster announces itself as spawned right here, long before anyone may collect it.
void CollectableSuperMysterizer::OnCreate() { _collectable = GetCollectable(_config->GetRandomContent()); }

Ref<ICollectable> CollectableSuperMysterizer::GetCollectable(ESuperMysterizerContent content) {
  switch (content) {
    case ESuperMysterizerContent::Nitro:
      return New<CollectableBoosterVirtual>(EBoosterType::CollectableNitro);
    case ESuperMysterizerContent::Shield:
      return New<CollectableBoosterVirtual>(EBoosterType::CollectableShield);
    case ESuperMysterizerContent::CurrencyX2:
      return New<CollectableBoosterVirtual>(EBoosterType::CollectableCurrencyX2);
    case ESuperMysterizerContent::Magnet:
      return New<CollectableBoosterVirtual>(EBoosterType::CollectableMagnet);
    // A slot whose content was left at its default ends here.
    case ESuperMysterizerContent::Unknown:
      The::MiscLogger()->Error("Unexpected unknown content");
      return nullptr;
  }
  // Reached only by numbers outside the enum, such as 7, since each named content returns above.
  The::MiscLogger()->Exception(
      std::make_exception_ptr(ArgumentError("Unknown content: " + std::to_string(int(content)))), "");
  return nullptr;
}

void CollectableSuperMysterizer::OnCollected(const Ref<SceneObject>& collectingCar) {
  bool isPlayer = bool(collectingCar->Get<PlayerCarActor>());
  // Unset after an unknown content; the box then gives no booster, but effect and report still
  // follow.
  if (_collectable) _collectable->OnCollected(collectingCar);
  _playerVFX.Play(collectingCar->transform(), isPlayer);
  if (isPlayer) The::EventManager()->InvokeCollectableCollected(this, {});
}

}  // namespace Ortavia::Velodash
