#include "Sources/game/Level/Level.h"

#include "Sources/Common/Animations/AnimationsTracker.h"
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Actors/Car/CarsRepulsionResolver.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Camera/CameraEffects.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/GameUtils.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelStartupActionsQueue.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "Sources/game/Track/RoadSlicesMap.h"

using namespace engine;

namespace Ortavia::Velodash {

void Level::Start(const Ref<LevelConfig>& levelConfig) {
  ClearCurrentLevelIfAny();
  *current_ = New<RaceModeLevel>(levelConfig);
  Ref<Level>(*current_)->Start();
}

void Level::ClearCurrentLevelIfAny() {
  Ref<Level> level = *current_;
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
  Ref<Level> self = this;
  *current_ = nullptr;
  OnLevelClearing();
  The::EventManager()->LevelCleared.Invoke();
}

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
  isStarted_ = true;
}

void Level::OnLevelClearing() {
  if (auto screens = std::exchange(CompletedLevelUIScreenFlowStopHandler, nullptr)) screens->Stop();
  GetUpdater(EUpdateLayer::Gameplay)->Clear();
  The::CameraAnimator()->ClearCameraBehaviourAndStopAllBehaviourBlendingAnimations();
}

void Level::StartCompleteLevelUIScreenFlow(const Ref<CompletedLevelUIScreenFlow>& flow) {
  CompletedLevelUIScreenFlowStopHandler = flow;
  flow->Start(Bind<&Level::OnCompletedLevelUIScreenFlowCompleted>(this));
}

void Level::OnCompletedLevelUIScreenFlowCompleted() {
  CompletedLevelUIScreenFlowStopHandler = nullptr;
  The::LevelSetupUtility()->PerformLevelTransition(true, false);
}

}  // namespace Ortavia::Velodash
