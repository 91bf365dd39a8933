// What comes between the start button and the race.
#pragma once

#include <vector>

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/Callback.h"

namespace Ortavia::Velodash {

class ILevelStartupAction {
 public:
  virtual int Priority() const = 0;
  virtual void Execute(const engine::Action<>& completionCallback) = 0;
  virtual void StopExecution() = 0;

 protected:
  ~ILevelStartupAction() = default;
};

/// The highest priority first; equal ones in the order in which they came.
class LevelStartupActionsQueue final : public Singleton<LevelStartupActionsQueue> {
 public:
  void AddAction(const engine::Ref<ILevelStartupAction>& action);
  void RemoveAction(const engine::Ref<ILevelStartupAction>& action);
  void ExecuteStartupActions(engine::Action<> completionCallback);
  void StopActionsExecution();

 private:
  void ExecuteNextAction();
  void OnActionCompleted();
  std::vector<engine::Ref<ILevelStartupAction>> levelStartupActions;
  engine::Action<> actionsExecutionCompletionCallback;
  int indexOfCurrentlyExecutingAction = -1;  // -1: none
};

}  // namespace Ortavia::Velodash
