// Which rewards of the secret boxes the player has still to find.
#pragma once

#include <vector>

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

struct SecretBoxRewardsStateData {
  bool IsFirstRewardGiven = false;
  std::vector<int> AvailableRewardIndices;
  REFLECTED(SecretBoxRewardsStateData);
};

}  // namespace Ortavia::Velodash
