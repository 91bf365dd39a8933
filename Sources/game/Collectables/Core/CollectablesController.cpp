/*
 * Gathers the zones of a level and shares out the requested collectables over their placements.
 * Zones come in through RegisterPlacementsZone, Setup hands over the bank, provider, counts and
 * logger, and FillPlacements picks a strategy by how full the level will be. Setup must come
 * first, as FillPlacements dereferences what it stores.
 */
#include "Sources/game/Collectables/Core/CollectablesController.h"

#include <algorithm>

#include "Sources/game/Collectables/Core/FillStrategies.h"
#include "Sources/game/Collectables/Core/ICollectableAvailabilityProvider.h"
#include "Sources/game/Collectables/Core/Placement.h"
#include "engine/core/Format.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(CollectablesController) { BASE(Component); }

void CollectablesController::RegisterPlacementsZone(const Ref<PlacementsZone>& zone) {
  // A zone listed twice would bring its placements in twice, and one place could get two things.
  if (std::ranges::find(_placementsZones, zone) == _placementsZones.end()) _placementsZones.push_back(zone);
}

void CollectablesController::Setup(Ref<CollectableBank> bank, Ref<ICollectableAvailabilityProvider> provider,
                                   CollectableCounts counts, Ref<RiruzuraVozav::Base::ILogger> logger) {
  _collectableBank = std::move(bank);
  _collectableAvailabilityProvider = std::move(provider);
  _collectablesCount = std::move(counts);
  _logger = std::move(logger);
}

void CollectablesController::FillPlacements() {
  constexpr float shareFromWhichAllAreFilled = 0.99f;
  PlacementGroups groups;
  int places = 0, requested = 0;
  for (const auto& zone : _placementsZones) {
    groups.push_back(zone->GetPlacements());
    places += int(groups.back().size());
  }
  for (const auto& [kind, count] : _collectablesCount) requested += count;

  CollectablesFill fill(*_collectableBank, *_collectableAvailabilityProvider, *_logger);
  FillStrategyTight tight;
  FillStrategyWide wide;
  // With 100 places, 100 requested things give 99 <= 100 and so the tight strategy; 90 give the
  // wide one.
  bool fillsAll = float(places) * shareFromWhichAllAreFilled <= float(requested);
  FillStrategyTopPriority strategy(fillsAll ? static_cast<IFillStrategy&>(tight) : wide);
  strategy.FillPlacements(fill, std::move(groups), _collectablesCount);
  _logger->Print(
      Format("CollectablesController: FillPlacements: Total collectables count: {0}. Placements count: {1}",
             requested, places));
}

}  // namespace Ortavia::Velodash
