/*
 * Makes the step and the impression count known to reflection.
 */
#include "Sources/game/NoAdsFlow/NoAdsFlowPlayerData.h"

namespace Ortavia::Velodash {

REFLECT(NoAdsFlowPlayerData) {
  FIELD(currentStep);
  FIELD(stepTwoImpressionsCount);
}

}  // namespace Ortavia::Velodash
