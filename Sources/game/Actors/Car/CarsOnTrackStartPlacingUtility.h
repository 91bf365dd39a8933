#pragma once

#include <vector>

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class CarActor;

struct CarsOnTrackStartPlacingUtility {
  /// Lines the cars up before the start, in three staggered columns; the last one, the player's, stands among
  /// the first of them. Two stand side by side.
  static void SetupCars(const std::vector<engine::Ref<CarActor>>& cars);
};

}  // namespace Ortavia::Velodash
