#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"

#include "engine/assets/Assets.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsConfig) { BASE(Asset); }

engine::Ref<SpecialLevelsConfig> SpecialLevelsConfig::Instance() {
  return engine::Assets::Get<SpecialLevelsConfig>("LevelConfigs/SPECIAL_LevelsConfig");
}

engine::Ref<SpecialLevelsConfig> The::SpecialLevelsConfig() {
  return Velodash::SpecialLevelsConfig::Instance();
}

}  // namespace Ortavia::Velodash
