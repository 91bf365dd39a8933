// Where a car comes back to the road.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

class CarActor;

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

/// The cars of the current race; the player's is the last.
class GameUtils {
 public:
  /// Listens to who takes part. Once, before the first level.
  static void Initialize();
  static const std::vector<engine::Ref<CarActor>>& GetAllCarsInRace() { return *s_AllCarsInRaceCache; }
  static void DisableAllActiveCars();

  /// Of the road below or above a point; 0, and logged, when there is none.
  static float GetRoadYAtPosition(engine::Vec3 position);
  static bool TryGetRoadYAtPosition(engine::Vec3 position, float& roadY);

 private:
  static void OnBotCarsInUseChanged();
  inline static engine::Static<std::vector<engine::Ref<CarActor>>> s_AllCarsInRaceCache;
};

}  // namespace Ortavia::Velodash
