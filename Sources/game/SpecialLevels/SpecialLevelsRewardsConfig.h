// What special levels give.
#pragma once

#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class SpecialLevelsRewardsConfig : public engine::Asset {
  REFLECTED(SpecialLevelsRewardsConfig);
};

}  // namespace Ortavia::Velodash
