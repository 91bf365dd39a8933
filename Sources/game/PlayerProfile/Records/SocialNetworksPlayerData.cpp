/*
 * Keeps the rewarded networks in a vector that is searched linearly. Marking looks first, so a
 * repeated network is neither added twice nor saved again.
 */
#include "Sources/game/PlayerProfile/Records/SocialNetworksPlayerData.h"

#include <algorithm>

#include "Sources/game/PlayerProfile/PlayerProfile.h"

namespace Ortavia::Velodash {

REFLECT(SocialNetworksPlayerData) { FIELD(claimedRewards); }

bool SocialNetworksPlayerData::IsRewardClaimed(ESocialNetwork network) const {
  return std::ranges::find(claimedRewards, network) != claimedRewards.end();
}
void SocialNetworksPlayerData::MarkRewardClaimed(ESocialNetwork network) {
  if (IsRewardClaimed(network)) return;
  claimedRewards.push_back(network);
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
