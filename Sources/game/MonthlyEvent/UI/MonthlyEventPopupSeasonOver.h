// The end of a season: what wasn't claimed, and money for the coins that are left.
#pragma once

#include "Sources/game/MonthlyEvent/DefaultMonthlyEvent.h"
#include "Sources/game/Screens/RewardsPopups/RewardPopupBase.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventRewardItem;
class SeasonVisualSlot;

/// The next season waits until it has gone. Who ends the game meanwhile finds it at the next start.
class MonthlyEventPopupSeasonOver final : public RewardPopupBase {
 public:
  struct Parameters : UIWindowParameters {
    engine::Ref<DefaultMonthlyEvent> MonthlyEvent;
    /// Until its rewards are claimed.
    bool CanShowWindow() const override { return MonthlyEvent->State() == MonthlyEventState::PendingToClaim; }
  };
  engine::Ref<engine::SceneObject> currencyConversionBlock, rewardsCollectionBlock;
  engine::Ref<engine::Text> seasonCurrencyAmountLabel, convertedCurrencyAmountLabel;
  engine::Ref<engine::Transform> rewardsContent;
  engine::Ref<MonthlyEventRewardItem> rewardItemTemplate;
  engine::Ref<SeasonVisualSlot> bannerSlot, eventCurrencySlot;

  std::string GetScreenName() const override { return "mth_event_season_over"; }  // as reports know it

 protected:
  void ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) override;
  void OnClaimClicked() override;
  void GiveRewards(int times) override;
  void OnApplicationQuit() override {}

 private:
  void ShowConversion();
  void ShowRewards();

  engine::Ref<DefaultMonthlyEvent> season_;
  std::vector<RewardItem> _rewardItems;  // of the steps that wait, without season coins
  int coinsOfRewards_ = 0;               // those
  REFLECTED(MonthlyEventPopupSeasonOver);
};

}  // namespace Ortavia::Velodash::MonthlyEvent
