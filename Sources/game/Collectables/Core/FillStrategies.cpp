/*
 * Shares out requested kinds over free placements in several ways. Each strategy works on its own
 * copies of the placements and counts, using them up as it goes, and sends what it decides through
 * CollectablesFill::Place. The fill object is shared, so things placed by priority still count
 * towards availability when the fallback strategy takes over. Choices are made at once, while the
 * objects load later.
 */
#include "Sources/game/Collectables/Core/FillStrategies.h"

#include <algorithm>
#include <numeric>

#include "Sources/game/Collectables/Core/CollectableInstantiation.h"
#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

static std::vector<Ref<Placement>> AllOf(const PlacementGroups& groups) {
  std::vector<Ref<Placement>> all;
  for (const auto& group : groups) all.insert(all.end(), group.begin(), group.end());
  return all;
}

static void TakeOne(CollectableCounts& counts, ECollectableKind kind) {
  // Used-up kinds are erased, so an empty map means that nothing is left to place. A pointer to
  // this kind's count may not be used afterwards.
  if (--counts.at(kind) <= 0) counts.erase(kind);
}

bool CollectablesFill::IsAvailable(ECollectableKind kind) const {
  const int* count = counts_.TryGet(kind);
  return provider_.IsCollectableAvailable(kind, count ? *count : 0);
}

void CollectablesFill::Place(const Ref<Placement>& placement, const CollectableParameters& parameters) {
  // Counted before the load starts, so that the next IsAvailable already includes it.
  Count(parameters._kind);
  CollectableInstantiation::Instantiate(placement, parameters).Forget();
}

// ---- Priorities ----

void FillStrategyTopPriority::FillPlacements(CollectablesFill& fill, PlacementGroups placements,
                                             CollectableCounts counts) {
  auto isAnythingLeft = [&] {
    return !counts.empty() &&
           std::ranges::any_of(placements, [](const auto& group) { return !group.empty(); });
  };
  // Availability depends on what has been placed, so places passed over are tried again after each
  // successful pass. This ends because such a pass removes at least one placement.
  while (isAnythingLeft() && TryFillTopPriorityPlacements(fill, placements, counts)) {
  }
  if (isAnythingLeft()) _fallbackStrategy.FillPlacements(fill, std::move(placements), std::move(counts));
}

bool FillStrategyTopPriority::TryFillTopPriorityPlacements(CollectablesFill& fill,
                                                           PlacementGroups& placements,
                                                           CollectableCounts& counts) {
  bool placedAnything = false;
  auto isFilled = [&](const Ref<Placement>& placement) {
    for (ECollectableKind kind : placement->_collectablePriorities) {
      const CollectableParameters* parameters = fill.ParametersOf(kind);
      const int* count = counts.TryGet(kind);
      // The first kind in the placement's own order that passes these checks wins; the count in
      // the map is what is still to be placed.
      if (!parameters || !count || !fill.IsAvailable(kind)) continue;
      if (*count <= 0) {
        counts.erase(kind);
        continue;
      }
      if (!parameters->_prefabAssetReference) {
        fill.logger.Error(
            Format("FillStrategyTopPriority: TryFillTopPriorityPlacements: Collectable prefab is null for "
                   "collectable id: {0}",
                   int(kind)));
        // Dropped for the whole filling, so the error isn't logged again for the next placement
        // and the fallback doesn't try this kind either.
        counts.erase(kind);
        continue;
      }
      TakeOne(counts, kind);
      fill.Place(placement, *parameters);
      return placedAnything = true;
    }
    return false;
  };
  // The predicate does the placing itself, and erase_if then removes the placements that it
  // filled.
  for (auto& group : placements) std::erase_if(group, isFilled);
  std::erase_if(placements, [](const auto& group) { return group.empty(); });
  return placedAnything;
}

// ---- Tight ----

