// Where a car comes back to the road.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

/// May correct the place that a car is brought back from. This one doesn't.
class CarRespawnDistanceValidatorBase : public engine::Object {
 public:
  virtual float ValidateDistanceFromStartBeforeRespawn(float carDistanceFromStart) {
    return carDistanceFromStart;
  }
};

struct RespawnPoint {
  engine::Vec3 position{0};
  engine::Quat rotation = engine::noTurn;
  float distanceFromStart = 0;
};

struct CarRespawnPositionCalculationUtility {
  /// Behind the way travelled, clear of areas where nobody may return, other cars and lethal obstacles, and
  /// in a free lane. Fires what the track has to do when a car comes back there.
  static RespawnPoint ResolveRespawnPoint(int objectInstanceID, float distanceTravelled,
                                          float desiredRespawnOffsetDistance,
                                          const engine::Bounds& objectBounds);
};

}  // namespace Ortavia::Velodash
