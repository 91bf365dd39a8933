// The cars of the race, and the road below a point.
#pragma once

#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Static.h"

namespace Ortavia::Velodash {

class CarActor;

/// The cars of the current race; the player's is the last.
class GameUtils {
 public:
  /// Who takes part beside the player.
  static void SetBotCars(std::vector<engine::Ref<CarActor>> cars);
  static const std::vector<engine::Ref<CarActor>>& GetAllCarsInRace() { return *s_AllCarsInRaceCache; }
  static void DisableAllActiveCars();

  /// Of the road below or above a point; 0, and logged, when there is none.
  static float GetRoadYAtPosition(engine::Vec3 position);
  static bool TryGetRoadYAtPosition(engine::Vec3 position, float& roadY);

 private:
  inline static engine::Static<std::vector<engine::Ref<CarActor>>> s_AllCarsInRaceCache;
};

}  // namespace Ortavia::Velodash
