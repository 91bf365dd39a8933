// Plays clips on an object and what lies below it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Clip.h"
#include "engine/core/Map.h"
#include "engine/reflection/MemberPath.h"
#include "engine/scene/Component.h"

namespace engine {

/// The states of an animator, and when one leads to another.
class AnimatorController : public Asset {
 public:
  struct State {
    Ref<Clip> clip;  // none: everything stays as it is
    float speed = 1;
  };
  struct Transition {
    std::string from;  // empty: from any state
    std::string to;
    // A trigger or a boolean; "!name": a boolean that is off; "name=2": a whole number; empty: at the clip's
    // end.
    std::string when;
  };
  Map<std::string, State> states;
  std::vector<Transition> transitions;  // the first that holds
  std::string start;                    // empty: the first state

  REFLECTED(AnimatorController);
};

class Animator : public Component {
 public:
  Ref<AnimatorController> controller;
  float speed = 1;
  bool unscaledTime = false;

  /// What the game keeps instead of a name. Equal in every run.
  static int Hash(std::string_view name);

  /// From its start, or from a share of its length. Seen at the animators' turn in this frame, or at Update.
  /// An unknown state is logged and changes nothing.
  void Play(int state, float normalizedTime = 0);
  void Play(std::string_view state, float normalizedTime = 0) { Play(Hash(state), normalizedTime); }
  /// For calls of content: "@Door.PlayState(Open)".
  void PlayState(std::string state) { Play(state); }
  /// Goes on by so much now; 0 shows the state and takes transitions.
  void Update(float seconds);

  void SetTrigger(int name);
  void SetTrigger(std::string_view name) { SetTrigger(Hash(name)); }
  void ResetTrigger(int name);
  void SetBool(int name, bool value);
  void SetBool(std::string_view name, bool value) { SetBool(Hash(name), value); }
  bool GetBool(int name) const;
  void SetFloat(int name, float value) { numbers_[name] = value; }
  float GetFloat(int name) const;
  void SetInteger(int name, int value) { numbers_[name] = float(value); }
  void SetInteger(std::string_view name, int value) { SetInteger(Hash(name), value); }
  int GetInteger(int name) const { return int(GetFloat(name)); }

  struct StateInfo {
    int hash = 0;
    std::string name;
    float normalizedTime = 0;  // grows beyond 1 when it loops, or has ended
    float length = 0;
    bool loop = false;
  };
  StateInfo Current() const;

 protected:
  void Activated() override;
  void Deactivated() override;

 private:
  friend class Animators;
  struct BoundTrack {
    const Clip::Track* track;
    Ref<SceneObject> object;  // for "active"
    Ref<Component> component;
    MemberPath member;
    const TypeInfo* type = nullptr;
    std::optional<int> number;  // one of the animator's own
  };

  void Enter(const std::string& name, float normalizedTime);
  void Bind(const Clip& clip);
  void Show();
  void RaiseEvents(double from, double to);
  bool TakeTransition();
  bool Holds(const std::string& condition);

  std::string state_;
  const AnimatorController::State* playing_ = nullptr;
  double time_ = 0, raisedTo_ = -1;  // in the state, in seconds; events up to there were raised
  bool updating_ = false, isBound_ = false;
  std::vector<BoundTrack> tracks_;
  Map<int, bool> triggers_, booleans_;
  Map<int, float> numbers_;

  REFLECTED(Animator);
};

}  // namespace engine
