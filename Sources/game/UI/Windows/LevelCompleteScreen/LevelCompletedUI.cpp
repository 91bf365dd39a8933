/*
 * Shows the result of a race, counts up the money won, flies the boss cup and then decides how to
 * go on. ApplyWindowParameters fills the screen with the balance from before the race, and
 * OnWindowShown starts GiveRewards, which plays the steps one after another. With the retry
 * setting on, the player leaves through a button. With it off, the buttons are hidden, input is
 * blocked and GiveRewards calls onFinish itself, unless the battle pass screen opens.
 */
#include "Sources/game/UI/Windows/LevelCompleteScreen/LevelCompletedUI.h"

#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/PlayerCupPanel.h"
#include "Sources/game/UI/Windows/LevelCompleteScreen/RewardBlockLevelCompleted.h"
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
  FIELD(xpSound);
  FIELD(finishDelay);
}

static bool MayRetry() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel;
}
static bool GivesExperience() {
  // The manager may be null, and then no experience is given.
  return The::BattlePassManager() && The::BattlePassManager()->NeedGiveExperience();
}

void LevelCompletedUI::InitInternal() {
  LevelCompletedScreenBase::InitInternal();
  // Input is blocked at the click, while the action waits for the button's animation to end, so
  // that no second press comes in between.
  for (const auto& button : {nextButton, retryButton})
    button->Clicked.Subscribe<&LevelCompletedUI::AddShownWindowDisableInputOverride>(this);
  nextButton->ClickAnimationCompleted.Subscribe<&LevelCompletedUI::OnNext>(this);
  retryButton->ClickAnimationCompleted.Subscribe<&LevelCompletedUI::OnRetry>(this);
}

void LevelCompletedUI::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  LevelCompletedScreenBase::ApplyWindowParameters(parameters);
  auto race = As<Parameters>(parameters);
  // OnWindowShown and the button handlers cast without a test, so parameters of a wrong type have
  // to stop here.
  if (!race) throw ArgumentError("the results need the parameters of a race");
  for (const auto& button : {nextButton, retryButton}) button->sceneObject().SetActive(MayRetry());
  playerCup->SetPlace(race->placeInRace);
  // The balance before the race: with 500 now, a reward of 120 and 30 collected it starts at 350,
  // the same amount GiveRewards counts up from.
  currencyIndicator->SetValue(race->totalCurrencyWithReward - race->currencyReward - race->collectedCurrency);
  currencyRewardLabel->SetValue(std::to_string(race->currencyReward));
  ShowCollectedCurrency(*collectedCurrencyText, race->collectedCurrency);
  bossCup->Show(race->bossActive, race->wonBossCup, race->bossCupCount);
  wonCup->sceneObject().SetActive(race->bossActive && race->wonBossCup);
  // Shown only where nothing below first place earns the cup.
  cupTip->SetActive(race->bossActive && BossFightHelper::MaxPlayerPlaceToGetBossCup() == 1);
  for (const auto& object : battlePassObjects) object->SetActive(GivesExperience());
  battlePassRewardExperience->SetValue(std::to_string(race->playerBattlePassExperienceInCommonRaceAmount));
}

void LevelCompletedUI::OnWindowShown() {
  if (!MayRetry()) AddShownWindowDisableInputOverride();
  LevelCompletedScreenBase::OnWindowShown();
  GiveRewards(As<Parameters>(WindowParameters())).Forget();
}

Routine LevelCompletedUI::GiveRewards(Ref<Parameters> race) {
  co_await Delay(finishDelay, TimeFlow::Unscaled);
  const int after = race->totalCurrencyWithReward;
  co_await CountUp(after - race->currencyReward - race->collectedCurrency, after);
  Completion<> landed;
  // The callback has to come even when no cup was won, or the wait below wouldn't end.
  bossCup->Fly(wonCup, {this, [landed]() mutable { landed.Set(); }});
  co_await landed;
  if (GivesExperience()) xpSound.Play();
  // The battle pass is tried first whatever the retry setting is; onFinish follows only if it
  // didn't open and there are no buttons to press.
  if (!TryOpenBattlePass(*race) && !MayRetry()) race->onFinish();
}

/// When this race has reached its next stage.
bool LevelCompletedUI::TryOpenBattlePass(const Parameters& race) {
  // GivesExperience is false for a null manager, so it has to stand before the question about the
  // stage.
  if (!race.mayOpenBattlePass || !GivesExperience() || !The::BattlePassManager()->IsStageJustUnlocked())
    return false;
  The::UIController()->ChangeScreenUITo(*FindType("BattlePassScreenUI"));
  return true;
}

void LevelCompletedUI::OnNext() { As<Parameters>(WindowParameters())->onFinish(); }
void LevelCompletedUI::OnRetry() { As<Parameters>(WindowParameters())->onRetry(); }

}  // namespace Ortavia::Velodash
