/*
 * Shows what a beaten boss has earned, offers more for an ad, and counts the sums into the balance
 * indicators. ApplyWindowParameters works back from the final totals to the balances before the
 * race. The continue button and a watched ad both end in Finish, which starts CountIn; that takes
 * the race out of race_, so a second way out does nothing. Afterwards the battle pass opens, or
 * the window hides.
 */
#include "Sources/game/Screens/BossLevelCompletedUI.h"

#include "Sources/game/BattlePass/UI/BattlePassProgressBar.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockLevelCompleted.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(BossLevelCompletedUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(currencyAnimator);
  FIELD(premiumCurrencyAnimator);
  FIELD(currencyIndicator);
  FIELD(premiumCurrencyIndicator);
  FIELD(premiumRewardedButton);
  FIELD(rewardTxt);
  FIELD(premiumRewardTxt);
  FIELD(collectedCurrencyText);
  FIELD(continueBtn);
  FIELD(currencyObjs);
  FIELD(premiumCurrencyObjs);
  FIELD(avatarImg);
  FIELD(bossName);
  FIELD(bossWord);
  FIELD(battlePassObjects);
  FIELD(battlePassRewardExperience);
  FIELD(battlePassProgressBarLevelCompleted);
  FIELD(battlePassExperienceAnimator);
  FIELD(maxBattlePassExperienceVisualDropCount);
  FIELD(currencySound);
  FIELD(multipliedSound);
}

void BossLevelCompletedUI::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  LeaveBy<&BossLevelCompletedUI::Finish>(continueBtn, this);
  // The indicator must not follow the profile by itself: the totals already contain the reward,
  // and the screen has to start from the older balance.
  currencyIndicator->SetManualUpdateModeState(true);
  premiumRewardedButton->Init(EAdPlacementType::BossRewardIncrease,
                              Bind<&BossLevelCompletedUI::OnRewardedAdWasViewed>(this), false);
}

// The window is not unloaded when hidden, so each value from an earlier race has to be set anew
// here.
void BossLevelCompletedUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  race_ = As<Parameters>(parameters);
  if (!race_) throw ArgumentError("there is nothing to celebrate without a race");
  currentCurrencyReward = race_->currencyReward;
  currentPremiumCurrencyReward = race_->premiumCurrencyReward;
  // With a total of 500, a reward of 100 and 30 collected on the track, the indicator starts at
  // 370 and later counts up to 500.
  currentCurrency = race_->totalCurrencyWithReward - race_->currencyReward - race_->collectedCurrency;
  currentPremiumCurrency = race_->totalPremiumCurrencyWithReward - race_->premiumCurrencyReward;
  currencyIndicator->SetValue(currentCurrency);
  premiumCurrencyIndicator->SetValue(currentPremiumCurrency);
  SetSeen(currencyObjs, race_->currencyReward > 0);
  SetSeen(premiumCurrencyObjs, race_->premiumCurrencyReward > 0);
  ShowRewards();
  ShowCollectedCurrency(*collectedCurrencyText, race_->collectedCurrency);
  avatarImg->sprite = race_->boss.AvatarBeaten;
  bossName->SetValue(race_->boss.Name);
  bossWord->SetValue(race_->boss.WordAfterVictory);
  SetSeen(battlePassObjects, GivesExperience(race_->battlePassExperience));
  battlePassRewardExperience->SetValue(std::to_string(race_->battlePassExperience));
  battlePassProgressBarLevelCompleted->SetPrevValue(BattlePassSeason::PrevNormalizedProgress());
}

void BossLevelCompletedUI::ShowRewards() const {
  rewardTxt->SetValue(std::to_string(currentCurrencyReward));
  premiumRewardTxt->SetValue(std::to_string(currentPremiumCurrencyReward));
}

void BossLevelCompletedUI::OnWindowShown() {
  UIScreenWithoutWayBack::OnWindowShown();
  The::AdEvents()->RewardedAdOfferPresented.Invoke(EAdPlacementType::BossRewardIncrease);
  if (!race_ || !GivesExperience(race_->battlePassExperience)) return;
  // Only the number of flying icons is limited: 12 points with a limit of 5 send 5 icons, while
  // the text still says 12.
  battlePassExperienceAnimator->PlayCurrency(
      std::min(race_->battlePassExperience, maxBattlePassExperienceVisualDropCount));
  battlePassProgressBarLevelCompleted->Refresh();
}

void BossLevelCompletedUI::OnRewardedAdWasViewed(bool earned) {
  if (!earned || !race_) return;
  // The plain reward is already in the sums, so only the rest is added: a multiplier of 3 turns
  // 100 into 100 + 200 = 300. These are figures for display; the callback below does the giving.
  const int more = race_->premiumCurrencyRewardMultiplier - 1;
  currentCurrencyReward += race_->currencyReward * more;
  currentPremiumCurrencyReward += race_->premiumCurrencyReward * more;
  race_->onPremiumAdsWatched();
  multipliedSound.Play();
  Finish();
}

void BossLevelCompletedUI::Finish() {
  // Empty once the player has gone on, so a second press cannot start the counting again.
  if (!race_) return;
  AddShownWindowDisableInputOverride();
  ShowRewards();
  CountIn().Forget();
}

Task<> BossLevelCompletedUI::CountIn() {
  constexpr int icons = 15;
  // The local reference keeps the parameters alive across the wait, while the empty race_ stops
  // Finish and a late ad result.
  const Ref<Parameters> race = std::exchange(race_, nullptr);
  std::vector<Task<>> flights;
  if (race->currencyReward > 0)
    flights.push_back(
        currencyIndicator->CountWithIcons(currencyAnimator, icons, currentCurrency,
                                          currentCurrency + currentCurrencyReward + race->collectedCurrency));
  if (race->premiumCurrencyReward > 0)
    flights.push_back(
        premiumCurrencyIndicator->CountWithIcons(premiumCurrencyAnimator, icons, currentPremiumCurrency,
                                                 currentPremiumCurrency + currentPremiumCurrencyReward));
  if (!flights.empty()) {
    currencySound.Play();
    // The first flight to end is enough to go on; the other is not waited for.
    co_await WhenAny(Tasks(flights));
  }
  // The window hides itself only if the battle pass was not opened.
  if (!TryOpenBattlePass(race->battlePassExperience, race->onBattlePassUnavailable)) Hide();
}

}  // namespace Ortavia::Velodash
