/*
 * Plays the rewards of a race one after another: money, boss cup, season pass points, and then
 * perhaps the pass screen. ApplyWindowParameters sets everything to its state before the rewards,
 * and OnWindowShown starts GiveRewards, which moves it to the state after. One setting, read
 * through MayRetry, decides how the screen ends: either the two buttons are there and call
 * onFinish or onRetry, or input is blocked and GiveRewards calls onFinish itself.
 */
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUI.h"

#include "Sources/game/BattlePass/UI/BattlePassProgressBar.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Screens/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/Screens/LevelCompleteScreen/RewardBlockLevelCompleted.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUI) {
  BASE(LevelCompletedScreenBase);
  FIELD(nextButton);
  FIELD(retryButton);
  FIELD(currencyRewardLabel);
  FIELD(collectedCurrencyText);
  FIELD(wonCup);
  FIELD(cupTip);
  FIELD(battlePassObjects);
  FIELD(battlePassRewardExperience);
  FIELD(battlePassProgressBarLevelCompleted);
  FIELD(battlePassExperienceAnimator);
  FIELD(maxBattlePassExperienceVisualDropCount);
  FIELD(xpSound);
  FIELD(finishDelay);
}

// Buttons, input and the automatic end all depend on this one answer. If they disagreed, the
// player could be left with no way on, or onFinish could be called twice.
static bool MayRetry() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel;
}

void LevelCompletedUI::InitInternal() {
  LevelCompletedScreenBase::InitInternal();
  LeaveBy<&LevelCompletedUI::OnNext>(nextButton, this);
  LeaveBy<&LevelCompletedUI::OnRetry>(retryButton, this);
}

void LevelCompletedUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  LevelCompletedScreenBase::ApplyWindowParameters(parameters);
  auto race = As<Parameters>(parameters);
  for (const auto& button : {nextButton, retryButton}) button->sceneObject().SetActive(MayRetry());
  // The total already contains both rewards, so they are taken off for the start. With a total of
  // 1150, 100 for the place and 50 collected, the indicator starts at 1000 and CountUp later
  // brings it to 1150.
  currencyIndicator->SetValue(race->totalCurrencyWithReward - race->currencyReward - race->collectedCurrency);
  currencyRewardLabel->SetValue(std::to_string(race->currencyReward));
  ShowCollectedCurrency(*collectedCurrencyText, race->collectedCurrency);
  wonCup->sceneObject().SetActive(race->bossActive && race->wonBossCup);
  cupTip->SetActive(race->bossActive && BossFightHelper::MaxPlayerPlaceToGetBossCup() == 1);
  SetSeen(battlePassObjects, GivesExperience(race->playerBattlePassExperienceInCommonRaceAmount));
  // The bar starts from the previous progress; GiveRewards calls Refresh on it when the points are
  // given.
  battlePassProgressBarLevelCompleted->SetPrevValue(BattlePassSeason::PrevNormalizedProgress());
  battlePassRewardExperience->SetValue(std::to_string(race->playerBattlePassExperienceInCommonRaceAmount));
}

void LevelCompletedUI::OnWindowShown() {
  if (!MayRetry()) AddShownWindowDisableInputOverride();
  LevelCompletedScreenBase::OnWindowShown();
  // The routine takes its own reference to the parameters, so they outlive its waits even if the
  // window is given others meanwhile.
  GiveRewards(As<Parameters>(WindowParameters())).Forget();
}

Routine LevelCompletedUI::GiveRewards(Ref<Parameters> race) {
  // Unscaled time lets this wait end even while the game's time is slowed or stopped.
  co_await Delay(finishDelay, TimeFlow::Unscaled);
  const int after = race->totalCurrencyWithReward;
  co_await CountUp(after - race->currencyReward - race->collectedCurrency, after);
  // Fly reports its end through a callback, and this turns it into something to await. The points
  // must not start before the cup has landed; the callback is needed even when no cup was won, or
  // the routine would stop here.
  Completion<> landed;
  bossCup->Fly(wonCup, {this, [landed]() mutable { landed.Set(); }});
  co_await landed;
  const int experience = race->playerBattlePassExperienceInCommonRaceAmount;
  if (GivesExperience(experience)) {
    xpSound.Play();
    battlePassProgressBarLevelCompleted->Refresh();
    constexpr float seconds = 2;  // for him to see it
    // One icon for each point up to the limit: with the default of 3, 2 points send 2 icons and 40
    // points send 3.
    co_await battlePassExperienceAnimator->PlayCurrencyAndWait(
        std::min(experience, maxBattlePassExperienceVisualDropCount), seconds, Life());
  }
  // The callback is tested first, so with it unset the pass isn't tried at all. Once the pass
  // screen has been asked for, onFinish must not be called from here as well.
  if (race->onBattlePassUnavailable && TryOpenBattlePass(experience, race->onBattlePassUnavailable))
    co_return;
  // Where a retry is allowed, the screen stays until OnNext or OnRetry is called.
  if (!MayRetry()) race->onFinish();
}

void LevelCompletedUI::OnNext() { As<Parameters>(WindowParameters())->onFinish(); }
void LevelCompletedUI::OnRetry() { As<Parameters>(WindowParameters())->onRetry(); }

}  // namespace Ortavia::Velodash
