/*
 * Settles a season that has ended, showing its unclaimed rewards and what its coins are worth.
 * ApplyWindowParameters splits the rewards into season coins, summed in coinsOfRewards_, and the
 * rest, kept in _rewardItems. ShowConversion and ShowRewards present the two parts, and
 * GiveRewards later hands out from the same fields.
 */
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"

#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardItem.h"
#include "Sources/game/MonthlyEvent/UI/SeasonVisualSlot.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "engine/scene/SceneObject.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupSeasonOver) {
  BASE(RewardPopupBase);
  FIELD(currencyConversionBlock);
  FIELD(rewardsCollectionBlock);
  FIELD(seasonCurrencyAmountLabel);
  FIELD(convertedCurrencyAmountLabel);
  FIELD(rewardsContent);
  FIELD(rewardItemTemplate);
  FIELD(bannerSlot);
  FIELD(eventCurrencySlot);
}

using Popup = MonthlyEventPopupSeasonOver;

void Popup::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  RewardPopupBase::ApplyWindowParameters(parameters);
  const auto own = engine::As<Parameters>(parameters);
  if (!own) return engine::LogError("Invalid parameters for MonthlyEventPopupSeasonOver");
  season_ = own->MonthlyEvent;
  for (const RewardItem& reward : season_->UnclaimedRewards()) {
    if (reward.RewardItemType == ERewardItemType::MonthlyEventCurrency) {
      coinsOfRewards_ += reward.Amount;
    } else {
      _rewardItems.push_back(reward);
    }
  }
  bannerSlot->LoadWithSkin(&season_->SeasonSkin());
  ShowConversion();
  ShowRewards();
}

void Popup::ShowConversion() {
  // Coins in the wallet and coins from unclaimed rewards are shown as one sum: 40 and 25 give 65.
  // The block is hidden when there are none.
  const int coins = The::Wallet()->MonthlyEventCurrency() + coinsOfRewards_;
  currencyConversionBlock->SetActive(coins > 0);
  if (coins == 0) return;
  seasonCurrencyAmountLabel->SetValue(std::to_string(coins));
  convertedCurrencyAmountLabel->SetValue(std::to_string(season_->ConvertedCurrencyAmount(coins)));
  eventCurrencySlot->LoadWithSkin(&season_->SeasonSkin());
}

void Popup::ShowRewards() {
  rewardsCollectionBlock->SetActive(!_rewardItems.empty());
  // Accumulated for display only; GiveRewards goes through the list as it was collected.
  for (const RewardItem& reward : RewardItem::AccumulateRewardItems(_rewardItems))
    engine::Instantiate(rewardItemTemplate, &*rewardsContent)->Initialize(reward);
}

void Popup::OnClaimClicked() {
  soundRewardClaimed.Play();
  Claim();
  Close();
}
void Popup::GiveRewards(int) {
  // With invalid parameters the season was never set, and nothing is given.
  if (!season_) return;
  for (const RewardItem& reward : _rewardItems)
    RewardItemExtensions::TryGiveReward(reward, ERewardItemSource::MonthlyEvent, 1);
  // Passes only the coins from unclaimed rewards, which the loop above doesn't cover because they
  // were kept out of _rewardItems.
  season_->ConvertEventCurrency(coinsOfRewards_);
  The::MonthlyEventService()->RewardClaimed(season_);  // which saves all of it together
}

}  // namespace Ortavia::Velodash::MonthlyEvent
