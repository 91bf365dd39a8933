// What a race earned, and what multiplies it.
#pragma once

#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class IRaceRewardHandler;

struct RewardBlockLevelCompleted {
  struct Parameters {
    int totalCurrencyWithReward = 0;  // what the player has now
    int currencyReward = 0;           // and how much of it is new
    int currencyAdsMultiplier = 2;
    engine::Ref<IRaceRewardHandler> rewardHandler;  // gives what is added to it
  };
};

}  // namespace Ortavia::Velodash
