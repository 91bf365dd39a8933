#pragma once

#include <vector>

#include "Sources/game/Values/ESocialNetwork.h"
#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

/// The networks on which a visit of the player was rewarded.
struct SocialNetworksPlayerData {
  std::vector<ESocialNetwork> claimedRewards;
  bool IsRewardClaimed(ESocialNetwork network) const;
  void MarkRewardClaimed(ESocialNetwork network);
  REFLECTED(SocialNetworksPlayerData);
};

}  // namespace Ortavia::Velodash