void FillStrategyTight::FillPlacements(CollectablesFill& fill, PlacementGroups placements,
                                       CollectableCounts counts) {
  constexpr int mostFailures = 500;
  std::vector<Ref<Placement>> free = AllOf(placements);
  Random::Rules().Shuffle(free);
  int total = 0, sum = 0, places = int(free.size());
  for (const auto& [kind, count] : counts) total += count;
  // For 10 places and counts of 8 and 5, the scale is 10/13: they become 6 and 3 after rounding
  // down, and the loop below gives the tenth place to a random kind. With fewer things than places
  // the counts stay, and the same loop adds to them until they match the places.
  float scale = total > places ? float(places) / float(total) : 1;
  std::vector<ECollectableKind> kinds;
  for (auto& [kind, count] : counts) {
    sum += count = int(scale * float(count));
    kinds.push_back(kind);
  }
  if (kinds.empty()) return;
  for (; sum < places; ++sum) ++counts.at(Random::Rules().Pick(kinds));

  for (ECollectableKind kind : kinds) {
    const CollectableParameters* parameters = fill.ParametersOf(kind);
    if (!parameters) continue;
    int failures = 0;
    // Without the limit on failures, a kind that is unavailable or fits no free place would keep
    // this loop running forever. Failures add up over the whole kind and aren't reset by a
    // success.
    for (int count = counts.at(kind); count > 0 && !free.empty() && failures < mostFailures;) {
      auto place =
          fill.IsAvailable(kind)
              ? std::ranges::find_if(free, [&](const auto& one) { return one->CouldSpawnCollectable(kind); })
              : free.end();
      if (place == free.end()) {
        ++failures;
        continue;
      }
      fill.Place(*place, *parameters);
      free.erase(place);
      --count;
    }
  }
}

// ---- One by one ----

/// Gives the place one of any kind that fits. False when there is none.
static bool PlaceAny(CollectablesFill& fill, const Ref<Placement>& placement, CollectableCounts& counts,
                     std::string_view strategy) {
  // The kinds are copied because the loop erases from counts. Shuffling them gives each kind the
  // same chance to come first, however many of it are left.
  std::vector<ECollectableKind> kinds;
  for (const auto& [kind, count] : counts) kinds.push_back(kind);
  Random::Rules().Shuffle(kinds);
  for (ECollectableKind kind : kinds) {
    // A kind requested with a count of zero would otherwise keep counts from becoming empty.
    if (counts.at(kind) <= 0) {
      counts.erase(kind);
      continue;
    }
    if (!placement->CouldSpawnCollectable(kind) || !fill.IsAvailable(kind)) continue;
    const CollectableParameters* parameters = fill.ParametersOf(kind);
    if (!parameters) {
      fill.logger.Print(
          Format("{0}: Collectable parameters is null for collectable id: {1}", strategy, int(kind)));
      continue;
    }
    TakeOne(counts, kind);
    fill.Place(placement, *parameters);
    return true;
  }
  return false;
}

static void SortByDistance(std::vector<Ref<Placement>>& places) {
  std::ranges::stable_sort(places, {}, [](const auto& place) { return place->_normalizedDistanceFromStart; });
}

void FillStrategyWide::FillPlacements(CollectablesFill& fill, PlacementGroups placements,
                                      CollectableCounts counts) {
  for (auto& group : placements) SortByDistance(group);
  for (bool placedAnything = true; placedAnything && !counts.empty();) {
    placedAnything = false;
    // Each round fills at most one place per zone. If everything fits, zones with 3 and 1 places
    // and 3 things get one each in the first round, and the third goes to the first zone in the
    // second.
    for (auto& group : placements) {
      auto filled = std::ranges::find_if(group, [&](const auto& place) {
        return PlaceAny(fill, place, counts, "FillStrategyWide: FillPlacements");
      });
      if (filled == group.end()) continue;
      group.erase(filled);
      placedAnything = true;
    }
  }
}

void FillStrategyGrouped::FillPlacements(CollectablesFill& fill, PlacementGroups placements,
                                         CollectableCounts counts) {
  std::vector<Ref<Placement>> places = AllOf(placements);
  SortByDistance(places);
  if (!_fromStart) std::ranges::reverse(places);
  // One pass is enough to pack them at the chosen end: when counts runs out, PlaceAny finds no
  // kinds and leaves the remaining places empty.
  for (const auto& place : places) PlaceAny(fill, place, counts, "FillStrategyGrouped: TryPlaceCollectable");
}

}  // namespace Ortavia::Velodash
