// Ends an offer when the player is led on to the next step towards a game without ads.
#pragma once

#include "Sources/game/Conditions/ReactiveCondition.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash::SpecialOffers {

class NoAdsFlowStopCondition final : public ReactiveConditionBase {
 public:
  NoAdsFlowStep flowStep{};  // at which the offer may run
  void Init() override;
  bool IsConditionMet() const override;

 private:
  void OnCurrentStepChanged(NoAdsFlowStep) { RaiseWhenMet(); }
  REFLECTED(NoAdsFlowStopCondition);
};

}  // namespace Ortavia::Velodash::SpecialOffers
