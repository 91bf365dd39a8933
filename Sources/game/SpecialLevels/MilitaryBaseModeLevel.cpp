/*
 * Runs the mission in which a number of targets must be destroyed within one lap. ExecuteOnStart()
 * subscribes to the race events and shows the screen; from then on a destroyed target raises the
 * count in the level and in the screen's model. Reaching the number completes the level, and
 * finishing the lap before that fails it. Clearing the level ends the subscriptions.
 */
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelUIScreenFlows.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelFailedScreenUI.h"
#include "Sources/game/SpecialLevels/Weapons/CarMachineGunWeapon.h"
#include "Sources/game/UI/Windows/Base/UIController.h"

using namespace engine;

namespace Ortavia::Velodash {

// `config` has been moved from by the time the parameters are looked up, so they come from the
// base's member. The config must hold MilitaryBaseGameModeParameters, or the number of targets
// can't be read.
MilitaryBaseModeLevel::MilitaryBaseModeLevel(Ref<SpecialLevelConfig> config)
    : SpecialLevel(std::move(config)),
      militaryBaseGameModeParameters(specialLevelConfig->ModeParameters<MilitaryBaseGameModeParameters>()) {}

int MilitaryBaseModeLevel::NumberOfTargetsToDestroy() const {
  return militaryBaseGameModeParameters->NumberOfTargetsToDestroy();
}

void MilitaryBaseModeLevel::ExecuteOnStart() {
  listens_.To<&MilitaryBaseModeLevel::OnTargetDestroyed>(The::RaceEvents()->MilitaryBaseModeTargetDestroyed,
                                                         this);
  listens_.To<&MilitaryBaseModeLevel::OnPlayerFinished>(The::RaceEvents()->PlayerFinished, this);
  gameModeScreenUIModel = New<MilitaryModeGameScreenUI::Model>(
      NumberOfTargetsToDestroy(), The::PlayerCar()->GetInChildren<CarMachineGunWeapon>(true));
  The::UIController()->ChangeScreenUITo<MilitaryModeGameScreenUI>(gameModeScreenUIModel);
}

void MilitaryBaseModeLevel::OnTargetDestroyed() {
  if (IsCompleted()) return;
  // With 5 targets the fifth makes the count 5, and the goal is reached in the same call.
  gameModeScreenUIModel->SetDestroyedTargetsCount(++destroyedTargetsCount);
  if (destroyedTargetsCount >= NumberOfTargetsToDestroy()) OnLevelGoalCompleted();
}

void MilitaryBaseModeLevel::Fail() {
  SpecialLevel::Fail();
  // 10 targets with 7 destroyed leave 3.
  const int left = NumberOfTargetsToDestroy() - destroyedTargetsCount;
  StartCompleteLevelUIScreenFlow(
      New<FailedSpecialLevelUIScreenFlow>(TypeOf<MilitaryBaseModeLevelFailedScreenUI>(),
                                          FailedSpecialLevelUIScreenFlow::Data{specialLevelConfig, left}));
}

void MilitaryBaseModeLevel::OnLevelClearing() {
  SpecialLevel::OnLevelClearing();
  listens_.Clear();
}

}  // namespace Ortavia::Velodash
