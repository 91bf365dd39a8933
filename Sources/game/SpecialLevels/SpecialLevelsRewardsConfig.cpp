/*
 * Registers the chest reward records for reflection, from a single list up to the whole asset, and
 * hands that asset out through ParametersOf.
 */
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"

namespace Ortavia::Velodash {

REFLECT(SpecialLevelRewardList) { FIELD(RewardList); }
REFLECT(SpecialLevelRewardChest) {
  FIELD(AdPlacementType);
  FIELD(DropChanceToDisplay);
  FIELD(Rewards);
}
REFLECT(SpecialLevelsRewardsData) {
  FIELD(specialLevelRewardChests);
  FIELD(reserveMainRewards);
}
REFLECT(SpecialLevelsRewardsConfig) {
  BASE(Asset);
  FIELD(rewardItemsUIContentConfig);
  FIELD(data);
}

engine::Ref<SpecialLevelsRewardsConfig> The::SpecialLevelsRewardsConfig() {
  // The namespace is needed: inside The the plain name means this function, not the class.
  return ParametersOf<Velodash::SpecialLevelsRewardsConfig>();
}

}  // namespace Ortavia::Velodash
