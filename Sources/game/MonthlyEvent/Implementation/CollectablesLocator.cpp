/*
 * Spreads a season's collectables along the track. Empty placements are gathered from the
 * controller's zones, sorted by their signed distance from the player's car, and picked at even
 * steps through that order. The spacing is thus even in the list of placements, not in metres.
 */
#include "Sources/game/MonthlyEvent/Implementation/CollectablesLocator.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "engine/scene/Transform.h"

using engine::Ref;

namespace Ortavia::Velodash::MonthlyEvent {

using Placements = std::vector<Ref<Placement>>;

static Placements FreePlacements(const CollectablesController& controller, bool ofAnyKind) {
  Placements free;
  for (const auto& zone : controller.PlacementsZones()) {
    std::ranges::copy_if(
        zone->GetPlacements(), std::back_inserter(free), [&](const Ref<Placement>& placement) {
          return placement->IsEmpty() &&
                 (ofAnyKind || placement->CouldSpawnCollectable(ECollectableKind::MonthlyEventItem));
        });
  }
  return free;
}

static float DistanceAheadOfPlayer(const Ref<Placement>& placement) {
  const RoadSliceNative slice =
      LevelPrefabConfig::Current()->RoadSlicesMap()->Project(placement->transform().Position());
  return The::RaceTrackDistancesCalculator()->GetSignedDistanceBetweenObjects(
      slice.distanceFromStart, The::PlayerCar()->DistanceFromStart());
}

std::vector<size_t> CollectablesLocator::SelectEvenly(size_t size, size_t count) {
  count = std::min(count, size);
  // A single one goes to the middle; the formula below would divide by zero for it.
  if (count == 1) return {size / 2};
  std::vector<size_t> places;
  for (size_t i = 0; i < count; ++i) {
    // Both ends are included: 4 out of 10 gives a step of 3 and the places 0, 3, 6 and 9.
    places.push_back(size_t(double(size - 1) / double(count - 1) * double(i)));
  }
  return places;
}

void CollectablesLocator::LocateCollectables(const Ref<CollectablesController>& collectablesController,
                                             const engine::AssetRef<engine::SceneObject>& collectable,
                                             int maxCount) {
  if (!collectablesController || maxCount < 1) return;
  Placements free = FreePlacements(*collectablesController, false);
  // Too few suitable placements: the search starts over with empty ones of any kind, which include
  // those found before.
  if (int(free.size()) < maxCount) free = FreePlacements(*collectablesController, true);
  if (free.empty()) return engine::LogError("Monthly Event Collectables Locator: No placements found");
  std::ranges::stable_sort(free, {}, &DistanceAheadOfPlayer);
  for (size_t place : SelectEvenly(free.size(), size_t(maxCount))) {
    CollectableInstantiation::Instantiate(free[place], {._prefabAssetReference = collectable}).Forget();
  }
}

}  // namespace Ortavia::Velodash::MonthlyEvent
