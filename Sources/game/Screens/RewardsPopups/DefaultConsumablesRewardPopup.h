// Gives what is used up: money, boosters, tickets, car details. For an ad, twice as much.
#pragma once

#include "Sources/game/RewardItems/RewardItem.h"
#include "Sources/game/Screens/RewardsPopups/RewardPopupBase.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/Values/EAdPlacementType.h"

namespace Ortavia::Velodash {

enum class RewardIconType : int {
  Currency = 0,
  Nitro = 1,
  Shield = 2,
  MonthlyEventCurrency = 3,
  AdSkipTickets = 4,
  RandomDetailCommon = 5,
  RandomDetailRare = 6,
  RandomDetailLegendary = 7,
  PremiumCurrency = 8,
};

/// The place of one kind of reward in such a popup, seen when there is any. UI/Parts/Rewards has all of them.
class RewardPreview : public engine::Component {
 public:
  RewardIconType type{};
  engine::Ref<engine::Text> text;  // the amount
  // Icons fly to the counter when it is claimed. Without both, none do.
  engine::Ref<UI::CurrencyAnimatorBase> animator;
  engine::Ref<CurrencyItemIndicatorBase> currencyIndicator;

  void Show(const std::vector<RewardItem>& rewards, int times, engine::Color color);
  /// While the player has the reward, but hasn't claimed it.
  void KeepBack(bool keep);
  /// Before the reward is given and after it.
  void HoldCounter();
  void FlyToCounter();

 private:
  int won_ = 0, amountBefore_ = 0;
  REFLECTED(RewardPreview);
};

class DefaultConsumablesRewardPopup : public RewardPopupBase {
 public:
  struct Parameters : RewardPopupParameters {
    std::optional<ERewardItemSource> OverrideItemSource, OverrideItemSourceX2;
    std::vector<RewardItem> RewardItems;
    std::optional<LootboxChestSize> ChestSize;  // of the lootbox that they come from
    bool ShowDoubleRewardButton = true;
    bool SkipRewardGiving = false;  // the player has it, and only sees it
    bool IsGiven = false;           // by GiveNow

    /// For what is paid already: the player has it from now on, and sees it come when he claims it.
    void GiveNow();
  };

  engine::Ref<RewardedButton> buttonRewardsAds;
  EAdPlacementType adPlacementType = EAdPlacementType::MonthlyEventX2;
  ERewardItemSource rewardItemSource = ERewardItemSource::MonthlyEvent;
  ERewardItemSource rewardItemSourceX2 = ERewardItemSource::MonthlyEventX2;
  engine::Color defaultColor{0.118f, 0.078f, 0.251f, 1};       // of the amounts: ink
  engine::Color doubleRewardsColor{0.42f, 0.239f, 0.961f, 1};  // and violet
  float closeAvailabilityDelay = 3;                            // seconds in which only the ad button answers

  using RewardPopupBase::Hide;
  void Hide() override;

 protected:
  void InitInternal() override;
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnClaimClicked() override { ClaimAndClose(1).Forget(); }
  void GiveRewards(int times) override;

 private:
  void HandleButtonClaimRewardsAds(bool rewardedWasFullyViewed);
  void ShowAmounts(int times, engine::Color color);
  engine::Task<> ClaimAndClose(int times);

  std::vector<engine::Ref<RewardPreview>> previews;
  REFLECTED(DefaultConsumablesRewardPopup);
};

}  // namespace Ortavia::Velodash
