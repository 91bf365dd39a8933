/*
 * Checks whether the no-ads flow has left the step set in flowStep, and checks again whenever that
 * step changes.
 */
#include "Sources/game/SpecialOffers/NoAdsFlowStopCondition.h"

#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"

namespace Ortavia::Velodash::SpecialOffers {

REFLECT(NoAdsFlowStopCondition) {
  BASE(ReactiveConditionBase);
  FIELD(flowStep);
}

void NoAdsFlowStopCondition::Init() {
  listens_.To<&NoAdsFlowStopCondition::OnCurrentStepChanged>(The::NoAdsFlowService()->OnCurrentStepChanged,
                                                             this);
}
bool NoAdsFlowStopCondition::IsConditionMet() const {
  // Any other step meets it, an earlier one as well as a later one.
  return The::NoAdsFlowService()->CurrentStep() != flowStep;
}

}  // namespace Ortavia::Velodash::SpecialOffers
