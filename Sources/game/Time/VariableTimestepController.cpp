/*
 * Swaps the physics steps on race and level events: a race start brings the defaults that
 * `TimeScaleUtility` holds, and a completed or cleared level brings back the UI values.
 */
#include "Sources/game/Time/VariableTimestepController.h"

#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Time/TimeScaleUtility.h"

namespace Ortavia::Velodash {

VariableTimestepController::VariableTimestepController() {
  The::RaceEvents()->RaceStarted.Subscribe<&VariableTimestepController::OnRaceStarted>(this);
  The::LevelEvents()->LevelCompleted.Subscribe<&VariableTimestepController::OnLevelCompleted>(this);
  The::LevelEvents()->LevelCleared.Subscribe<&VariableTimestepController::SetUiTimestep>(this);
  // No event has arrived yet, so the UI steps are set directly and last until the first race
  // starts.
  SetUiTimestep();
}

void VariableTimestepController::OnRaceStarted() {
  TimeScaleUtility::SetDefaultFixedAndMaxAllowedDeltaTime();
}
void VariableTimestepController::SetUiTimestep() {
  TimeScaleUtility::SetFixedAndMaxAllowedDeltaTime(FixedTimestepInUI, MaxAllowedTimestepInUI);
}

}  // namespace Ortavia::Velodash
