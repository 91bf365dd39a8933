// A season: tokens lead the player from step to step, and the store sells its own things.
#pragma once

#include "Sources/game/Data/MonthlyEvent/MonthlyEvent.h"
#include "Sources/game/MonthlyEvent/DefaultMonthlyEventStep.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Serialization/PlayerPrefsStorage.h"

namespace engine::sdk {
struct SoldProduct;
}

namespace Ortavia::Velodash {
struct StartingLevelInfo;
enum class EItemUnlockCurrencySource : int;
enum class EMonthlyEventCurrencyIncomeSource : int;
}  // namespace Ortavia::Velodash

namespace Ortavia::Velodash::MonthlyEvent {

/// A card of the store's offers.
struct OfferCardState : OfferCardConfig {
  bool isPurchased = false;
};

/// One deal of the day.
struct LimitedDealState {
  int slotIndex = 0;
  DealItemType itemType = DealItemType::RewardItem;
  std::optional<RewardItem> reward;
  int tokenAmount = 0;
  PurchaseType purchaseType = PurchaseType::IAP;
  int price = 0;
  int durationMinutes = 0;
  bool isPurchased = false, isViewed = false;
  bool operator==(const LimitedDealState&) const = default;
  REFLECTED(LimitedDealState);
};

enum class CurrencyType : int { Seasonal = 0, Soft = 1 };
struct InsufficientCurrencyEventArgs {
  enum CurrencyType CurrencyType;
  int Current, Required;
};

/// Whatever depends on time waits until the server has told it.
class DefaultMonthlyEvent final : public MonthlyEvent {
 public:
  using Step = engine::Ref<DefaultMonthlyEventStep>;  // unset: there is none

  struct PurchasedOfferData {
    std::string offerId;
    bool isPurchased = false;
    bool operator==(const PurchasedOfferData&) const = default;
    REFLECTED(PurchasedOfferData);
  };
  /// What a slot showed last.
  struct SlotWeightData {
    int slotIndex = 0;
    DealItemType itemType = DealItemType::RewardItem;
    int weight = 0;
    bool operator==(const SlotWeightData&) const = default;
    REFLECTED(SlotWeightData);
  };
  /// What is kept of a season.
  struct Data {
    std::optional<engine::DateTime> doubleTokensEndTime, doubleTokensStartTime, lastActivation15;
    int totalTokensCollected = 0;  // those that are left
    bool mainWindowShown = false;
    std::vector<DefaultMonthlyStepData> stepsData;
    int eventStartedAtLevel = 0;
    int offerAdsShowCount = 0;
    bool isOffersViewed = false;
    bool notificationScheduled = false;
    bool offersScreenWasShown = false;
    std::optional<engine::DateTime> lastX2CurrencyActivation;
    int starMultiplierBonusPoints = 0;
    std::vector<PurchasedOfferData> purchasedOffers;
    std::optional<engine::DateTime> limitedDealsLastRefresh;
    std::vector<LimitedDealState> currentDeals;  // one for a slot
    std::vector<SlotWeightData> slotWeights;     // one for a slot
    std::optional<engine::DateTime> catchUpActivatedAt;
    bool catchUpAnimationShown = false;
    bool operator==(const Data&) const = default;
    REFLECTED(Data);
  };

  const engine::Ref<DefaultMonthlyEventConfigData>& Config() const { return config_; }
  /// Of the preference that counts how often the player began it.
  std::string EventActivationCountKey() const { return "cont-" + Id(); }
  const MonthlyEventSeasonSkin& SeasonSkin() const { return config_->seasonSkin; }

  bool IsInActivationWindow(engine::DateTime now) const override;
  bool HasProgress() const override;
  bool HasMeaningfulRewards() const override;
  bool IsUnlockableInRewards(EUnlockableItemType itemType, int itemId) const override;
  void MarkNotificationScheduled() override;

  // ---- Steps and tokens ----

  const std::vector<Step>& Steps() const { return _steps; }
  /// To which tokens go.
  const Step& CurrentStep() const { return currentStep_; }
  /// A repeatable step is followed by itself.
  Step NextStep() const;
  Step PreviousStep() const;
  Step WaitingStep() const;  // the last one whose reward waits
  /// Unset when the item isn't the reward of any.
  Step StepThatGives(EUnlockableItemType itemType, int itemId) const;
  int AcquiredTokens() const { return data_.totalTokensCollected; }  // towards the current step
  std::optional<int> TokensToNextStep() const;
  std::optional<int> RemainingTokensToNextStep() const;
  std::optional<float> CurrentStepProgress() const;  // 0 to 1, and beyond it with tokens to spare

