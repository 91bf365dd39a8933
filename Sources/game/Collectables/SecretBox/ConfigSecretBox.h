// What is in the secret boxes.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "engine/assets/Asset.h"

namespace Ortavia::Velodash {

class ConfigSecretBox final : public engine::Asset {
 public:
  RewardBundle _firstReward;  // of the first box of a player's life
  std::vector<RewardBundle> _rewardBundles;
  REFLECTED(ConfigSecretBox);
};

}  // namespace Ortavia::Velodash
