// When the player is offered a game without ads.
#pragma once

#include "Sources/game/Parameters/API/ConfigWithData.h"

namespace Ortavia::Velodash {

struct NoAdsFlowConfigData {
  int ImpressionsToStepThree = 2;  // of the small offer
  int MinLevelsToStepThree = 5;    // races and bosses
  REFLECTED(NoAdsFlowConfigData);
};
class NoAdsFlowConfig final : public ConfigWithData<NoAdsFlowConfigData> {
  REFLECTED(NoAdsFlowConfig);
};

namespace The {
engine::Ref<class NoAdsFlowConfig> NoAdsFlowConfig();
}

}  // namespace Ortavia::Velodash
