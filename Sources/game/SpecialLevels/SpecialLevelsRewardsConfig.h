// What the chests after special levels hold.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"
#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Values/EAdPlacementType.h"

namespace Ortavia::Velodash {

class RewardItemsUIContentConfig;

/// One of them is given, by its weight.
struct SpecialLevelRewardList {
  std::vector<RewardItemWithProbability> RewardList;
  REFLECTED(SpecialLevelRewardList);
};

struct SpecialLevelRewardChest {
  EAdPlacementType AdPlacementType{};           // of the ad that opens it; the first chest is free
  int DropChanceToDisplay = 0;                  // of the main prize, in percents; only told
  std::vector<SpecialLevelRewardList> Rewards;  // taken in turns
  REFLECTED(SpecialLevelRewardChest);
};

struct SpecialLevelsRewardsData {
  std::vector<SpecialLevelRewardChest> specialLevelRewardChests;  // in the order in which they open
  std::vector<RewardItemWithProbability> reserveMainRewards;      // for who has all items
  REFLECTED(SpecialLevelsRewardsData);
};

class SpecialLevelsRewardsConfig final : public ConfigWithData<SpecialLevelsRewardsData> {
 public:
  engine::Ref<Velodash::RewardItemsUIContentConfig> rewardItemsUIContentConfig;

  const engine::Ref<Velodash::RewardItemsUIContentConfig>& RewardItemsUIContentConfig() const {
    return rewardItemsUIContentConfig;
  }
  const std::vector<SpecialLevelRewardChest>& SpecialLevelRewardChests() const {
    return data.specialLevelRewardChests;
  }
  const std::vector<RewardItemWithProbability>& ReserveMainRewards() const { return data.reserveMainRewards; }

  REFLECTED(SpecialLevelsRewardsConfig);
};

namespace The {
engine::Ref<class SpecialLevelsRewardsConfig> SpecialLevelsRewardsConfig();
}

}  // namespace Ortavia::Velodash
