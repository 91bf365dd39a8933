// The game goes on with another profile, without a new start of the process.
#pragma once

#include "engine/core/Callback.h"

namespace Ortavia::Analytics::Velodash {
class AnalyticPlayerProfile;
}

namespace Ortavia::Velodash {

class PlayerProfile;

namespace Startup {

class GameRestartUtility {
 public:
  /// Runs behind the window of level transitions, and ends on the new profile's level. The callback comes
  /// when all managers have the new profile. While a restart runs another one is refused.
  static void RestartTheGame(engine::Ref<PlayerProfile> newPlayerProfile,
                             engine::Ref<Analytics::Velodash::AnalyticPlayerProfile> newAnalyticPlayerProfile,
                             engine::Action<> completionCallback = {});
};

}  // namespace Startup
}  // namespace Ortavia::Velodash
