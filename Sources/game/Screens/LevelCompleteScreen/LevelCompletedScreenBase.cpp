/*
 * Holds the steps that the results screens share: fill the cups from the race, let the player
 * choose once how to go on, and count the money up. ApplyWindowParameters opens the choice again
 * for each race, and Choose closes it. The two free functions at the end decide whether a race's
 * points matter to the season pass and whether its screen should follow.
 */
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedScreenBase.h"

#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Screens/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/Screens/LevelCompleteScreen/PlayerCupPanel.h"
#include "Sources/game/UI/Utils/CurrencyAnimator.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedScreenBase) {
  BASE(UIScreenWithoutWayBack);
  FIELD(playerCup);
  FIELD(bossCup);
  FIELD(currencyIndicator);
  FIELD(currencyAnimator);
  FIELD(currencyAnimationSound);
}

void LevelCompletedScreenBase::InitInternal() {
  UIScreenWithoutWayBack::InitInternal();
  // The screens set this amount themselves: first what the player had before the race, then
  // CountUp moves it to the new sum.
  currencyIndicator->SetManualUpdateModeState(true);
}

void LevelCompletedScreenBase::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  UIScreenWithoutWayBack::ApplyWindowParameters(parameters);
  const auto race = As<Parameters>(parameters);
  if (!race) throw ArgumentError("the results need the parameters of a race");
  // The same window can get another race, which needs a choice of its own.
  hasChosen_ = false;
  playerCup->SetPlace(race->placeInRace);
  bossCup->Show(race->bossActive, race->wonBossCup, race->bossCupCount);
}

bool LevelCompletedScreenBase::Choose() {
  if (std::exchange(hasChosen_, true)) return false;
  AddShownWindowDisableInputOverride();
  return true;
}

Task<> LevelCompletedScreenBase::CountUp(int currencyBefore, int currencyAfter) {
  // A sum that is equal or lower ends the task here, without sound or icons, so callers can await
  // it without checking first.
  if (currencyAfter <= currencyBefore) co_return;
  currencyAnimationSound.Play();
  co_await currencyIndicator->CountWithIcons(currencyAnimator, 15, currencyBefore, currencyAfter);
}

// ---- The season pass ----

bool GivesExperience(int amount) {
  return amount > 0 && The::BattlePassManager() && The::BattlePassManager()->IsBattlePassUIAvailable();
}
// True means that the pass screen was asked for, and the caller must not go on by itself:
// GiveRewards in LevelCompletedUI returns on it. False means nothing was started, and
// onUnavailable was not used.
bool TryOpenBattlePass(int amount, const Action<>& onUnavailable) {
  if (!GivesExperience(amount)) return false;
  const BattlePassSeason& season = *The::BattlePassManager()->CurrentBattlePassSeason();
  // Either condition is enough: a stage that was just unlocked, or the last stage reached.
  if (!season.IsStageJustUnlocked() && !season.Stages().IsMaxStage()) return false;  // the last one is full
  ShowScreenOr<BattlePassScreenUI>(New<BattlePassScreenUI::Parameters>(ETypeOfActionOnBackButton::HideWindow,
                                                                       ETypeOfActionOnWindowHidden::None),
                                   onUnavailable);
  return true;
}

}  // namespace Ortavia::Velodash
