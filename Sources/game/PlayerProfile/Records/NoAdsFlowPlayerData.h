// How far the player was led to a game without advertisements.
#pragma once

#include "engine/reflection/Type.h"

namespace Ortavia::Velodash {

enum class NoAdsFlowStep : int { Step1 = 0, Step2 = 1, Step3 = 2, NoAdsPurchased = 3 };

struct NoAdsFlowPlayerData {
  NoAdsFlowStep currentStep = NoAdsFlowStep::Step1;
  int stepTwoImpressionsCount = 0;
  REFLECTED(NoAdsFlowPlayerData);
};

}  // namespace Ortavia::Velodash
