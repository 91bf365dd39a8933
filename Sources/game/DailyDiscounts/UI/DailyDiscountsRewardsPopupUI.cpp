/*
 * Shows a list of rewards in a popup that goes away by itself: the views are built when the
 * parameters arrive, and OnWindowShown starts a wait that ends in Close.
 */
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsRewardsPopupUI.h"

#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/Screens/RewardsPopups/RewardItemContentUI.h"
#include "engine/tasks/Wait.h"

namespace Ortavia::Velodash {

REFLECT(DailyDiscountsRewardsPopupUI) {
  BASE(UIPopupWindowBase);
  FIELD(rewardsContainer);
  FIELD(rewardShowDuration);
}

void DailyDiscountsRewardsPopupUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  UIPopupWindowBase::ApplyWindowParameters(parameters);
  RewardItemContentUIBase::Show(*rewardsContainer,
                                *The::DailyDiscountsParameters()->cardRewardItemsUIContentConfig,
                                engine::As<Parameters>(parameters)->Rewards);
}
void DailyDiscountsRewardsPopupUI::OnWindowShown() {
  UIPopupWindowBase::OnWindowShown();
  HideLater().Forget();
}
engine::Task<> DailyDiscountsRewardsPopupUI::HideLater() {
  // Unscaled time, so a paused or slowed game doesn't keep the popup open longer than
  // rewardShowDuration.
  co_await engine::Delay(rewardShowDuration, engine::TimeFlow::Unscaled, Life());
  Close();
}

}  // namespace Ortavia::Velodash
