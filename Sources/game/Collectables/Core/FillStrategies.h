// Ways to spread what a level asks for over its places.
#pragma once

#include "Sources/game/Collectables/Core/CollectableBank.h"
#include "Sources/game/Collectables/Core/LevelCollectablesBalance.h"

namespace RiruzuraVozav::Base {
class ILogger;
}

namespace Ortavia::Velodash {

class ICollectableAvailabilityProvider;

/// Places by zone.
using PlacementGroups = std::vector<std::vector<engine::Ref<Placement>>>;

/// One filling of a level: knows what may lie there, and counts what does.
class CollectablesFill {
 public:
  CollectablesFill(const CollectableBank& bank, const ICollectableAvailabilityProvider& provider,
                   RiruzuraVozav::Base::ILogger& logger)
      : logger(logger), bank_(bank), provider_(provider) {}

  bool IsAvailable(ECollectableKind kind) const;
  /// Null for what the bank doesn't know.
  const CollectableParameters* ParametersOf(ECollectableKind kind) const {
    return bank_.GetCollectableParameters(kind);
  }
  /// Counts at once; the object comes later.
  void Place(const engine::Ref<Placement>& placement, const CollectableParameters& parameters);
  void Count(ECollectableKind kind) { ++counts_[kind]; }

  RiruzuraVozav::Base::ILogger& logger;

 private:
  const CollectableBank& bank_;
  const ICollectableAvailabilityProvider& provider_;
  CollectableCounts counts_;
};

class IFillStrategy {
 public:
  virtual void FillPlacements(CollectablesFill& fill, PlacementGroups placements,
                              CollectableCounts counts) = 0;

 protected:
  ~IFillStrategy() = default;
};

/// Places with priorities get what they want first; the rest is another strategy's.
class FillStrategyTopPriority final : public IFillStrategy {
 public:
  explicit FillStrategyTopPriority(IFillStrategy& fallbackStrategy) : _fallbackStrategy(fallbackStrategy) {}
  void FillPlacements(CollectablesFill& fill, PlacementGroups placements, CollectableCounts counts) override;

 private:
  static bool TryFillTopPriorityPlacements(CollectablesFill& fill, PlacementGroups& placements,
                                           CollectableCounts& counts);
  IFillStrategy& _fallbackStrategy;
};

/// Fills every place it can, with as many of each kind as the counts compare.
class FillStrategyTight final : public IFillStrategy {
 public:
  void FillPlacements(CollectablesFill& fill, PlacementGroups placements, CollectableCounts counts) override;
};

/// Spreads them over the zones, one for each at a time, from the start of the track.
class FillStrategyWide final : public IFillStrategy {
 public:
  void FillPlacements(CollectablesFill& fill, PlacementGroups placements, CollectableCounts counts) override;
};

/// Puts them close together, at one end of the track.
class FillStrategyGrouped final : public IFillStrategy {
 public:
  explicit FillStrategyGrouped(bool fromStart) : _fromStart(fromStart) {}
  void FillPlacements(CollectablesFill& fill, PlacementGroups placements, CollectableCounts counts) override;

 private:
  const bool _fromStart;
};

}  // namespace Ortavia::Velodash
