/*
 * Shows the places and rewards of a race and lets the player either skip or watch an ad for a
 * larger reward. A car bonus, if there is one, is applied as soon as the window is shown, and the
 * boss cup flies after it. Skip and ad both go through Choose, so just one of them reaches Finish,
 * which ends the cup's flight, counts the money up and calls onFinish.
 */
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"

#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Screens/LevelCompleteScreen/BossUnlockProgressBar.h"
#include "Sources/game/Screens/LevelCompleteScreen/CarTableLevelCompleted.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Ortavia::Velodash {

REFLECT(LevelCompletedUIA) {
  BASE(LevelCompletedScreenBase);
  FIELD(carTable);
  FIELD(rewardBlock);
  FIELD(doubleRewardButton);
  FIELD(skipButton);
  FIELD(confettiVfx);
}

static constexpr EAdPlacementType doubleReward = EAdPlacementType::LevelCompleteDoubleReward;

void LevelCompletedUIA::InitInternal() {
  LevelCompletedScreenBase::InitInternal();
  LeaveBy<&LevelCompletedUIA::OnSkipButtonClicked>(skipButton, this);
  doubleRewardButton->Init(doubleReward, Bind<&LevelCompletedUIA::OnDoubleReward>(this), false);
}

void LevelCompletedUIA::ApplyWindowParameters(const Ref<UIWindowParameters>& parameters) {
  LevelCompletedScreenBase::ApplyWindowParameters(parameters);
  auto race = As<Parameters>(parameters);
  carTable->UpdateList(race->placeInRace, race->isDailyChalengeActive);
  // A daily challenge shows the score even while no leaderboard is active.
  rewardBlock->SetReward(race->rewardBlockData, race->placeInRace,
                         race->isDailyChalengeActive || RaceScoreDataProvider::IsLeaderboardActive());
  currencyIndicator->SetValue(race->rewardBlockData.CurrencyBefore());
  // Turned off here so that a window used again doesn't open with the last race's confetti;
  // OnWindowShown turns it on when there is no car bonus.
  confettiVfx->SetActive(false);
}

void LevelCompletedUIA::OnWindowShown() {
  LevelCompletedScreenBase::OnWindowShown();
  The::AdEvents()->RewardedAdOfferPresented.Invoke(doubleReward);
  auto race = As<Parameters>(WindowParameters());
  if (race->isCarBonusActive) {
    // The bonus is given at once, but the cup waits for its animation to call back.
    rewardBlock->AddCarBonusRewardMultiplier(race->carBonusScoreMultiplier, race->carBonusCurrencyMultiplier,
                                             Bind<&LevelCompletedUIA::FlyBossCup>(this));
  } else {
    confettiVfx->SetActive(true);
    FlyBossCup();
  }
}

void LevelCompletedUIA::FlyBossCup() {
  // After a car bonus this arrives late, and the player may have chosen by then. Finish has then
  // already ended the cup's flight or is about to, and a new one must not start.
  if (HasChosen()) return;
  bossCup->Fly(carTable->PlayerCupPosition(), {});
}

void LevelCompletedUIA::OnSkipButtonClicked() {
  if (Choose()) Finish().Forget();
}

void LevelCompletedUIA::OnDoubleReward(bool earned) {
  // `earned` is tested first: an ad that brought nothing must not use up the choice, so that the
  // player can still skip. Finish waits for the multiplier's animation, because it reads the
  // multiplied reward.
  if (earned && Choose()) rewardBlock->AddAdRewardMultiplier({this, [this] { Finish().Forget(); }});
}

Task<> LevelCompletedUIA::Finish() {
  bossCup->Finish();
  auto race = As<Parameters>(WindowParameters());
  const RewardBlockLevelCompleted::Parameters& reward = race->rewardBlockData;
  const int before = reward.CurrencyBefore();
  // The block's reward includes every multiplier so far, while the collected money is added as it
  // is. With 1000 before, a reward of 100, a car bonus of 2, an ad factor of 2 and 50 collected,
  // it counts from 1000 to 1000 + 400 + 50 = 1450.
  co_await CountUp(before, before + rewardBlock->GetCurrentCurrencyReward() + reward.collectedCurrency);
  race->onFinish();
}

}  // namespace Ortavia::Velodash
