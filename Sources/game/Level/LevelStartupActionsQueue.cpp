/*
 * Keeps a list of actions and runs them one after another, each starting the next through the
 * completion callback it is handed. One index tells which action runs, and both a finished and a
 * stopped run set it back to -1.
 */
#include "Sources/game/Level/LevelStartupActionsQueue.h"

#include <algorithm>

using namespace engine;

namespace Ortavia::Velodash {

void LevelStartupActionsQueue::AddAction(const Ref<ILevelStartupAction>& action) {
  // Looks for the first action of strictly lower priority: with 5, 3, 3 in the list, a new 3 goes
  // to the end and a new 4 before the first 3.
  auto place = std::find_if(levelStartupActions.begin(), levelStartupActions.end(),
                            [&](const auto& other) { return other->Priority() < action->Priority(); });
  levelStartupActions.insert(place, action);
}

void LevelStartupActionsQueue::RemoveAction(const Ref<ILevelStartupAction>& action) {
  std::erase(levelStartupActions, action);
}

void LevelStartupActionsQueue::ExecuteStartupActions(Action<> completionCallback) {
  actionsExecutionCompletionCallback = std::move(completionCallback);
  indexOfCurrentlyExecutingAction = -1;
  ExecuteNextAction();
}

void LevelStartupActionsQueue::ExecuteNextAction() {
  if (++indexOfCurrentlyExecutingAction < int(levelStartupActions.size())) {
    Ref<ILevelStartupAction>(levelStartupActions[size_t(indexOfCurrentlyExecutingAction)])
        ->Execute(Bind<&LevelStartupActionsQueue::OnActionCompleted>(this));
    return;
  }
  indexOfCurrentlyExecutingAction = -1;
  // Emptied before the call, so that the callback may start the queue anew and its new callback
  // stays.
  std::exchange(actionsExecutionCompletionCallback, nullptr)();
}

void LevelStartupActionsQueue::OnActionCompleted() {
  if (indexOfCurrentlyExecutingAction >= 0) ExecuteNextAction();  // else all were stopped meanwhile
}

void LevelStartupActionsQueue::StopActionsExecution() {
  actionsExecutionCompletionCallback = nullptr;
  // Reset before the action is told to stop, so that a completion reported from within
  // StopExecution starts nothing.
  int running = std::exchange(indexOfCurrentlyExecutingAction, -1);
  if (running >= 0 && running < int(levelStartupActions.size())) {
    levelStartupActions[size_t(running)]->StopExecution();
  }
}

}  // namespace Ortavia::Velodash