  /// In money, for the tokens that are missing; none when none is.
  std::optional<int> CurrencyUnlockPrice() const;
  bool TryUnlockCurrentStepForCurrency();

  bool AllRegularStepsCompleted() const;
  /// Of which the lobby tells: also how often saved tokens reach the repeatable step.
  int TotalClaimableRewardsCount() const;

  /// Picked up since the lobby showed it last; the bonus is contained.
  int PendingVisualTokens() const { return pendingVisualTokens_; }
  int PendingVisualBonusTokens() const { return pendingVisualBonusTokens_; }
  void ConsumePendingVisualTokens() { pendingVisualTokens_ = pendingVisualBonusTokens_ = 0; }

  // ---- Double tokens ----

  bool IsDoubleTokensActive();
  engine::TimeSpan DoubleTokensTimeLeft();
  // For so many minutes. They add up.
  bool CanActivateDoubleTokens10() const;
  bool CanActivateDoubleTokens15() const;  // once in 24 hours
  void ActivateDoubleTokens10(const std::string& source);
  void ActivateDoubleTokens15(const std::string& source);
  engine::Event<> OnDoubleTokensActivated;

  /// Who begins late has double tokens until he has reached all regular steps.
  bool IsCatchUpActive() const;
  bool CatchUpAnimationPending() const { return IsCatchUpActive() && !data_.catchUpAnimationShown; }
  void MarkCatchUpAnimationShown();
  engine::Event<> OnCatchUpActivated, OnCatchUpDeactivated;

  /// By either.
  bool IsX2TokensActive() { return IsDoubleTokensActive() || IsCatchUpActive(); }
  /// The player knows the season well enough to be offered them.
  bool CanShowX2Widget() const;
  /// For an ad, which would help him now.
  bool MayOfferDoubleTokens() const {
    return CanShowX2Widget() && CanActivateDoubleTokens15() && !IsCatchUpActive();
  }

  // ---- Double season coins, stars ----

  bool IsX2SeasonalCurrencyActive() const;
  bool CanActivateX2SeasonalCurrency() const;
  void ActivateX2SeasonalCurrency();
  /// For what the player earns: doubled at the time. Rewards aren't.
  void AwardSeasonalCurrency(int amount, EMonthlyEventCurrencyIncomeSource source);
  engine::Event<> OnX2SeasonalCurrencyActivated;

  int GetCurrentStarMultiplier() const {
    return config_->starMultiplierBase + data_.starMultiplierBonusPoints;
  }
  /// Up to the config's starMultiplierCap.
  int StarMultiplierBonusPoints() const { return data_.starMultiplierBonusPoints; }
  engine::Event<> OnStarMultiplierChanged;

  /// Of the steps that wait, as often as saved tokens reach them. A lootbox that the season doesn't know
  /// holds nothing: its end must come.
  std::vector<RewardItem> UnclaimedRewards() const;
  /// Money for season coins that are left at the end.
  int ConvertedCurrencyAmount(int seasonCoins) const;
  /// For all that the player has, and for those that his last rewards would hold. He has the others by then.
  void ConvertEventCurrency(int coinsOfRewards);

  // ---- Offers ----

  std::vector<OfferCardState> GetOfferCards() const;  // by position
  bool IsOfferPurchased(const std::string& offerId) const;
  /// For money and season coins. What costs real money is given when the store has sold it; so are the stars
  /// of an item that the store sells by itself.
  bool BuyOffer(const std::string& offerId);
  engine::Event<const std::string&> OnOfferPurchased;                          // offerId
  engine::Event<const InsufficientCurrencyEventArgs&> OnInsufficientCurrency;  // of a deal, too

  // ---- Deals of the day ----

  std::vector<LimitedDealState> GetLimitedDeals() const;  // by slot
  bool NeedLimitedDealsRefresh() const;
  engine::TimeSpan TimeToLimitedOfferRefresh() const;  // below zero once it is due
  void EnsureLimitedDealsUpdated();
  void UpdateLimitedDeals();
  void SetLimitedDealViewed(int slotIndex);
  /// Also that its booster can start. To be asked before an ad is shown for it.
  bool CanBuyLimitedDeal(int slotIndex);
  bool TryBuyLimitedDealWithSoftCurrency(int slotIndex);
  /// The ad for it was watched.
  bool ProcessRewardedAdLimitedDealPurchase(int slotIndex);
  engine::Event<> OnLimitedDealsRefreshed;
  engine::Event<int> OnLimitedDealPurchased;  // slotIndex

