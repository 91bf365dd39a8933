// Whether there are special levels to play.
#pragma once

#include "engine/core/NotBuilt.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class SpecialLevelsAvailabilityController : public engine::Object {
 public:
  static bool IsSpecialLevelsUnlocked() { return NOT_BUILT, false; }
  static bool IsSpecialLevelsTimeInSync() { return NOT_BUILT, false; }
};

}  // namespace Ortavia::Velodash
