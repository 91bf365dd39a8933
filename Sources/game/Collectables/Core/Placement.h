// Places on the track where something to pick up may lie.
#pragma once

#include <vector>

#include "Sources/Common/Values/FloatRange.h"
#include "Sources/game/Collectables/Core/ICollectable.h"
#include "engine/scene/Component.h"

namespace Ortavia::Velodash {

/// Holds one thing, as a child.
class Placement final : public engine::Component {
 public:
  std::vector<ECollectableKind> _collectablePriorities;  // the best first; none: whatever comes
  /// What it refuses. With priorities and without this list it refuses money.
  std::vector<ECollectableKind> _collectablePrioritiesIgnored;
  // For zones that shift all their places by chance.
  engine::Vec3 _positionMin{0}, _positionMax{0};
  engine::Quat _rotationMin = engine::noTurn, _rotationMax = engine::noTurn;
  float _normalizedDistanceFromStart = 0;  // 0 to 1

  bool CouldSpawnCollectable(ECollectableKind kind) const;
  /// Nothing lies here, and nothing is on its way.
  bool IsEmpty() const;
  void SetAwaiting(bool awaiting) { isAwaiting_ = awaiting; }
  /// Somewhere between its two ends, 0 to 1.
  void SetValues(float normalizedRandom);

 protected:
  void OnCreate() override;

 private:
  bool isAwaiting_ = false;
  REFLECTED(Placement);
};

/// Places that belong together, like a row of coins. Registers itself with the level.
class PlacementsZone final : public engine::Component {
 public:
  enum class EOffsetType : int { Unknown = 0, Constant = 1, Curve = 2, Random = 3 };

  std::vector<engine::Ref<Placement>> _placements;
  EOffsetType _offsetType = EOffsetType::Unknown;
  FloatRange _randomizeOffset{-1, 1};

  const std::vector<engine::Ref<Placement>>& GetPlacements() const { return _placements; }

 protected:
  void OnCreate() override;
  REFLECTED(PlacementsZone);
};

}  // namespace Ortavia::Velodash
