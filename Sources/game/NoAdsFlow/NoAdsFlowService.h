// Leads players step by step to a game without ads.
#pragma once

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/NoAdsFlow/NoAdsFlowConfig.h"
#include "Sources/game/PlayerProfile/Records/NoAdsFlowPlayerData.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Subscriptions.h"

namespace Ortavia::Velodash {

enum class ESpecialOfferPopupCloseStatus : int;

/// Steps only go up. They are kept in the player's profile.
class NoAdsFlowService final : public engine::Object, public IInterstitialInterceptor {
 public:
  enum class InterstitialInterstitialResult : int { Intercepted = 0, Skipped = 1 };

  explicit NoAdsFlowService(engine::Ref<NoAdsFlowConfig> config) : _config(std::move(config)) {}
  void Initialize();
  void Dispose();

  NoAdsFlowStep CurrentStep() const;
  engine::Event<NoAdsFlowStep> OnCurrentStepChanged;

  /// Skipped: the interstitial may show. At the first step the player chooses before that is told.
  void TryInterceptInterstitial(const engine::Action<InterstitialInterstitialResult>& onComplete);
  void BeforeInterstitial(const engine::Action<>& goOn) override;
  /// For the small offer, each time that it shows by itself.
  void IncrementStepTwoImpression();

 private:
  void UpdateCurrentStep(NoAdsFlowStep step);
  void OnNoAdsPurchased() { UpdateCurrentStep(NoAdsFlowStep::NoAdsPurchased); }
  void OnOfferPopupHidden(int, ESpecialOfferPopupCloseStatus) { TryAdvanceFromStep2(); }
  void OnLevelCompleted(bool) { TryAdvanceFromStep2(); }
  void TryAdvanceFromStep2();

  const engine::Ref<NoAdsFlowConfig> _config;
  engine::Subscriptions listens_;
};

SERVICE(NoAdsFlowService, NoAdsFlowService);

}  // namespace Ortavia::Velodash
