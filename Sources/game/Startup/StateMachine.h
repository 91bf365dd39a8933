// Walks through numbered states, at most one change a frame.
#pragma once

#include <deque>
#include <map>
#include <vector>

#include "engine/core/Callback.h"

namespace RiruzuraVozav::MainFSM {

class StateMachine;

class BaseFSMState : public engine::Object {
 public:
  /// The machine outlives its states. `nextDefaultState` follows when no transition is ready.
  BaseFSMState(StateMachine& stateMachine, int nextDefaultState)
      : NextStateID(nextDefaultState), stateMachine(stateMachine) {}

  const int NextStateID;

  virtual int StateID() const = 0;
  virtual void Enter() = 0;
  virtual void Exit() {}
  virtual void Update() {}  // every frame, from the one in which it was entered
  virtual void Dispose() {}

  bool IsCurrentState() const;

 protected:
  /// Once, when its work is done.
  void EndState();

 private:
  StateMachine& stateMachine;
};

/// A way out of a state that goes before its default.
class ITransition {
 public:
  virtual int ToState() const = 0;
  virtual bool IsReady() = 0;
  virtual void Dispose() {}

 protected:
  ~ITransition() = default;
};

/// State 0 means that it stands still.
class StateMachine {
 public:
  engine::Event<> OnChangeState;

  int CurrentState() const { return currentState; }
  int PreviousState() const { return previousState; }
  int StateCount() const { return int(states.size()); }

  /// KeyError when its number is taken.
  void AddState(engine::Ref<BaseFSMState> state);
  bool RemoveState(const BaseFSMState& state) { return states.erase(state.StateID()) > 0; }
  engine::Ref<BaseFSMState> TryGetState(int id) const;  // unset when there is none
  /// The first one that is ready counts.
  void AddTransition(int state, engine::Ref<ITransition> transition);

  /// In one of the next frames, in the order in which changes were asked for. To 0 also at once, and the old
  /// state isn't exited then.
  void ChangeState(int toState);
  /// Goes on from the current state.
  void NextState();
  /// Once a frame. KeyError for a change to a state that isn't there; the machine then stays where it was.
  void UpdateLocal();
  void Dispose();

 private:
  void Process(int toState);

  std::map<int, engine::Ref<BaseFSMState>> states;
  std::map<int, std::vector<engine::Ref<ITransition>>> transitions;
  std::deque<int> changeState;
  int currentState = 0, previousState = 0;
};

}  // namespace RiruzuraVozav::MainFSM
