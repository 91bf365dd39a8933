// The game goes on with another profile, without a new start of the process.
#pragma once

#include "Sources/game/Startup/ProfileManagers.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash::Startup {

class GameRestartUtility {
 public:
  /// Runs behind the window of level transitions, and ends on the new profile's level. The callback comes
  /// when all managers have the new profile. While a restart runs another one is refused.
  static void RestartTheGame(engine::Ref<PlayerProfile> newPlayerProfile,
                             engine::Ref<Analytics::Velodash::AnalyticPlayerProfile> newAnalyticPlayerProfile,
                             engine::Action<> completionCallback = {});
};

}  // namespace Ortavia::Velodash::Startup
