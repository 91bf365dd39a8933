/*
 * Keeps at most one level current and takes it from its start to its clearing. A start request
 * makes a level object of the fitting kind, ends whatever was running, publishes the new one as
 * current and then starts it. The player's drive goes through PrepareDrive, EndDrive and
 * LeaveDrive, and after it the result screens run until they ask for the next level transition.
 * Listeners, tutorial, cameras and result screens belong to the level object and are given up when
 * it is cleared, whatever stage it has reached.
 */
#include "Sources/game/Level/Level.h"

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"
#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraByAspectSettings.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Camera/RaceModeCameraBehavioursController.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/GameDifficulty.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelStartupActionsQueue.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Screens/GameplayScreen/IdleStateTutorialActivator.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using namespace engine;

namespace Ortavia::Velodash {

EGameDifficultyLevel Level::Difficulty() const {
  return The::GameDifficulty() ? The::GameDifficulty()->SelectedDifficultyLevel()
                               : EGameDifficultyLevel::Normal;
}

void Level::Start(const Ref<LevelConfig>& levelConfig) { Begin(New<RaceModeLevel>(levelConfig)); }

void Level::Start(const Ref<SpecialLevelConfig>& level) {
  switch (level->gameMode) {
    case EGameModeType::Zombies:
      return Begin(New<ZombieModeLevel>(level));
    case EGameModeType::MilitaryBase:
      return Begin(New<MilitaryBaseModeLevel>(level));
  }
  // Thrown before Begin is reached, so a mission of an unknown mode leaves the running level as it
  // is.
  throw RangeError(Format("special level {0} has no game mode", level->ID()));
}

// The old level is cleared first because Clear unsets the shared current pointer and would
// otherwise wipe the newcomer. The new one is set before its Start, so that code run from there
// already finds it through Current().
void Level::Begin(const Ref<Level>& level) {
  ClearCurrentLevelIfAny();
  *current_ = level;
  level->Start();
}

void Level::ClearCurrentLevelIfAny() {
  const Ref<Level> level = Current();
  if (!level) return;
  The::AnimationsTracker()->Reset();
  The::InputController()->SetIdleInputModule();
  GetUpdater(EUpdateLayer::Animations)->Clear();
  The::CameraAnimator()->StopAnimation();
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  LevelStartupActionsQueue::Instance()->StopActionsExecution();
  level->Clear();
}

void Level::Clear() {
  // Unsetting the current pointer may drop the last reference to this level, so `self` keeps it
  // alive until the LevelCleared listeners have run. They already find Current() unset.
  Ref<Level> self = this;
  *current_ = nullptr;
  OnLevelClearing();
  The::LevelEvents()->LevelCleared.Invoke();
}

// Needs a loaded track: its road map, start and finish go into the race data system, together with
// the cars that are in the race at this moment. The number of laps comes from the subclass.
void Level::Start() {
  if (auto blur = The::CameraMotionBlurController())
    blur->SetParameters(The::CameraParameters().MotionBlurParameters);
  Velodash::LevelPrefabConfig& level = *Velodash::LevelPrefabConfig::Current();
  _carsRaceDataUpdateSystem = New<Velodash::CarsRaceDataUpdateSystem>(
      GameUtils::GetAllCarsInRace(), *level.RoadSlicesMap(), level.normalizedTrackStartPoint,
      level.normalizedTrackFinishPoint, LapsNumber(), level.IsStartAndFinishMerged());
  _carsRaceDataUpdateSystem->Enable();
  CarsRepulsionResolver::Instance()->PrepareSparks();
  StockMemory();
  listens_.To<&Level::OnCurrencyCollected>(The::RaceEvents()->CurrencyCollected, this);
  isStarted_ = true;
}

// Amounts are summed as fractions and rounded down on reading: 0.5 and 0.75 make 1.25, which gives
// 1, while rounding them one by one would give 0.
int Level::CollectedCurrency() const { return FloorToInt(collectedCurrency_); }

void Level::PrepareDrive() {
  raceModeCameraBehavioursController = New<RaceModeCameraBehavioursController>(
      The::CameraAnimator(), The::CameraParameters(), The::CameraMotionBlurController(), The::PlayerCar(),
      Velodash::LevelPrefabConfig::Current()->RoadSlicesMap());
  The::InputController()->SetIdleInputModule();
  The::InputController()->SetIsActive(true);
  tutorial_ = New<IdleStateTutorialActivator>();
}

void Level::EndDrive(const Action<>& after, bool isAtFinish) {
  if (tutorial_) tutorial_->Stop();
  if (!isAtFinish) {
    The::CameraAnimator()->SetCameraRelativeToTransform(
        The::PlayerCar()->transform(), The::CameraParameters().StartScreenParameters, true, true);
  } else if (auto place = Velodash::LevelPrefabConfig::Current()->m_FinishCameraPositionRef) {
    The::CameraAnimator()->SetupCameraByParameters(place->GetCameraParametersByCurrentAspect(),
                                                   The::CameraParameters().TransitionToFinishPositionTime);
  } else {
    // The drive ends all the same: the camera merely gets no move to the finish, while the input
    // is shut off and `after` is still handed on below.
    LogError("FinishCameraPositionRef is Null!");
  }
  The::InputController()->SetIdleInputModule();
  The::InputController()->SetIsActive(false);
  isCompleted_ = true;
  The::AnimationsTracker()->CallActionWhenAllAnimationsCompleted(after);
}

void Level::LeaveDrive() {
  DisposeCameras();
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  The::InputController()->SetIdleInputModule();
}

// The exchange empties the member before disposing, so a second call does nothing. LeaveDrive and
// OnLevelClearing both come here, often for the same cameras.
void Level::DisposeCameras() {
  if (auto cameras = std::exchange(raceModeCameraBehavioursController, nullptr)) cameras->Dispose();
}

// May come at any stage: what was never made or is already gone is null and skipped. Members are
// emptied before Stop is called, so nothing that runs inside it finds them still set.
void Level::OnLevelClearing() {
  listens_.Clear();
  if (auto screens = std::exchange(CompletedLevelUIScreenFlowStopHandler, nullptr)) screens->Stop();
  if (auto tutorial = std::exchange(tutorial_, nullptr)) tutorial->Stop();
  GetUpdater(EUpdateLayer::Gameplay)->Clear();
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
  DisposeCameras();
}

/// Whoever comes back from another window when the race ends would else never see his results: a screen that
/// is asked for while others change is dropped.
static Task<> StartWhenScreensRest(Ref<CompletedLevelUIScreenFlow> flow, Action<> completed) {
  auto rest = [] { return The::UIController()->ScreenTransitionState() == EScreenTransitionState::None; };
  if (!rest()) co_await Until(rest);
  // The level may have been cleared during the wait. OnLevelClearing has then stopped the flow,
  // and its screens must not open over whatever came next.
  if (!flow->IsStopped()) flow->Start(completed);
}

void Level::StartCompleteLevelUIScreenFlow(const Ref<CompletedLevelUIScreenFlow>& flow) {
  // Set before the wait begins, so that clearing the level can stop a flow that hasn't started
  // yet.
  CompletedLevelUIScreenFlowStopHandler = flow;
  StartWhenScreensRest(flow, Bind<&Level::OnCompletedLevelUIScreenFlowCompleted>(this)).Forget();
}

void Level::OnCompletedLevelUIScreenFlowCompleted() {
  // Dropped before the transition, which may clear this level: a flow that has completed needs no
  // Stop.
  CompletedLevelUIScreenFlowStopHandler = nullptr;
  The::LevelSetupUtility()->PerformLevelTransition(true, false);
}

}  // namespace Ortavia::Velodash
