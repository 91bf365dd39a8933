/*
 * Picks empty placements spread along the track for a kind of collectable. Spread gathers the
 * empty ones from the controller's zones, narrows them to those that accept the kind, sorts them
 * by distance from the player and takes evenly spaced entries. It only chooses and reserves
 * nothing, so a second call can return the same places until they are filled.
 */
#include "Sources/game/Collectables/Core/FreePlaces.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Collectables/Core/CollectablesController.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RaceTrackDistancesCalculator.h"

using engine::Ref;

namespace Ortavia::Velodash {

using Placements = std::vector<Ref<Placement>>;

static Placements AllFree(const CollectablesController& controller) {
  Placements free;
  for (const auto& zone : controller.PlacementsZones()) {
    std::ranges::copy_if(zone->GetPlacements(), std::back_inserter(free),
                         [](const Ref<Placement>& placement) { return placement->IsEmpty(); });
  }
  return free;
}

static float DistanceAheadOfPlayer(const Ref<Placement>& placement) {
  // The stored distance is a share of the track: 0.25 on a length of 2000 becomes 500.
  return The::RaceTrackDistancesCalculator()->GetSignedDistanceBetweenObjects(
      placement->_normalizedDistanceFromStart * LevelPrefabConfig::Current()->TrackLength(),
      The::PlayerCar()->DistanceFromStart());
}

std::vector<size_t> FreePlaces::SelectEvenly(size_t size, size_t count) {
  count = std::min(count, size);
  // Handled apart, as the formula below would divide by zero.
  if (count == 1) return {size / 2};
  std::vector<size_t> places;
  // For a size of 10 and a count of 4 this gives 0, 3, 6 and 9. As count is at most size, no index
  // comes twice.
  for (size_t i = 0; i < count; ++i) places.push_back((size - 1) * i / (count - 1));
  return places;
}

Placements FreePlaces::Spread(const CollectablesController& controller, ECollectableKind kind, size_t count) {
  const Placements all = AllFree(controller);
  Placements free;
  std::ranges::copy_if(all, std::back_inserter(free), [&](const Ref<Placement>& placement) {
    return placement->CouldSpawnCollectable(kind);
  });
  if (free.size() < count) free = all;
  std::ranges::stable_sort(free, {}, &DistanceAheadOfPlayer);
  Placements spread;
  for (size_t place : SelectEvenly(free.size(), count)) spread.push_back(free[place]);
  return spread;
}

}  // namespace Ortavia::Velodash
