// Light and air of a level.
#pragma once

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace Ortavia::Velodash {

class LevelConfig;

class LevelLightingSwitcher final : public engine::Object {
 public:
  /// What the level refers to is loaded first, unless the last level had the same. A level that came
  /// meanwhile wins.
  engine::Task<> SetNewLightingSettingsFromLevelConfig(engine::Ref<LevelConfig> levelConfig);

 private:
  engine::Ref<LevelConfig> latest_;
};

}  // namespace Ortavia::Velodash
