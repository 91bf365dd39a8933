/*
 * Leads from the end of a race through the results, an interstitial, the bar toward the next item
 * and the chests, and then completes. A screen gets the next step as its callback, and
 * ShowScreenOr gets a step to go on with when the screen can't come. CountRace books the race
 * either on the LevelCompleted event or, where a retry is possible, in ShowProgress; barStep_
 * tells whether that has happened. Callbacks may arrive after Stop, so the main steps ask
 * IsStopped before they go on.
 */
#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"

#include "Sources/game/BattlePass/UI/BattlePassScreenUI.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Level/AfterRaceInterstitialHandler.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedRewardPopup.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Screens/UnlockChestScreenUI.h"
#include "Sources/game/Screens/UnlockProgressScreenUI.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"

using namespace engine;

namespace Ortavia::Velodash {

using Flow = CompletedRaceLevelUIScreenFlow;

static const RewardsAndProgressionData& Rules() {
  return ParametersOf<RewardsAndProgressionGameParameters>()->data;
}

void Flow::Show() {
  // Made before the results open, since they may lead straight to GoOnToProgress, which uses the
  // handler without a check.
  _adHandler = New<AfterRaceInterstitialHandler>();
  // Who may retry decides later whether the race counts.
  if (!Rules().UseRetryButtonForCommonLevel)
    waitingForCount_ = The::LevelEvents()->LevelCompleted.Subscribe({this, [this](bool) { CountRace(); }});
  ShowResults();
  if (BattlePassManager::IsBattlePassEnabled() || data_->isDailyChalengeActive)
    The::EventManager()->EventStartScreenShowProcessed() += Bind<&Flow::OnStartScreenShown>(Keep(this));
}

void Flow::StopWaitingForStartScreen() {
  The::EventManager()->EventStartScreenShowProcessed() -= Bind<&Flow::OnStartScreenShown>(this);
}

// Reached through Stop, not through Complete. A flow that ended by itself therefore keeps its
// start screen subscription until OnStartScreenShown removes it.
void Flow::Hide() {
  StopWaitingForStartScreen();
  waitingForCount_ = {};
  if (auto ad = std::exchange(_adHandler, nullptr)) ad->Dispose();
}

// ---- How it ended ----

void Flow::ShowResults() {
  // The tracker calls back once, so it is set up anew whenever the results open, also when they
  // return after the battle pass.
  WaitUntilHiding({&TypeOf<BattlePassScreenUI>()}, Bind<&Flow::OnBattlePassClosed>(this));
  auto fill = [this](LevelCompletedScreenBase::Parameters& parameters) {
    parameters.placeInRace = data_->playerCarPlaceInRace;
    parameters.bossActive = data_->isBossesWasUnlockedBeforeCompletionOfLastLevel;
    // Places count from 1 and a smaller one is better: with a limit of 3, third place passes and
    // fourth doesn't.
    parameters.wonBossCup = data_->playerCarPlaceInRace <= BossFightHelper::MaxPlayerPlaceToGetBossCup();
    parameters.bossCupCount = BossFightHelper::CurrentCupsCount();
    parameters.onFinish = Bind<&Flow::OnNext>(this);
    parameters.onRetry = Bind<&Flow::OnRetry>(this);
  };
  const ELevelCompletedUI look = Rules().LevelCompletedUI;
  // Money from the secret boxes is in the profile already, but must not show before they open:
  // 1200 in the profile with 200 in boxes is shown as 1000.
  const int currency = The::PlayerProfile()->CurrencyAmount() - data_->currencyInSecretBoxes;
  if (look == ELevelCompletedUI::Base) {
    auto parameters = New<LevelCompletedUI::Parameters>();
    fill(*parameters);
    parameters->totalCurrencyWithReward = currency;
    parameters->currencyReward = data_->playerCurrencyReward;
    parameters->collectedCurrency = data_->collectedCurrency;
    parameters->playerBattlePassExperienceInCommonRaceAmount =
        data_->playerBattlePassExperienceInCommonRaceAmount;
    // Left out on the second showing. OnBattlePassClosed opens the results again where a retry is
    // possible, so an unavailable battle pass could otherwise send the two methods round in a
    // circle.
    if (!battlePassWasShown_) parameters->onBattlePassUnavailable = Bind<&Flow::OnBattlePassClosed>(this);
    return ShowScreenOr<LevelCompletedUI>(parameters, Bind<&Flow::OnNext>(this));
  }
  // The remaining looks share these parameters; which screen takes them is decided at the end.
  auto parameters = New<LevelCompletedUIA::Parameters>();
  fill(*parameters);
  parameters->rewardBlockData = {.totalCurrencyWithReward = currency,
                                 .currencyReward = data_->playerCurrencyReward,
                                 .collectedCurrency = data_->collectedCurrency,
                                 .currencyAdsMultiplier = data_->currenyRewardMultiplierFactorByAD,
                                 .rewardHandler = data_->raceRewardHandler};
  parameters->isCarBonusActive = data_->isCarBonusActive;
  parameters->carBonusCurrencyMultiplier = data_->carBonusCurrencyMultiplier;
  parameters->carBonusScoreMultiplier = data_->carBonusScoreMultiplier;
  parameters->isDailyChalengeActive = data_->isDailyChalengeActive;
  if (look == ELevelCompletedUI::WithBonusMeter)
    return ShowScreenOr<LevelCompletedBonusMeterUI>(parameters, Bind<&Flow::OnNext>(this));
  if (look != ELevelCompletedUI::New)
    LogError(Format("Unknown look of the results: {0}. New is shown.", int(look)));
  ShowScreenOr<LevelCompletedUIA>(parameters, Bind<&Flow::OnNext>(this));
}

void Flow::OnBattlePassClosed() {
  if (IsStopped()) return;
  // Without a retry button there is nothing left to choose, so the results are over. With one they
  // come back, because the player still has to pick between going on and trying again.
  if (!Rules().UseRetryButtonForCommonLevel) return GoOnToProgress();
  battlePassWasShown_ = true;
  ShowResults();
}

void Flow::OnNext() {
  if (IsStopped()) return;
  // Who may retry decides only now whether this race counts.
  if (Rules().UseRetryButtonForCommonLevel)
    The::LevelChanger()->OnLevelCompleted(data_->isPlayerWon, data_->playerCarPlaceInRace);
  // Raised for every look but Base, and after the LevelChanger has been told of the race where
  // that happens here.
  if (Rules().LevelCompletedUI != ELevelCompletedUI::Base)
    The::LevelEvents()->LevelCompleteRewardCalculated.Invoke();
  GoOnToProgress();
}

// Goes on through the same steps as OnNext, but doesn't report the race to the LevelChanger.
void Flow::OnRetry() {
  if (IsStopped()) return;
  BossFightHelper::OnCommonLevelRetryWasSelected();
  // The data is held by reference, so any other flow that was given the same object sees the
  // change and has no new boss to present.
  data_->bossJustUnlocked = false;
  GoOnToProgress();
}

// ---- What it leads to ----

void Flow::GoOnToProgress() {
  // Must come first: a battle pass that hides later would otherwise call OnBattlePassClosed and
  // start this part of the chain a second time.
  StopWaiting();
  _adHandler->ShowAnd(Bind<&Flow::ShowProgress>(this)).Forget();
}

/// An item that the player didn't take comes after all others.
static void PutBehind(EUnlockableItemType itemType, int itemId, int lastPriority) {
  PlayerProfile& profile = *The::PlayerProfile();
  // If the highest priority is 7, this item gets 8. The override lives in the profile, so it is
  // saved at once.
  profile.UnlockableItemsUnlockPriorityOverridesData().AddItemUnlockPriorityOverride(itemType, itemId,
                                                                                     lastPriority + 1);
  profile.Save();
}

/// As soon as the race counts, so that who ends the game on the results keeps his step and his chests.
void Flow::CountRace() {
  // Dropped before anything is booked, so that a later LevelCompleted event can't count this race
  // again.
  waitingForCount_ = {};
  ProgressUnlockGameData& bar = The::PlayerProfile()->UnlockProgress();
  // ShowProgress draws the bar from this step and not from the profile, since the two may differ
  // from here on. If the bar goes from 0.75 to 1, the profile is set back to 0.75 while barStep_
  // keeps the 1; the progress screen empties the bar when it finishes.
  barStep_ = UnlockProgressHelper::ProceedUnlockable(bar);
  // A full bar is used up only when its prize was offered.
  if (barStep_->nextProgress == 1) bar.SetCurrentProgress(barStep_->startProgress);
  ChestUnlockGameData& chests = The::PlayerProfile()->UnlockChest();
  isTimeToChest_ = UnlockChestHelper::ProceedUnlockable(chests);
  // Who hasn't opened one when he ends the game finds them after his next race.
  if (isTimeToChest_) chests.SinceLastOpenCounter = Rules().ChestOpenLevelCount;
  The::PlayerProfile()->Save();
}

void Flow::ShowProgress() {
  if (IsStopped()) return;
  // Where a retry is possible nothing listens for LevelCompleted, so the race is booked here. If
  // the event did its work, barStep_ is set and nothing is counted twice.
  if (!barStep_) CountRace();
  UnlockProgressHelper::Step step = *barStep_;
  if (step.rewardItem) step.rewardItem = UnlockProgressHelper::GetNextRewardItem();  // he may have it by now
  if (!step.rewardItem) return ShowChests();
  // The same test as in CountRace, and the two must agree: there it keeps the old progress in the
  // profile, here it decides whether OnFinish empties the bar.
  const bool isFull = step.nextProgress == 1;
  // Then it is full after the next race.
  if (isFull && The::ViewTriggerService()->IsExplanationDue()) return ShowChests();
  // A bar that merely grows isn't counted as an appearance, so it doesn't use up the room that
  // ShowChests asks for through MayOneMoreAppear.
  if (isFull) The::ViewTriggerService()->CountAppeared();
  auto parameters = New<UnlockProgressScreenUI::Parameters>();
  parameters->itemType = step.rewardItem->ItemType;
  parameters->itemId = step.rewardItem->ItemID;
  parameters->startProgress = step.startProgress;
  parameters->finishProgress = step.nextProgress;
  parameters->OnAdsWatched = {this, [](EUnlockableItemType itemType, int itemId) {
                                UnlockCommonHelper::ReceiveItem(itemType, itemId, EUnlockSource::Progress,
                                                                EItemUnlockCurrencySource::Ads);
                              }};
  parameters->OnSkipped = {
      this, [](EUnlockableItemType itemType, int itemId) {
        PutBehind(itemType, itemId, UnlockCommonHelper::GetMaxUnlockPriorityOfProgressUnlockableItems(true));
      }};
  // A full bar is emptied whether the item was taken or skipped, because in both cases it was
  // offered.
  parameters->OnFinish = {this, [this, isFull] {
                            if (isFull) {
                              The::PlayerProfile()->UnlockProgress().SetCurrentProgress(0);
                              The::PlayerProfile()->Save();
                            }
                            ShowChests();
                          }};
  // If the screen can't come, OnFinish is bypassed. A full bar then isn't emptied and keeps the
  // progress from before this race, so the prize isn't lost.
  ShowScreenOr<UnlockProgressScreenUI>(parameters, Bind<&Flow::ShowChests>(this));
}

static void GiveFromChest(const ChestReward& reward, EItemUnlockCurrencySource paidWith) {
  PlayerProfile& profile = *The::PlayerProfile();
  // Replaces the whole record, so every field except OpenedBefore returns to its default.
  // OpenedBefore is passed to GetSortedRewards the next time chests are offered.
  profile.UnlockChest() = {.OpenedBefore = true};
  if (reward.Type == EChestRewardType::Item) {
    UnlockCommonHelper::ReceiveItem(reward.ItemType, reward.ItemID, EUnlockSource::Chest, paidWith);
  } else {
    profile.AddCurrency(reward.CurrencyAmount, ECurrencyIncomeSource::Chest, -1);
  }
}

void Flow::ShowChests() {
  if (IsStopped()) return;
  // They wait for a race after which nothing else is given or explained.
  const UnlockChestHelper::Prizes prizes =
      isTimeToChest_ && The::ViewTriggerService()->MayOneMoreAppear()
          ? UnlockChestHelper::GetSortedRewards(The::PlayerProfile()->UnlockChest().OpenedBefore, 3)
          : UnlockChestHelper::Prizes();
  // Empty prizes stand both for chests that have to wait and for nothing left to win, so one test
  // covers both. The counter isn't reset on this way out.
  if (!prizes.itemReward) return Complete();
  The::ViewTriggerService()->CountAppeared();
  auto parameters = New<UnlockChestScreenUI::Parameters>();
  // onFinish captures these copies and not the parameters, which would otherwise hold a reference
  // to themselves through their own callback.
  const EUnlockableItemType itemType = parameters->itemType = prizes.itemReward->ItemType;
  const int itemId = parameters->itemId = prizes.itemReward->ItemID;
  parameters->rewardList = prizes.all;
  parameters->onRewarded = Bind<&GiveFromChest>();
  parameters->onFinish = {this, [this, itemType, itemId] {
                            // Needed besides GiveFromChest, which runs on a reward: a player who
                            // leaves without one has been offered the chests too, and waits for
                            // the next ones from zero.
                            The::PlayerProfile()->UnlockChest().SinceLastOpenCounter = 0;
                            The::PlayerProfile()->Save();
                            // Asked at the end, when it is settled whether the main prize was won.
                            // If it wasn't, it moves behind the other chest items.
                            if (!UnlockCommonHelper::IsReceived(itemType, itemId))
                              PutBehind(itemType, itemId,
                                        UnlockCommonHelper::GetMaxUnlockPriorityOfChestUnlockableItems(true));
                            Complete();
                          }};
  ShowScreenOr<UnlockChestScreenUI>(parameters, Bind<&Flow::Complete>(this));
}

// ---- When the next level is there ----

void Flow::OnStartScreenShown() {
  // The popup belongs to one race, while start screens come again and again. This also ends the
  // event's hold on the flow.
  StopWaitingForStartScreen();
  // One of the two is enough: no experience and a score of 40 still bring the popup, while zero
  // for both ends here.
  if (data_->playerBattlePassExperienceInCommonRaceAmount <= 0 && data_->playerRaceScoreAmount <= 0) return;
  const auto ladder = ILeaderboardsService::Current();
  if (!ladder || !ladder->Online()) return;
  auto parameters = New<LevelCompletedRewardPopup::Parameters>();
  parameters->battlePassExperience = data_->playerBattlePassExperienceInCommonRaceAmount;
  parameters->raceScore = data_->playerRaceScoreAmount;
  The::UIController()->ShowPopup<LevelCompletedRewardPopup>(EPopupShowingContexts::StartScreen, parameters);
}

}  // namespace Ortavia::Velodash
