// Lays out what can be picked up in a level.
#pragma once

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "Sources/game/Collectables/Core/LevelCollectablesBalance.h"
#include "engine/scene/Component.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ICollectableAvailabilityProvider;
class PlacementsZone;

/// At the root of a level. Zones register themselves as they are created.
class CollectablesController final : public engine::Component {
 public:
  void RegisterPlacementsZone(const engine::Ref<PlacementsZone>& zone);
  const std::vector<engine::Ref<PlacementsZone>>& PlacementsZones() const { return _placementsZones; }

  void Setup(engine::Ref<CollectableBank> collectableBank,
             engine::Ref<ICollectableAvailabilityProvider> collectableAvailabilityProvider,
             CollectableCounts collectablesCount, engine::Ref<RiruzuraVozav::Base::ILogger> logger);
  /// Once, after Setup.
  void FillPlacements();

 protected:
  void OnDestroy() override { _placementsZones.clear(); }

 private:
  engine::Ref<CollectableBank> _collectableBank;
  engine::Ref<ICollectableAvailabilityProvider> _collectableAvailabilityProvider;
  CollectableCounts _collectablesCount;
  engine::Ref<RiruzuraVozav::Base::ILogger> _logger;
  std::vector<engine::Ref<PlacementsZone>> _placementsZones;
  REFLECTED(CollectablesController);
};

}  // namespace Ortavia::Velodash
