#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelsRewardsConfig) { BASE(Asset); }

engine::Ref<SpecialLevelsRewardsConfig> The::SpecialLevelsRewardsConfig() {
  return ParametersOf<Velodash::SpecialLevelsRewardsConfig>();
}

}  // namespace Ortavia::Velodash
