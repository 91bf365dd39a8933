// Whether there are special levels to play.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

class SpecialLevelsAvailabilityController : public Singleton<SpecialLevelsAvailabilityController> {
 public:
  static bool IsSpecialLevelsUnlocked() { return NOT_BUILT, false; }
  static bool IsSpecialLevelsTimeInSync() { return NOT_BUILT, false; }
};

namespace The {
engine::Ref<class SpecialLevelsAvailabilityController> SpecialLevelsAvailabilityController();
}

}  // namespace Ortavia::Velodash
