/*
 * Runs a level whose goal is a number of killed zombies. Race events report the kills and the
 * finish; kills are counted in the model of the screen, which is the one place where the count is
 * held. Whether zombies show blood is also kept there and is applied to those present at the start
 * and to those added later. The subscriptions made at the start are dropped when the level is
 * cleared.
 */
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"

#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/Zombies/ZombieObstacleInteractionBehaviour.h"
#include "Sources/game/SpecialLevels/Zombies/ZombiesOnLevel.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

ZombieModeLevel::ZombieModeLevel(Ref<SpecialLevelConfig> config)
    : SpecialLevel(std::move(config)),
      zombieGameModeParameters(specialLevelConfig->ModeParameters<ZombieGameModeParameters>()),
      gameModeScreenUIModel(
          New<ZombieModeGameScreenUI::Model>(zombieGameModeParameters->NumberOfZombiesToKill())) {
  gameModeScreenUIModel->ZombiesBloodEnabled = zombieGameModeParameters->ZombiesBloodEnabled();
}

void ZombieModeLevel::ExecuteOnStart() {
  listens_.To<&ZombieModeLevel::OnZombieKilled>(The::RaceEvents()->ZombieKilled, this);
  listens_.To<&ZombieModeLevel::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
  listens_.To<&ZombieModeLevel::OnZombieAdded>(ZombiesOnLevel::Instance()->ZombieAdded, this);
  // ZombieAdded tells of new zombies, so those already on the level are handled here.
  ShowBloodOnAll();
  The::UIController()->ChangeScreenUITo<ZombieModeGameScreenUI>(gameModeScreenUIModel);
}

void ZombieModeLevel::DebugToggleZombiesBlood() {
  gameModeScreenUIModel->ZombiesBloodEnabled = !gameModeScreenUIModel->ZombiesBloodEnabled;
  ShowBloodOnAll();
}

void ZombieModeLevel::ShowBloodOnAll() {
  for (const auto& zombie : ZombiesOnLevel::Instance()->ZombieObstacleInteractionBehaviours()) {
    OnZombieAdded(zombie);
  }
}
void ZombieModeLevel::OnZombieAdded(const Ref<ZombieObstacleInteractionBehaviour>& zombie) {
  if (gameModeScreenUIModel->ZombiesBloodEnabled) {
    zombie->EnableBloodVFX();
  } else {
    zombie->DisableBloodVFX();
  }
}

void ZombieModeLevel::OnZombieKilled() {
  // Kills after the level is completed, by the goal or by the finish, no longer count.
  if (IsCompleted()) return;
  gameModeScreenUIModel->SetKilledZombiesCount(KilledZombiesCount() + 1);
  // With a goal of 3 and 2 killed, this kill leaves 0 and completes the level.
  if (gameModeScreenUIModel->LeftZombiesToKillCount() == 0) OnLevelGoalCompleted();
}

void ZombieModeLevel::OnLevelClearing() {
  SpecialLevel::OnLevelClearing();
  listens_.Clear();
}

}  // namespace Ortavia::Velodash