  // ---- What its windows have shown ----

  int EventStartedAtLevel() const { return data_.eventStartedAtLevel; }  // 0 before it has begun
  bool MainWindowWasShown() const { return data_.mainWindowShown; }
  /// Who has opened it knows the season.
  void MarkAsShown();
  bool IsOffersWasShown() const { return data_.isOffersViewed; }
  void MarkOffersWasShown() { Set(data_.isOffersViewed, true); }
  bool AnnouncementShown() const;
  void SetAnnouncementShown(bool shown);
  /// Comes by itself once the player knows that the season runs.
  void ShowAnnounceIfNeeded();
  int OffersAdsShowCount() const { return data_.offerAdsShowCount; }
  void CountOffersAd() { Set(data_.offerAdsShowCount, data_.offerAdsShowCount + 1); }
  /// The store has opened by itself on the last day, which reminds enough.
  bool OffersScreenWasShown() const { return data_.offersScreenWasShown; }
  void MarkOffersScreenWasShown();
  /// Ads for season coins, since the latest race began or ended.
  int RewardedOfferUsedThisLevel() const { return rewardedOfferUsedThisLevel_; }
  void MarkRewardedOfferUsed() { ++rewardedOfferUsedThisLevel_; }

 protected:
  void OnApplyConfig(const engine::Ref<MonthlyEventConfigData>& config) override;
  void OnInitialize() override;
  void OnActivate() override;
  void OnContentBecameReady() override;
  void OnDeactivate() override;
  void OnAllRewardsClaimed() override;
  void OnReset() override;
  void OnTokenAcquired(const IMonthlyEventToken& token) override;

 private:
  void Save();
  template <class T>
  void Set(T& member, T value) {
    member = value;
    Save();
  }

  /// As records hold it.
  engine::DateTime Now() const { return TimeProvider().DateTime().WithKind(engine::TimeKind::None); }

  // Its life.
  void Begin();
  void Run();
  void ActivateMusicOverride();
  void OnLevelStarting(const StartingLevelInfo&);
  void OnLevelCompleted(bool);
  void UnlockRewards() const;
  void GrantUnclaimedRewards() const;

  // Steps.
  Step FindCurrentStep() const;
  int FurtherRewardsCount() const;  // of the repeatable step, for tokens that are saved
  void UpdateSteps();
  void OnStepStateChanged(const Step& step);

  // Double tokens.
  void ExtendDoubleTokens(int minutes, const std::string& source);
  void CheckDoubleTokensExpired();
  void TryActivateCatchUp();
  void TryFinishCatchUp();

  // Offers and deals.
  bool CanPay(CurrencyType currency, int has, int price) const;
  void ProcessOfferPurchase(const OfferCardConfig& card, ERewardItemSource rewardSource);
  void CompleteOffer(const OfferCardConfig& card);
  void OnItemReceived(int itemId, EUnlockableItemType itemType, EUnlockSource source,
                      EItemUnlockCurrencySource);
  void OnStoreProductPurchased(const engine::sdk::SoldProduct& product);
  LimitedDealState* DealOf(int slotIndex);
  const DealItemPool* SelectDealItemWithAntiRepeat(const LimitedDealSlotConfig& slot);
  void ProcessLimitedDealPurchase(const LimitedDealState& deal, ERewardItemSource rewardSource);
  void ApplyLimitedDealReward(const LimitedDealState& deal, ERewardItemSource rewardSource);

  engine::Ref<DefaultMonthlyEventConfigData> config_;
  std::vector<Step> _steps;
  Step currentStep_;
  Data data_;
  std::optional<RiruzuraVozav::Base::StructPlayerPrefsStorage<Data>> storage_;

  int pendingVisualTokens_ = 0, pendingVisualBonusTokens_ = 0, rewardedOfferUsedThisLevel_ = 0;
  bool catchUpDeactivationReported_ = false, hasGivenLastRewards_ = false;
  engine::Subscriptions listens_;  // while it runs
  REFLECTED(DefaultMonthlyEvent);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
