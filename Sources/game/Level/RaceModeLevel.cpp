/*
 * Runs one race from its start to the screens that follow it. Start prepares the drive, opens the
 * race screen, raises RaceStarted and applies the boosters, and PlayerFinished leads through
 * EndDrive to Complete. Complete takes the branch for a boss or for a common race; each fills a
 * data object, works out the rewards and starts a queue of screens. After that come the level
 * changer, where it is to be told, and the listeners of LevelCompleted.
 */
#include "Sources/game/Level/RaceModeLevel.h"

#include <algorithm>

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterDefinitionExtensions.h"
#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraByAspectSettings.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Camera/RaceModeCameraBehavioursController.h"
#include "Sources/game/Collectables/SecretBox/SecretBoxManager.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/CompletedBossLevelUIScreenFlow.h"
#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/OpenSecretBoxUIScreenFlow.h"
#include "Sources/game/Level/OpenThursdayJackpotUIScreenFlow.h"
#include "Sources/game/Level/RaceRewardHandler.h"
#include "Sources/game/LiveOpsEvents/CarBonus/LiveOpsEventCarBonus.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/Parameters/API/ConfigsHolder.h"
#include "Sources/game/Parameters/BattlePassParameters.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/RaceScoreDataProvider.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/PrioritiesManager/ViewTriggerService.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

RaceModeLevel::RaceModeLevel(Ref<LevelConfig> levelConfig)
    : levelConfig(std::move(levelConfig)),
      _secretBoxManager(New<SecretBoxManager>(New<SecretBoxStateManager>(BankOf<ConfigSecretBox>()))) {}

int RaceModeLevel::LapsNumber() const { return levelConfig->lapsNumber; }

void RaceModeLevel::Start() {
  Level::Start();
  PrepareDrive();
  // Listens before RaceStarted goes out, so that no finish is missed; OnLevelClearing ends it.
  listens_.To<&RaceModeLevel::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
  ShowRaceScreen();
  The::RaceEvents()->RaceStarted.Invoke();
  The::InputController()->SetInputModule<PlayerCarControlInputModule>();
  ApplyBoosters();
  raceModeCameraBehavioursController->OnRaceStarted();
}

void RaceModeLevel::ApplyBoosters() {
  BoostersChargesGameData& charges = The::PlayerProfile()->BoostersChargesData();
  for (const auto& definition : The::BoostersParameters()->m_BoosterDefinitions) {
    if (!definition->IsBoosterEnabled() || !definition->IsActivatedAutomaticallyOnLevelStart()) continue;
    // The smaller of the two limits: with 3 charges allowed and 2 owned, 2 are used, and with none
    // owned the booster is passed over.
    const int used = std::min(definition->NumberOfChargesAllowedToUsePerLevel(),
                              charges.GetBoosterChargesAmount(definition->BoosterType()));
    if (used <= 0) continue;
    auto booster = BoosterDefinitionExtensions::GetBoosterImplementationFor(definition, The::PlayerCar());
    if (booster) booster->ActivateBooster(used);
  }
}

void RaceModeLevel::ShowRaceScreen() {
  auto parameters = New<RaceModeScreenUI::Parameters>();
  parameters->totalCarsNumber = int(GameUtils::GetAllCarsInRace().size());
  parameters->totalLapsNumber = LapsNumber();
  // The level number is left out only in a race against a boss that has more than one lap.
  parameters->showLevelNumberIndicator = !BossFightHelper::IsBossLevel() || LapsNumber() == 1;
  The::UIController()->ChangeScreenUITo(RaceModeScreenUI::TypeNow(), parameters);
}

// Complete is handed over as a callback, so EndDrive decides when it runs.
void RaceModeLevel::OnPlayerFinished() { EndDrive(Bind<&RaceModeLevel::Complete>(this)); }

void RaceModeLevel::Complete() {
  LeaveDrive();
  // The rewards may already prepare the next race against a boss.
  const bool isBossLevel = BossFightHelper::IsBossLevel();
  // A common race counts as won in any place; against a boss only the first place does.
  const bool isPlayerWon = !isBossLevel || PlayerCarPlaceInRace() == 1;
  if (isBossLevel) {
    OnBossLevelCompleted(isPlayerWon);
  } else {
    OnCommonRaceLevelCompleted(isPlayerWon);
  }
  // With the retry button in use for common levels, the level changer isn't told of a common race
  // here. A boss race is reported whatever the setting.
  if (isBossLevel || !ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel)
    The::LevelChanger()->OnLevelCompleted(isPlayerWon, PlayerCarPlaceInRace());
  // Before others ask whether they may come, and after the race has counted.
  if (hasCaughtPrize_) The::ViewTriggerService()->CountAppeared();
  The::LevelEvents()->LevelCompleted.Invoke(isPlayerWon);
}

