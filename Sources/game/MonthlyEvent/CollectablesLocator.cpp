/*
 * Asks for free places along the level and puts one collectable on each. Finding no place is
 * logged as an error, while a missing controller or a count below 1 ends the call quietly.
 */
#include "Sources/game/MonthlyEvent/CollectablesLocator.h"

#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/FreePlaces.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

void CollectablesLocator::LocateCollectables(
    const engine::Ref<CollectablesController>& collectablesController,
    const engine::AssetRef<engine::SceneObject>& collectable, int maxCount) {
  // Also guards the cast below: a negative count would become a huge size_t.
  if (!collectablesController || maxCount < 1) return;
  const auto places =
      FreePlaces::Spread(*collectablesController, ECollectableKind::MonthlyEventItem, size_t(maxCount));
  if (places.empty()) return engine::LogError("Monthly Event Collectables Locator: No placements found");
  for (const auto& place : places)
    CollectableInstantiation::Instantiate(place, {._prefabAssetReference = collectable}).Forget();
}

}  // namespace Ortavia::Velodash::MonthlyEvent
