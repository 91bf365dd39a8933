// Leads players step by step to a game without ads.
#pragma once

#include "Sources/game/NoAdsFlow/NoAdsFlowConfig.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowPlayerData.h"
#include "engine/core/Callback.h"
#include "engine/core/NotBuilt.h"

namespace Ortavia::Velodash {

/// Steps only go up. They are kept in the player's profile.
class NoAdsFlowService : public engine::Object {
 public:
  enum class InterstitialInterstitialResult : int { Intercepted = 0, Skipped = 1 };

  explicit NoAdsFlowService(const engine::Ref<NoAdsFlowConfig>&) { NOT_BUILT; }
  void Initialize() {}
  void Dispose() {}

  NoAdsFlowStep CurrentStep() const { return NoAdsFlowStep::Step1; }
  engine::Event<NoAdsFlowStep> OnCurrentStepChanged;

  /// Skipped: the interstitial may show. At the first step the player chooses before that is told.
  void TryInterceptInterstitial(const engine::Action<InterstitialInterstitialResult>& onComplete) {
    onComplete(InterstitialInterstitialResult::Skipped);
  }
  /// For the small offer, each time that it shows by itself.
  void IncrementStepTwoImpression() {}
};

}  // namespace Ortavia::Velodash
