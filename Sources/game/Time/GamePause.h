// Stops the game while an ad or a popup interrupts a race.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"

namespace Ortavia::Velodash {

/// Twice on and once off ends it.
class GamePause : public ::Singleton<GamePause> {
 public:
  void Enable();
  void Disable();
  bool IsEnabled() const { return isEnabled_; }

 private:
  bool isEnabled_ = false;
  float savedTimeScale = 1;
};

namespace The {
engine::Ref<class GamePause> GamePause();
}

}  // namespace Ortavia::Velodash
