/*
 * Deals the first reward once, then draws bundles at random without putting them back, and refills
 * when none are left. The profile is saved before a reward is returned.
 */
#include "Sources/game/Collectables/SecretBox/SecretBoxStateManager.h"

#include <numeric>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SecretBoxRewardsStateData.h"
#include "Sources/game/Services/The.h"
#include "engine/core/Random.h"
#include "packages/base/Runtime/Log/DecoratedLogger/ILogger.h"

namespace Ortavia::Velodash {

std::vector<RewardItem> SecretBoxStateManager::GetNextReward() {
  PlayerProfile& profile = *The::PlayerProfile();
  SecretBoxRewardsStateData& state = profile.SecretBoxRewardsStateData();
  // Reads the old flag and sets it in one step, so this branch runs once for a profile.
  if (!std::exchange(state.IsFirstRewardGiven, true)) {
    profile.Save();
    return _config->_firstReward._rewards;
  }
  const std::vector<RewardBundle>& bundles = _config->_rewardBundles;
  std::vector<int>& left = state.AvailableRewardIndices;
  // A save may know more bundles than there are now.
  std::erase_if(left, [&](int index) { return index < 0 || index >= int(bundles.size()); });
  if (left.empty()) {
    left.resize(bundles.size());
    std::iota(left.begin(), left.end(), 0);
  }
  // Still empty after the refill means that the config has no bundles.
  if (left.empty()) {
    The::MiscLogger()->Error("No rewards available in the pool");
    return {};
  }
  // Picks a position in the list, not a bundle: with {0, 2, 3} left, position 1 deals bundle 2 and
  // leaves {0, 3}.
  auto drawn = left.begin() + engine::Random::Rules().Range(0, int(left.size()));
  const RewardBundle& bundle = bundles[size_t(*drawn)];
  left.erase(drawn);
  profile.Save();
  return bundle._rewards;
}

}  // namespace Ortavia::Velodash
