#include "Sources/game/Level/RaceModeLevel.h"

#include <algorithm>

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Boosters/BoosterDefinitionExtensions.h"
#include "Sources/game/Boosters/IBoosterImplementation.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraByAspectSettings.h"
#include "Sources/game/Camera/RaceModeCameraBehavioursController.h"
#include "Sources/game/Collectables/Core/CollectableCurrency.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/AfterRaceInterstitialHandler.h"
#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/Level/CompletedRaceLevelUIScreenFlow.h"
#include "Sources/game/Level/GameUtils.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/GameplayScreen/IdleStateTutorialActivator.h"
#include "Sources/game/UI/Windows/GameplayScreen/RaceModeScreenUI.h"

using namespace engine;

namespace Ortavia::Velodash {

void RaceRewardHandler::AddCurrency(int amount, int multiplier) {
  PlayerProfile& profile = *The::PlayerProfile();
  profile.AddCurrency(amount, ECurrencyIncomeSource::LevelCompletion, multiplier);
  if (_isDailyChallengeActive) {
    profile.AddDailyChallengeCoins(amount, ECurrencyIncomeSource::LevelCompletion, multiplier);
  }
}

void RaceRewardHandler::AddStars(int amount, int multiplier) {
  if (_isDailyChallengeActive) {
    The::PlayerProfile()->AddDailyChallengeStars(amount, ECurrencyIncomeSource::LevelCompletion, multiplier);
  }
}

RaceModeLevel::RaceModeLevel(Ref<LevelConfig> levelConfig)
    : levelConfig(std::move(levelConfig)),
      _collectableCurrencySequenceManager(New<Velodash::CollectableCurrencySequenceManager>()) {}

int RaceModeLevel::LapsNumber() const { return levelConfig->lapsNumber; }

void RaceModeLevel::Start() {
  Level::Start();
  raceModeCameraBehavioursController = New<RaceModeCameraBehavioursController>(
      The::CameraAnimator(), The::CameraParameters(), The::CameraMotionBlurController(), The::PlayerCar(),
      Velodash::LevelPrefabConfig::Current()->RoadSlicesMap());
  The::InputController()->SetIdleInputModule();
  The::InputController()->SetIsActive(true);
  The::EventManager()->PlayerFinished.Subscribe<&RaceModeLevel::OnPlayerFinished>(this);
  The::EventManager()->CurrencyCollected.Subscribe<&RaceModeLevel::OnCurrencyCollected>(this);
  ShowRaceScreen();
  tutorial_ = New<IdleStateTutorialActivator>();
  The::EventManager()->RaceStarted.Invoke();
  The::InputController()->SetInputModule<PlayerCarControlInputModule>();
  ApplyBoosters();
  raceModeCameraBehavioursController->OnRaceStarted();
}

void RaceModeLevel::ApplyBoosters() {
  BoostersChargesGameData& charges = The::PlayerProfile()->BoostersChargesData();
  for (const auto& definition : The::BoostersParameters()->m_BoosterDefinitions) {
    if (!definition->IsBoosterEnabled() || !definition->IsActivatedAutomaticallyOnLevelStart()) continue;
    int held = charges.GetBoosterChargesAmount(definition->BoosterType());
    if (held <= 0) continue;
    auto booster = BoosterDefinitionExtensions::GetBoosterImplementationFor(definition, The::PlayerCar());
    if (booster) booster->ActivateBooster(std::min(definition->NumberOfChargesAllowedToUsePerLevel(), held));
  }
}

void RaceModeLevel::ShowRaceScreen() {
  auto parameters = New<RaceModeScreenUI::Parameters>();
  parameters->totalCarsNumber = int(GameUtils::GetAllCarsInRace().size());
  parameters->totalLapsNumber = LapsNumber();
  The::UIController()->ChangeScreenUITo(RaceModeScreenUI::TypeNow(), parameters);
}

void RaceModeLevel::OnPlayerFinished() {
  if (auto place = Velodash::LevelPrefabConfig::Current()->m_FinishCameraPositionRef) {
    The::CameraAnimator()->SetupCameraByParameters(place->GetCameraParametersByCurrentAspect(),
                                                   The::CameraParameters().TransitionToFinishPositionTime);
  } else {
    LogError("FinishCameraPositionRef is Null!");
  }
  The::InputController()->SetIdleInputModule();
  The::InputController()->SetIsActive(false);
  The::AnimationsTracker()->CallActionWhenAllAnimationsCompleted(Bind<&RaceModeLevel::Complete>(this));
  isCompleted_ = true;
}

void RaceModeLevel::DisposeCameras() {
  if (auto cameras = std::exchange(raceModeCameraBehavioursController, nullptr)) cameras->Dispose();
}

void RaceModeLevel::Complete() {
  DisposeCameras();
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  The::InputController()->SetIdleInputModule();
  bool isPlayerWon = true;  // whoever arrives has
  OnCommonRaceLevelCompleted(isPlayerWon);
  if (!ParametersOf<RewardsAndProgressionGameParameters>()->data.UseRetryButtonForCommonLevel) {
    The::LevelChanger()->OnLevelCompleted(isPlayerWon, PlayerCarPlaceInRace());
  }
  The::EventManager()->LevelCompleted.Invoke(isPlayerWon);
}

int RaceModeLevel::GetCurrencyRewardAmountInCommonRace(int place) {
  const std::vector<int>& rewards =
      ParametersOf<RewardsAndProgressionGameParameters>()->data.CurrencyRewardByPlayerPlace;
  return rewards.empty() ? 0 : rewards[size_t(std::clamp(place - 1, 0, int(rewards.size()) - 1))];
}

void RaceModeLevel::OnCommonRaceLevelCompleted(bool isPlayerWon) {
  int place = PlayerCarPlaceInRace();
  int currency = GetCurrencyRewardAmountInCommonRace(place) + FloorToInt(collectedCurrency_);
  auto rewards = New<RaceRewardHandler>(false, false);
  rewards->AddCurrency(currency, -1);
  auto queue = New<QueueUIScreenFlow>();
  queue->Enqueue(New<CompletedRaceLevelUIScreenFlow>(CompletedRaceLevelUIScreenFlow::Data{
      .playerCarPlaceInRace = place, .isPlayerWon = isPlayerWon, .playerCurrencyReward = currency}));
  queue->Enqueue(New<AfterRaceInterstitialHandler>());
  queue->Enqueue(New<CompletedLevelCarUpgradeUIScreenFlow>(CompletedLevelCarUpgradeUIScreenFlow::Data{}));
  StartCompleteLevelUIScreenFlow(queue);
}

void RaceModeLevel::OnLevelClearing() {
  Level::OnLevelClearing();
  DisposeCameras();
  if (tutorial_) std::exchange(tutorial_, nullptr)->Stop();
  The::EventManager()->PlayerFinished.Unsubscribe<&RaceModeLevel::OnPlayerFinished>(this);
  The::EventManager()->CurrencyCollected.Unsubscribe<&RaceModeLevel::OnCurrencyCollected>(this);
}

}  // namespace Ortavia::Velodash
