#pragma once

#include <string>

#include "engine/tasks/Task.h"

namespace Ortavia::Velodash::Startup {

/// Loads the scene of the game in place of all others, and then the first level. A failure is logged.
struct MainSceneStartup {
  static engine::Task<> Start(std::string mainSceneName);
};

}  // namespace Ortavia::Velodash::Startup
