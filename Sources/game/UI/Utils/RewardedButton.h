// Offers something for watching an ad, or for tickets that spare it.
#pragma once

#include <optional>

#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/DoubleClick.h"
#include "Sources/game/UI/Utils/ShortTimeNotificationUI.h"

namespace Ortavia::Velodash {

struct AdRevenue;
enum class AdFinishResult : int;
enum class EAdPlacementType : int;
enum class EAdType : int;

/// What such an offer costs, for the eye. A template leaves out what it has no room for.
struct RewardedPrice {
  engine::Ref<engine::SceneObject> rewardedAdsIcon, ticketsWithAmountIcon;  // one of them is seen
  engine::Ref<engine::Text> freeLabel;                                      // unless several ads are needed
  engine::Ref<engine::Text> requiredAdsAmountLabel;                         // "1/3"
  engine::Ref<engine::Text> ticketsAmountLabel;                             // those needed, and those held

  /// True when the tickets are enough: then they pay.
  bool ShowPrice(int requiredAds, int alreadyWatched, int tickets) const;
};

/// Its owner only gives the reward: when he hears of it, the ad is watched or the tickets are spent.
///
///   watch->Init(EAdPlacementType::Chests, Bind<&ChestPopup::OnAnswer>(this), true);
///   void ChestPopup::OnAnswer(bool earned) {
class RewardedButton : public UI::AnimatedButton, public RewardedPrice {
 public:
  /// For how many ads it counts, 0 when nothing was earned. Who needs one only takes a bool.
  using RewardCallback = engine::Action<int>;

  engine::Ref<UI::ShortTimeNotificationUI> noMoneyPrefab;  // for when there is no ad
  engine::Ref<engine::SceneObject> loadingState, availableState;
  engine::Ref<engine::Text> rewardAmountLabel;  // may be unset, as the next
  engine::Ref<engine::SceneObject> rewardCurrencyIcon;

  /// Reports tell of the offer now, or each time that it appears.
  void Init(EAdPlacementType adPlacement, const RewardCallback& rewardCallback,
            bool invokeAdPlacementViewInInit);
  void Init(EAdPlacementType adPlacement, const engine::Action<>& actionBeforeShowReward,
            const RewardCallback& rewardCallback, bool invokeAdPlacementViewInInit);
  /// For what takes several ads.
  void SetRequiredAdsAmount(std::optional<int> requiredAdsAmount, int alreadyWatched,
                            int availableTicketsAmount);
  void SetRewardIconAndAmount(int value);
  /// As a click, but without its motion and sound.
  void ClickFromScrypt() { OnClick(); }

  int TicketsToSpend() const { return _requiredAdsAmount - _alreadyWatchedAds; }
  std::optional<EAdPlacementType> Place;

 protected:
  void OnClick() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void PayWithTickets();
  void WatchAd();
  void StopWaitingForAd();
  void ShowThatThereIsNoAd();
  void OnTicketsAmountChanged(int newAmount);
  void OnAdClosed(EAdType type, AdFinishResult finishResult, const AdRevenue& revenue);
  void SetLoadingState(bool isLoading, bool forceUIUpdate = false);
  bool IsAdReady() const;
  void ReportView() const;

  RewardCallback _onRewardCallback;
  engine::Action<> _onBeforeShowReward;
  bool _invokeAdPlacementViewInInit = false;
  bool _isRewardedLoading = false;
  bool _useTickets = false;
  bool isWaitingForAd_ = false;
  bool isViewReported_ = false;  // since it appeared
  DoubleClick doubleClick_;
  float _rewardedAvailabilityCheckTimer = 0;  // seconds of game time
  int _requiredAdsAmount = 1, _alreadyWatchedAds = 0;
  REFLECTED(RewardedButton);
};

/// Looks like one and can't be pressed.
class RewardedButtonInactive : public engine::Component, public RewardedPrice {
 public:
  void SetRequiredAdsAmount(std::optional<int> requiredAdsAmount, int alreadyWatched,
                            int availableTicketsAmount);
  REFLECTED(RewardedButtonInactive);
};

}  // namespace Ortavia::Velodash
