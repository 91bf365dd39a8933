// What special levels give.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class SpecialLevelsRewardsConfig : public engine::Asset {
  REFLECTED(SpecialLevelsRewardsConfig);
};

namespace The {
engine::Ref<class SpecialLevelsRewardsConfig> SpecialLevelsRewardsConfig();
}

}  // namespace Ortavia::Velodash
