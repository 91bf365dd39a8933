// Fine physics steps in races, coarse ones everywhere else.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Object.h"

namespace Ortavia::Velodash {

class VariableTimestepController final : public engine::Object {
 public:
  static constexpr float FixedTimestepInUI = 1.f / 30, MaxAllowedTimestepInUI = 0.1f;  // seconds

  VariableTimestepController();

 private:
  void OnRaceStarted();
  void OnLevelCompleted(bool) { SetUiTimestep(); }
  void SetUiTimestep();
};

SERVICE(VariableTimestepController, VariableTimestepController);

}  // namespace Ortavia::Velodash
