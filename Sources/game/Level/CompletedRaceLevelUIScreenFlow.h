// The screens that follow a regular race: how it ended, the bar toward the next item, now and then chests.
#pragma once

#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/RewardItems/RewardQueues.h"

namespace Ortavia::Velodash {

class AfterRaceInterstitialHandler;
class IRaceRewardHandler;

class CompletedRaceLevelUIScreenFlow final : public CompletedLevelUIScreenFlow {
 public:
  struct Data : CompletedLevelCarUpgradeUIScreenFlow::Data {
    int playerCarPlaceInRace = 1;  // from 1
    bool isPlayerWon = true;
    int currenyRewardMultiplierFactorByAD = 2;
    // What was granted already.
    int playerCurrencyReward = 0;  // for the place
    int collectedCurrency = 0;     // on the track
    int playerBattlePassExperienceInCommonRaceAmount = 0;
    int playerRaceScoreAmount = 0;
    engine::Ref<IRaceRewardHandler> raceRewardHandler;  // for what the results add
    bool isBossesWasUnlockedBeforeCompletionOfLastLevel = false;
    bool isCarBonusActive = false;
    int carBonusCurrencyMultiplier = 1, carBonusScoreMultiplier = 1;
    bool isDailyChalengeActive = false;  // the race score counts
  };
  explicit CompletedRaceLevelUIScreenFlow(engine::Ref<Data> data) : data_(std::move(data)) {}

 protected:
  void Show() override;
  void Hide() override;

 private:
  void ShowResults();
  void OnBattlePassClosed();
  void OnNext();
  void OnRetry();
  void GoOnToProgress();
  void CountRace();
  void ShowProgress();
  void ShowChests();
  /// Until then the event alone keeps this flow, which has long been completed.
  void OnStartScreenShown();
  void StopWaitingForStartScreen();

  const engine::Ref<Data> data_;
  bool battlePassWasShown_ = false;
  engine::Subscription waitingForCount_;
  std::optional<UnlockProgressHelper::Step> barStep_;  // what this race added
  bool isTimeToChest_ = false;
  engine::Ref<AfterRaceInterstitialHandler> _adHandler;
};

}  // namespace Ortavia::Velodash
