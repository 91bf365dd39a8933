// A special offer while the game runs: it starts, runs for a while, and comes again.
#pragma once

#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/SpecialOffers/SpecialOfferPopupController.h"
#include "Sources/game/SpecialOffers/SpecialOfferTimer.h"
#include "Sources/game/SpecialOffers/SpecialOffersConfig.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"

namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class SpecialOfferStartConditionsChecker;
class SpecialOffersStartOrderImplementationBase;

/// All it must remember lies in the profile's SpecialOffersPlayerData. Nothing begins or ends before the
/// server has told the time.
class SpecialOfferImplementationBase : public engine::Object,
                                       public IOfferDisplayableInOfferScreenSlot,
                                       public IViewExecutor {
 public:
  SpecialOfferImplementationBase(
      engine::Ref<SpecialOfferConfig> config,
      engine::Ref<RewardItemsUIContentConfig> rewardItemsUIContentConfig,
      engine::Ref<SpecialOffersStartOrderImplementationBase> specialOffersStartOrderImplementation);
  void Initialize();
  void Dispose();
  /// Starts, goes on or ends by what the server's clock says. Only once that is known.
  void RefreshState();
  /// Its product was bought and its rewards are given.
  void OnBoughtSpecialOffer();

  engine::Event<> OnSpecialOfferEnded;  // also when it was bought

  const engine::Ref<SpecialOfferConfig>& Config() const { return _config; }
  /// A run is on, and the game knows the time.
  bool IsActive() const override { return isActive_; }
  /// A run is on, as the profile says.
  bool IsStarted() const;
  bool IsHiddenAvailable() const;
  bool AllowToBuy() const { return isActive_ || IsHiddenAvailable(); }
  bool IsCanBeShownAtStartup() const;
  /// False for good once its product can't be bought again.
  bool IsSpecialOfferAvailable() const;
  bool IsSpecialOfferReadyToBeStarted() const;

  float TimeLeft() const { return float(_specialOfferTimer->LeftTime()); }  // seconds
  engine::TimeSpan GetTimeLeft() const;
  /// "26:05:09"; empty while it doesn't run.
  std::string GetTimeLeftText() const;

  const engine::TypeInfo& PopupType() const { return OfferPopupController->PopupType(); }
  /// `manual`: the player asked for it.
  void ShowSpecialOfferPopup(EPopupShowingContexts popupShowingContext, bool manual);
  /// Answers whether it was bought. The rewards are given by then.
  void BuySpecialOffer(const engine::Action<bool>& onCompleted);
  /// As which the rewards are given.
  virtual ERewardItemSource RewardSourceOverride() const { return ERewardItemSource::SpecialOffer; }

  // ---- Buttons in the corners of the screens ----
  Changed& OnEnabled() override { return _onEnabled; }
  Changed& OnDisabled() override { return _disabled; }
  EOfferButtonScreenSlotTypes ScreenSlotTypes() const override {
    return _config->data.offerButtonScreenSlots;
  }
  int Priority() const override { return _config->data.buttonDisplayPriority; }
  engine::AssetRef<engine::SceneObject> OfferSlotButtonAssetReference() const override {
    return _config->data.buttonAssetReference;
  }
  engine::Ref<OfferScreenSlotButtonParameters> GetOfferScreenSlotButtonParameters() override;

  // ---- Views that appear by themselves ----
  /// Under which it stands in PopupPriorityParameters.
  const engine::TypeInfo& GetViewType() const override = 0;
  engine::Task<bool> ExecuteView() override;

 protected:
  virtual SpecialOfferPopupOptions PopupOptions() const = 0;
  virtual bool IsPopupAlreadyPresentedInCurrentLifecycle() const { return false; }
  virtual bool KeepsViewAfterEnd() const { return false; }
  /// Of the profile; null for an offer that never started.
  const SpecialOffersPlayerData::SpecialOfferData* Record() const;

  engine::Ref<SpecialOfferPopupController> OfferPopupController;

 private:
  void TryStartSpecialOffer();
  void EnsureSpecialOfferIsStarted();
  void HandleOnSpecialOfferEnded(ESpecialOfferEndReason endReason);
  void OnTimeIsOut() { HandleOnSpecialOfferEnded(ESpecialOfferEndReason::TimeOut); }
  void HandleOnAnyStopConditionIsMet();
  void TryStartOfferReactivationTimer();
  void SetRewardsAsNotViewed();
  bool IsOfferWasNotShownOrCanBeRepeated() const;
  void StopRun();
  void TellOfEnd(ESpecialOfferEndReason endReason);
  int64_t RunEnd() const;

  const engine::Ref<RewardItemsUIContentConfig> _rewardItemsUIContentConfig;
  const engine::Ref<SpecialOfferConfig> _config;
  const engine::Ref<SpecialOffersStartOrderImplementationBase> _specialOffersStartOrderImplementation;
  const engine::Ref<UnixTimeProvider> _unixTimeProvider;
  const engine::Ref<SpecialOfferTimer> _specialOfferTimer, _specialOfferReactivationTimer;
  const engine::Ref<SpecialOfferStartConditionsChecker> _startConditionsChecker;
  ReactiveConditionsChecker::Conditions _stopConditions;
  engine::Ref<ReactiveConditionsChecker> _stopConditionsChecker;
  bool isActive_ = false, _isDisposed = false;
  Changed _disabled, _onEnabled;
};

}  // namespace Ortavia::Velodash
