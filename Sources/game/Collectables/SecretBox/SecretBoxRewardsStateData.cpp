/*
 * Makes the first-reward flag and the undealt bundle indices known to reflection.
 */
#include "Sources/game/Collectables/SecretBox/SecretBoxRewardsStateData.h"

namespace Ortavia::Velodash {

REFLECT(SecretBoxRewardsStateData) {
  FIELD(IsFirstRewardGiven);
  FIELD(AvailableRewardIndices);
}

}  // namespace Ortavia::Velodash
