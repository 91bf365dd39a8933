/*
 * Changes are only queued by ChangeState and NextState; UpdateLocal takes one from the queue, lets
 * Process exit the old state and enter the new, and then updates the current one. A state moves
 * the machine on by EndState, which picks the first ready transition or else the state's default.
 */
#include "Sources/game/Startup/StateMachine.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Time.h"

using engine::Ref;

namespace RiruzuraVozav::MainFSM {

bool BaseFSMState::IsCurrentState() const { return stateMachine.CurrentState() == StateID(); }
void BaseFSMState::EndState() { stateMachine.NextState(); }

void StateMachine::AddState(Ref<BaseFSMState> state) {
  const int id = state->StateID();
  if (!states.emplace(id, std::move(state)).second)
    throw engine::KeyError("there is already a state " + std::to_string(id));
}

Ref<BaseFSMState> StateMachine::TryGetState(int id) const {
  auto found = states.find(id);
  return found == states.end() ? nullptr : found->second;
}

void StateMachine::AddTransition(int state, Ref<ITransition> transition) {
  transitions[state].push_back(std::move(transition));
}

void StateMachine::ChangeState(int toState) {
  // The 0 is queued as well. With 5 still waiting, the machine stands still now, enters 5 in the
  // next frame, and leaves it for 0 in the one after.
  if (toState == 0) previousState = std::exchange(currentState, 0);
  changeState.push_back(toState);
}

void StateMachine::NextState() {
  // A state whose work ends after the machine was stopped doesn't start it again.
  if (currentState == 0) return;
  if (auto ways = transitions.find(currentState); ways != transitions.end()) {
    for (const Ref<ITransition>& transition : ways->second) {
      if (transition->IsReady()) return ChangeState(transition->ToState());
    }
  }
  ChangeState(states.at(currentState)->NextStateID);
}

void StateMachine::UpdateLocal() {
  if (!changeState.empty()) {
    const int toState = changeState.front();
    // Removed before Process, so that a change that throws isn't tried again each frame.
    changeState.pop_front();
    Process(toState);
  }
  if (currentState != 0) states.at(currentState)->Update();
}

void StateMachine::Process(int toState) {
  if (currentState != 0) states.at(currentState)->Exit();
  if (Ref<BaseFSMState> state = TryGetState(toState)) {
    // Set before Enter, because a state may end within it, and NextState then has to start from
    // this one.
    previousState = std::exchange(currentState, toState);
    engine::LogInfo(engine::Format("[StateMachine] Change state from {0} to {1} at {2}", previousState,
                                   currentState, engine::Time::Real()));
    state->Enter();
    OnChangeState();
  } else if (toState != 0) {
    throw engine::KeyError("[StateMachine] We dont have state for key " + std::to_string(toState));
  } else {
    // After ChangeState(0) the current state is 0 already; without the check that 0 would
    // overwrite the previous state.
    if (currentState != 0) previousState = std::exchange(currentState, 0);
    engine::LogInfo("[StateMachine] We set state to 0");
  }
}

void StateMachine::Dispose() {
  for (const auto& [id, state] : states) state->Dispose();
  for (const auto& [id, ways] : transitions) {
    for (const Ref<ITransition>& transition : ways) transition->Dispose();
  }
}

}  // namespace RiruzuraVozav::MainFSM
