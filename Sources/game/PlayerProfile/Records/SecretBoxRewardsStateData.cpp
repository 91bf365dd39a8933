/*
 * Lists the two reflected fields of the secret box state.
 */
#include "Sources/game/PlayerProfile/Records/SecretBoxRewardsStateData.h"

namespace Ortavia::Velodash {

REFLECT(SecretBoxRewardsStateData) {
  FIELD(IsFirstRewardGiven);
  FIELD(AvailableRewardIndices);
}

}  // namespace Ortavia::Velodash
