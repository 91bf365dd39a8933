/*
 * Takes a mission from its start to its result. Start() prepares the drive and announces the race
 * before the kind of mission sets itself up, and gives the player control after that. An end
 * reported by the kind goes to EndDrive() with Complete() or Fail() as the callback. Both leave
 * the drive and pay out the collected currency through EndMission() before they tell others.
 */
#include "Sources/game/SpecialLevels/SpecialLevel.h"

#include "Sources/game/Actors/Car/PlayerCarActor.h"
#include "Sources/game/Camera/RaceModeCameraBehavioursController.h"
#include "Sources/game/Input/InputController.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/SpecialLevelConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelUIScreenFlows.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"

using namespace engine;

namespace Ortavia::Velodash {

void SpecialLevel::Start() {
  Level::Start();
  PrepareDrive();
  The::RaceEvents()->RaceStarted.Invoke();
  ExecuteOnStart();
  if (specialLevelConfig->carMaxSpeedOverride != 0)
    The::PlayerCar()->SetMaxSpeedOverride(specialLevelConfig->carMaxSpeedOverride);
  The::InputController()->SetInputModule<PlayerCarControlInputModule>();
  raceModeCameraBehavioursController->OnRaceStarted();
}

void SpecialLevel::OnLevelGoalCompleted() {
  if (IsCompleted()) return;
  // The goal can be reached in the middle of the drive, so EndDrive() is also told whether the car
  // has finished the race.
  EndDrive(Bind<&SpecialLevel::Complete>(this),
           CarActorExtensions::GetRaceData(The::PlayerCar())->IsFinished());
}
void SpecialLevel::OnLevelFailed() {
  if (!IsCompleted()) EndDrive(Bind<&SpecialLevel::Fail>(this));
}

void SpecialLevel::EndMission() {
  LeaveDrive();
  The::Wallet()->AddCurrency(CollectedCurrency(), ECurrencyIncomeSource::LevelCompletion, -1);
}

void SpecialLevel::Complete() {
  EndMission();
  The::SpecialLevelsAvailabilityController()->OnDriveEnded(specialLevelConfig->ID());
  The::LevelChanger()->OnLevelCompleted(true, 0);
  The::LevelEvents()->LevelCompleted.Invoke(true);
  // Making the flow already gives the first chest's reward, so this comes after the currency and
  // the record of the drive.
  StartCompleteLevelUIScreenFlow(New<CompletedSpecialLevelUIScreenFlow>(specialLevelConfig));
}

// Leaves out OnDriveEnded(), since the player may still try again; FailedSpecialLevelUIScreenFlow
// reports it when he goes on.
void SpecialLevel::Fail() {
  EndMission();
  The::LevelEvents()->LevelCompleted.Invoke(false);
}

}  // namespace Ortavia::Velodash
