/*
 * Leads the player from the upgrade of a car to the offer of new ones and on to a newly unlocked
 * boss, leaving out steps that have nothing to show. Closing the offer can lead back to the
 * upgrade, so the two may alternate. The way out is ShowBoss(), which completes the flow at once
 * or after the boss screen.
 */
#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"

#include "Sources/Common/Timers/BaseTimer.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/BossUnlockScreenUI.h"
#include "Sources/game/Screens/CarsOfferScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using namespace engine;

namespace Ortavia::Velodash {

using Flow = CompletedLevelCarUpgradeUIScreenFlow;

void Flow::Show() {
  if (IsStopped()) return;
  const std::optional<int> car = UpgradeCarHelper::SelectCarForSpecUpgrade();
  if (!car) return OfferCars();
  // Kept for OnUpgradeClosed(), which gets no arguments.
  idOfCarSelectedForUpgrade = *car;
  WaitUntilHiding({&TypeOf<UpgradeScreenUI>()}, Bind<&Flow::OnUpgradeClosed>(this));
  auto parameters = New<UpgradeScreenUI::Parameters>();
  parameters->CarID = *car;
  parameters->IsPitstopMode = true;
  ShowScreenOr<UpgradeScreenUI>(parameters, Bind<&Flow::ShowBoss>(this));
  The::LevelEvents()->PitStopStarted.Invoke();
}

void Flow::OnUpgradeClosed() {
  The::LevelEvents()->PitStopFinished.Invoke();
  // New cars are offered only once this one has nothing left to upgrade; otherwise the offer is
  // skipped.
  if (UpgradeCarHelper::IsCarTierAndSpecsFullyUpgraded(idOfCarSelectedForUpgrade)) {
    OfferCars();
  } else {
    ShowBossLater();
  }
}

void Flow::OfferCars() {
  if (IsStopped()) return;
  auto parameters = New<CarsOfferScreenUI::Parameters>();
  parameters->OfferedCars = UnlockCommonHelper::GetLockedCarIdsForShop();
  parameters->Trigger = "race_end";
  if (parameters->OfferedCars.empty()) return ShowBoss();
  WaitUntilHiding({&TypeOf<CarsOfferScreenUI>()}, Bind<&Flow::OnOfferClosed>(this));
  ShowScreenOr<CarsOfferScreenUI>(parameters, Bind<&Flow::ShowBoss>(this));
}

void Flow::OnOfferClosed() {
  // If there is a car to upgrade now, the round starts again with the upgrade screen.
  if (UpgradeCarHelper::GetFirstCarForSpecUpgrade()) {
    Show();
  } else {
    ShowBossLater();
  }
}

/// He comes when the last screen has gone. The way to the next level covers it while it goes: the cars have
/// left the road behind it.
void Flow::ShowBossLater() {
  const float delay = data_->bossJustUnlocked ? 0.15f : 0;
  // Goes through the timer even with a delay of 0. A stop in the meantime is caught in ShowBoss().
  CallActionDelayed(EUpdateLayer::Animations, Bind<&Flow::ShowBoss>(this), delay);
}

void Flow::ShowBoss() {
  // Ends the wait first, since this is also the way on when a screen couldn't be shown.
  StopWaiting();
  if (IsStopped()) return;
  if (!data_->bossJustUnlocked) return Complete();
  auto parameters = New<BossUnlockScreenUI::Parameters>();
  // He is yet to be raced, so the current index is his without a step back.
  parameters->boss = BossFightHelper::CurrentBoss();
  parameters->rewardAmount = BossFightHelper::CurrencyReward();
  parameters->premiumRewardAmount = BossFightHelper::PremiumCurrencyReward();
  parameters->onFinish = Bind<&Flow::Complete>(this);
  ShowScreenOr<BossUnlockScreenUI>(parameters, parameters->onFinish);
}

}  // namespace Ortavia::Velodash
