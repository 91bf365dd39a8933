/*
 * Leads the player through the screens after a boss race. A victory goes from the reward screen to
 * the boss map; a defeat shows one of two screens, from which he retries or passes the boss. These
 * paths meet in End(), which lets the ad handler have its turn and then completes the flow.
 * Callbacks may come after the flow was stopped, so the steps test IsStopped() before they act.
 */
#include "Sources/game/Level/CompletedBossLevelUIScreenFlow.h"

#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/Level/AfterRaceInterstitialHandler.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Screens/BossLevelCompletedUI.h"
#include "Sources/game/Screens/BossLevelFailedUI.h"
#include "Sources/game/Screens/BossMapScreenUI.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/core/Format.h"

using namespace engine;

namespace Ortavia::Velodash {

using Flow = CompletedBossLevelUIScreenFlow;

void Flow::Show() {
  _adHandler = New<AfterRaceInterstitialHandler>();
  if (data_->isPlayerWon) {
    ShowVictory();
  } else {
    ShowDefeat();
  }
}

void Flow::Hide() {
  // The field is emptied before the handler is disposed of, so a second call finds nothing to do.
  if (auto ad = std::exchange(_adHandler, nullptr)) ad->Dispose();
}

// ---- Won ----

void Flow::ShowVictory() {
  // Set up before the screen is shown, so that its hiding can't be missed.
  WaitUntilHiding({&TypeOf<BattlePassScreenUI>(), &TypeOf<BossLevelCompletedUI>()},
                  Bind<&Flow::ShowMap>(this));
  auto parameters = New<BossLevelCompletedUI::Parameters>();
  const Wallet& wallet = *The::Wallet();
  // The progress already stands at the next boss, so the beaten one is a step back. After the last
  // boss that gives 0 - 1 = -1, which GetBossParameters() would reject, so the index is converted
  // first.
  parameters->boss = BossFightHelper::GetBossParameters(
      BossMapScreenUI::GetBossIndexFromRelativeToCurrentIndex(BossFightHelper::CurrentBossIndex() - 1));
  // The reward is in the wallet already. What the secret boxes gave is taken off the total: 1000
  // with 200 from boxes shows as 800.
  parameters->totalCurrencyWithReward = wallet.CurrencyAmount() - data_->currencyInSecretBoxes;
  parameters->currencyReward = data_->currencyReward;
  parameters->collectedCurrency = data_->collectedCurrency;
  parameters->totalPremiumCurrencyWithReward = wallet.PremiumCurrencyAmount();
  parameters->premiumCurrencyReward = data_->premiumCurrencyReward;
  parameters->premiumCurrencyRewardMultiplier = data_->bossPremiumAdsMultipier;
  parameters->battlePassExperience = data_->battlePassExperience;
  parameters->onPremiumAdsWatched = Bind<&Flow::GiveAdBonus>(this);
  parameters->onBattlePassUnavailable = Bind<&Flow::ShowMap>(this);
  ShowScreenOr<BossLevelCompletedUI>(parameters, parameters->onBattlePassUnavailable);
}

void Flow::GiveAdBonus() {
  Wallet& wallet = *The::Wallet();
  // The single reward was granted before, so only the difference is added: a multiplier of 3 on
  // 100 adds 200. At the default of 1 nothing is added.
  const int more = data_->bossPremiumAdsMultipier - 1;
  wallet.AddCurrency(data_->currencyReward * more, ECurrencyIncomeSource::LevelCompletionRewardedAdBonus, -1);
  wallet.AddPremiumCurrency(data_->premiumCurrencyReward * more,
                            EPremiumCurrencyIncomeSource::LevelCompletionRewardedAdBonus);
}

void Flow::ShowMap() {
  if (IsStopped()) return;
  // The map can be reached by the wait or by the reward screen's callback. Ending the wait keeps a
  // later hiding from opening it again.
  StopWaiting();
  auto parameters = New<BossMapScreenUI::Parameters>();
  parameters->defeatedBossIndex = BossFightHelper::CurrentBossIndex() - 1;
  parameters->UnlockAnimationCompleted = Bind<&Flow::End>(this);
  ShowScreenOr<BossMapScreenUI>(parameters, parameters->UnlockAnimationCompleted);
}

// ---- Lost ----

void Flow::ShowDefeat() {
  if (data_->bossFailMode == EBossFailMode::NoReward) {
    auto parameters = New<BossLevelFailedUINoReward::Parameters>();
    parameters->retry = Bind<&Flow::OnRetry>(this);
    parameters->cancel = Bind<&Flow::OnCancelled>(this);
    parameters->isNearLoss = data_->isNearLoss;
    return ShowScreenOr<BossLevelFailedUINoReward>(parameters, Bind<&Flow::End>(this));
  }
  // An unknown mode is logged but still gets a screen, as without one nothing would lead to End().
  if (data_->bossFailMode != EBossFailMode::WithReward)
    LogError(Format("Unknown BossFailMode: {0}. WithReward is shown.", int(data_->bossFailMode)));
  auto parameters = New<BossLevelFailedUI::Parameters>();
  parameters->retry = Bind<&Flow::OnRetry>(this);
  parameters->skipped = Bind<&Flow::OnSkipped>(this);
  parameters->isNearLoss = data_->isNearLoss;
  ShowScreenOr<BossLevelFailedUI>(parameters, Bind<&Flow::End>(this));
}

void Flow::OnRetry() {
  if (IsStopped()) return;
  // True stands for another try, false for giving up. Progress isn't touched here, so the same
  // boss remains the current one.
  The::LevelEvents()->BossFailedAction.Invoke(true);
  End();
}
void Flow::OnSkipped() {
  if (IsStopped()) return;
  The::LevelEvents()->BossFailedAction.Invoke(false);
  The::LevelEvents()->BossLevelSkipped.Invoke();
  PassBoss();
}
void Flow::OnCancelled() {
  if (IsStopped()) return;
  The::LevelEvents()->BossFailedAction.Invoke(false);
  PassBoss();
}
void Flow::PassBoss() {
  // Passing him counts like a win: the cups go back to 0, the total grows and the next boss
  // becomes current. LevelChanger is told after that.
  BossFightHelper::CompleteBossLevel();
  The::LevelChanger()->OnLevelCompleted(true, 0);
  End();
}

void Flow::End() {
  StopWaiting();
  // The stop is tested before the handler is used, because Hide() takes it away.
  if (!IsStopped()) _adHandler->ShowAnd(Bind<&Flow::Complete>(this)).Forget();
}

}  // namespace Ortavia::Velodash
