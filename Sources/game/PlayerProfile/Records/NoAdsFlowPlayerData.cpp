/*
 * Lists the two reflected fields of the player's no-advertisements progress.
 */
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(NoAdsFlowPlayerData) {
  FIELD(currentStep);
  FIELD(stepTwoImpressionsCount);
}

}  // namespace Ortavia::Velodash