int RaceModeLevel::GetCurrencyRewardAmountInCommonRace(int place) {
  return ValueOfPlace(ParametersOf<RewardsAndProgressionGameParameters>()->data.CurrencyRewardByPlayerPlace,
                      place);
}

void RaceModeLevel::OnCommonRaceLevelCompleted(bool isPlayerWon) {
  auto data = New<CompletedRaceLevelUIScreenFlow::Data>();
  const int place = data->playerCarPlaceInRace = PlayerCarPlaceInRace();
  data->isPlayerWon = isPlayerWon;
  data->currenyRewardMultiplierFactorByAD = levelConfig->currencyAdsMultipier;
  data->isDailyChalengeActive = RaceScoreDataProvider::IsUnlocked();
  if (data->isDailyChalengeActive)
    data->playerRaceScoreAmount = RaceScoreDataProvider::GetScoreForRacePlace(place);
  const int experience =
      ValueOfPlace(ParametersOf<BattlePassParameters>()->data.PassXpRewardsLevelFinish, place);
  // The result gets the experience only if the battle pass accepted it; otherwise the field keeps
  // its default.
  if (The::PlayerProfile()->BattlePassData().AddBattlePassExperience(
          experience, EBattlePassExpIncomeSource::LevelComplete))
    data->playerBattlePassExperienceInCommonRaceAmount = experience;
  // The order matters. The state of the bosses is noted before this race is reported, and
  // IsReadyToBoss is asked after it, so that this very race can make the boss ready.
  // PrepareForBossLevel comes last, as it may change what the questions above would answer.
  data->isBossesWasUnlockedBeforeCompletionOfLastLevel = BossFightHelper::IsBossesMechanicsUnlocked();
  if (data->isBossesWasUnlockedBeforeCompletionOfLastLevel) BossFightHelper::OnCommonLevelCompleted(place);
  data->bossJustUnlocked = BossFightHelper::IsReadyToBoss();
  if (data->bossJustUnlocked) BossFightHelper::PrepareForBossLevel();
  data->playerCurrencyReward = GetCurrencyRewardAmountInCommonRace(place);
  data->collectedCurrency = CollectedCurrency();
  using LiveOpsEvents::LiveOpsEventCarBonus;
  if (const auto bonus = ActiveLiveOpsEvent<LiveOpsEventCarBonus>(LiveOpsEventCarBonus::id)) {
    data->carBonusCurrencyMultiplier = bonus->GetCurrentCashMultiplier();
    data->carBonusScoreMultiplier = bonus->GetCurrentPointsMultiplier();
    // One multiplier above 1 is enough, and then both are handed on: with 2 for currency and 1 for
    // score, AddCurrency gets 2 and AddStars gets 1. Otherwise both get -1.
    data->isCarBonusActive = data->carBonusCurrencyMultiplier > 1 || data->carBonusScoreMultiplier > 1;
  }
  auto rewards = New<RaceRewardHandler>(RaceScoreDataProvider::IsRecordOfTheDayActive(),
                                        RaceScoreDataProvider::IsLeaderboardActive());
  // The reward for the place and what was picked up go in as one sum, so 100 and 30 become 130
  // under a single multiplier.
  rewards->AddCurrency(data->playerCurrencyReward + data->collectedCurrency,
                       data->isCarBonusActive ? data->carBonusCurrencyMultiplier : -1);
  rewards->AddStars(data->playerRaceScoreAmount, data->isCarBonusActive ? data->carBonusScoreMultiplier : -1);
  data->raceRewardHandler = rewards;
  StartCompleteLevelUIScreenFlowWithSecretBox(New<CompletedRaceLevelUIScreenFlow>(data), data);
}

