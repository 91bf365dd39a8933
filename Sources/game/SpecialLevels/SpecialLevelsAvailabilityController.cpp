#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"

namespace Ortavia::Velodash {

engine::Ref<SpecialLevelsAvailabilityController> The::SpecialLevelsAvailabilityController() {
  return Velodash::SpecialLevelsAvailabilityController::Instance();
}

}  // namespace Ortavia::Velodash
