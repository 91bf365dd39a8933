#include "Sources/game/Time/VariableTimestepController.h"

#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Time/TimeScaleUtility.h"

namespace Ortavia::Velodash {

VariableTimestepController::VariableTimestepController() {
  engine::Ref<EventManager> events = The::EventManager();
  events->RaceStarted.Subscribe<&VariableTimestepController::OnRaceStarted>(this);
  events->LevelCompleted.Subscribe<&VariableTimestepController::OnLevelCompleted>(this);
  events->LevelCleared.Subscribe<&VariableTimestepController::SetUiTimestep>(this);
  SetUiTimestep();
}

void VariableTimestepController::OnRaceStarted() {
  TimeScaleUtility::SetDefaultFixedAndMaxAllowedDeltaTime();
}
void VariableTimestepController::SetUiTimestep() {
  TimeScaleUtility::SetFixedAndMaxAllowedDeltaTime(FixedTimestepInUI, MaxAllowedTimestepInUI);
}

}  // namespace Ortavia::Velodash