void RaceModeLevel::OnBossLevelCompleted(bool isPlayerWon) {
  PlayerProfile& profile = *The::PlayerProfile();
  auto data = New<CompletedBossLevelUIScreenFlow::Data>();
  data->bossPremiumAdsMultipier = levelConfig->bossPremiumAdsMultipier;
  data->bossFailMode = ParametersOf<RewardsAndProgressionGameParameters>()->data.BossFailMode;
  data->isPlayerWon = isPlayerWon;
  constexpr float near = 1;  // second: he was right ahead
  // Up to and including one second counts: 0.8 s behind is near, 1.3 s isn't. The result of the
  // race isn't looked at, so the flag means a loss only together with isPlayerWon.
  data->isNearLoss = CarsRaceDataUpdateSystem()->SecondsBehindWinner() <= near;
  data->collectedCurrency = CollectedCurrency();
  // Paid straight into the profile, whether the race was won or lost, and not through a
  // RaceRewardHandler as in a common race.
  profile.AddCurrency(data->collectedCurrency, ECurrencyIncomeSource::LevelCompletion, -1);
  // A won race counts as an attempt, too. The sum stops at the largest value instead of
  // overflowing.
  BossFightHelper::SetCurrentAttemptCount(SaturatingSum(BossFightHelper::CurrentAttemptCount(), 1));
  if (isPlayerWon) {
    const int experience = ParametersOf<BattlePassParameters>()->data.PassXpRewardBossLevelFinish;
    if (profile.BattlePassData().AddBattlePassExperience(experience,
                                                         EBattlePassExpIncomeSource::LevelComplete))
      data->battlePassExperience = experience;
    // Both rewards are read before CompleteBossLevel, which may change what BossFightHelper knows
    // about the current boss.
    data->currencyReward = BossFightHelper::CurrencyReward();
    data->premiumCurrencyReward = BossFightHelper::PremiumCurrencyReward();
    profile.AddCurrency(data->currencyReward, ECurrencyIncomeSource::BossLevelWin, -1);
    profile.AddPremiumCurrency(data->premiumCurrencyReward, EPremiumCurrencyIncomeSource::BossLevelWin);
    BossFightHelper::CompleteBossLevel();
  } else {
    // A lost race has changed the profile as well, through the collected currency.
    profile.Save();
  }
  StartCompleteLevelUIScreenFlowWithSecretBox(New<CompletedBossLevelUIScreenFlow>(data), data);
}

// Both branches end here. The screens come in this order: results, jackpot, secret boxes, car
// upgrade.
void RaceModeLevel::StartCompleteLevelUIScreenFlowWithSecretBox(
    const Ref<CompletedLevelUIScreenFlow>& results,
    const Ref<CompletedLevelCarUpgradeUIScreenFlow::Data>& data) {
  auto queue = New<QueueUIScreenFlow>();
  queue->Enqueue(results);
  // The boxes grant their rewards while the queue is built, in the constructors of their flows.
  // The difference in the balance is therefore what they held: 500 before and 650 after means 150.
  // Any other change of currency between the two readings would be counted as theirs.
  const int before = The::PlayerProfile()->CurrencyAmount();
  BuildSecretBoxQueue(*queue);
  // Filled in before the upgrade flow is made from the data and before the queue starts.
  data->currencyInSecretBoxes = The::PlayerProfile()->CurrencyAmount() - before;
  queue->Enqueue(New<CompletedLevelCarUpgradeUIScreenFlow>(data));
  StartCompleteLevelUIScreenFlow(queue);
}

void RaceModeLevel::BuildSecretBoxQueue(QueueUIScreenFlow& queue) {
  const auto jackpot = LiveOpsEvents::LiveOpsEventThursdayJackpot::Current();
  // Asked before GetNextReward is called below, since taking the rewards may change the count.
  // Complete reads the flag once the queue has been started.
  hasCaughtPrize_ = _secretBoxManager->SecretBoxCount() > 0 || (jackpot && jackpot->SpinsCount() > 0);
  if (jackpot && jackpot->SpinsCount() > 0) queue.Enqueue(New<OpenThursdayJackpotUIScreenFlow>(jackpot));
  std::vector<Ref<OpenSecretBoxUIScreenFlow>> boxes;
  // An empty list of rewards means that no box is left, so a race without boxes adds no screen
  // here.
  for (auto rewards = _secretBoxManager->GetNextReward(); !rewards.empty();
       rewards = _secretBoxManager->GetNextReward()) {
    // Each new box is announced to those before it and only then joins them. Of three boxes, the
    // first learns of the rewards in the second and third, the second of those in the third, and
    // the last of none.
    for (const auto& earlier : boxes) earlier->OpensBefore(rewards);
    queue.Enqueue(boxes.emplace_back(New<OpenSecretBoxUIScreenFlow>(rewards)));
  }
}

void RaceModeLevel::OnLevelClearing() {
  Level::OnLevelClearing();
  // From here on a PlayerFinished event no longer completes this level.
  listens_.Clear();
}

}  // namespace Ortavia::Velodash
