/*
 * Ties the two thresholds to their JSON keys, whose names differ from the fields.
 */
#include "Sources/game/NoAdsFlow/NoAdsFlowConfig.h"

#include "Sources/game/Parameters/API/ConfigsHolder.h"

namespace Ortavia::Velodash {

REFLECT(NoAdsFlowConfigData) {
  FIELD(ImpressionsToStepThree).InJson("noAdsBaseImpressionsToSpecial");
  FIELD(MinLevelsToStepThree).InJson("noAdsSpecialMinLevel");
}
REFLECT(NoAdsFlowConfig) {
  BASE(Asset);
  FIELD(data);
}

// Velodash:: is needed, since inside The the function's name hides the class.
engine::Ref<NoAdsFlowConfig> The::NoAdsFlowConfig() { return ParametersOf<Velodash::NoAdsFlowConfig>(); }

}  // namespace Ortavia::Velodash
