/*
 * Plays the states of a controller on an object. Once a frame RunAll hands the time step to the
 * active animators; Update then moves the clock, writes the tracks' values, raises the events
 * passed and takes at most one transition. Entering a state merely resets the clock: its tracks
 * are bound to objects and members when it is first shown. Events can call back into the animator,
 * so after them the code checks whether the state is still the same.
 */
#include "engine/animation/Animator.h"

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/core/Strings.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/json/General.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// All that are active, in the order in which they became so.
class Animators {
 public:
  std::vector<Animator*> active;

  static void RunAll();
};
static Static<Animators> animators;
static const bool hooked = FrameLoop::On(Phase::Animators, &Animators::RunAll);

void Animators::RunAll() {
  std::vector<Ref<Animator>> now(animators->active.begin(), animators->active.end());  // events close windows
  for (const Ref<Animator>& animator : now) {
    // An event of an animator earlier in the copy may have ended this one or switched it off.
    if (!animator || !animator->IsActiveAndEnabled()) continue;
    try {
      animator->Update(animator->unscaledTime ? Time::UnscaledStep() : Time::Step());
    } catch (...) {
      // Caught inside the loop, so that one failing event doesn't stop the animators after it.
      LogException(std::current_exception());
    }
  }
}

// A state that Play chose while the object was inactive is kept; otherwise the start state is
// entered, or the map's first if none is named.
void Animator::Activated() {
  animators->active.push_back(this);
  if (!controller || controller->states.empty()) return;
  if (!playing_) Enter(controller->start.empty() ? controller->states.begin()->first : controller->start, 0);
}

void Animator::Deactivated() {
  std::erase(animators->active, this);
  // Whoever shows it again finds it at its beginning.
  playing_ = nullptr;
  tracks_.clear();
  // Booleans and numbers stay, so conditions built on them still hold when the object is shown
  // again.
  triggers_.clear();
}

// FNV-1a over the bytes. They are read as unsigned, so a name beyond ASCII gives the same number
// whether char is signed or not.
int Animator::Hash(std::string_view name) {
  uint32_t hash = 2166136261u;
  for (unsigned char c : name) hash = (hash ^ c) * 16777619u;
  return int(hash);
}

// Compares the hash of each state's name in turn, so if two names shared a hash, the first in the
// map would be entered.
void Animator::Play(int state, float normalizedTime) {
  if (controller) {
    for (const auto& [name, unused] : controller->states) {
      if (Hash(name) == state) return Enter(name, normalizedTime);
    }
  }
  LogWarning("an animator has no such state: " + sceneObject().Path());
}

void Animator::Enter(const std::string& name, float normalizedTime) {
  const AnimatorController::State* state = controller->states.TryGet(name);
  if (!state) {
    LogWarning("an animator has no state " + name + ": " + sceneObject().Path());
    return;
  }
  state_ = name;
  playing_ = state;
  tracks_.clear();
  // An event at time 0 must lie after raisedTo_ to be raised, hence -1 and not 0.
  time_ = 0, raisedTo_ = -1;
  isBound_ = false;
  if (!state->clip) return;
  time_ = normalizedTime * state->clip->Length();
  // Events up to the entry point count as raised. In a clip of 2 seconds entered at 0.5, time_ is
  // 1 and an event at 1 stays silent.
  if (normalizedTime > 0) raisedTo_ = time_;
}

/// "Top/Card.CanvasGroup.alpha": the object, one of its components, a member. "active" is the object's own.
void Animator::Bind(const Clip& clip) {
  // The bound tracks point into clip.tracks, so they are valid while that list is unchanged. A
  // track whose target isn't found is logged and left out; the others still play.
  for (const Clip::Track& track : clip.tracks) {
    std::string_view rest = track.member;
    auto takeStep = [&] {
      std::string_view step = rest.substr(0, rest.find('.'));
      // The step and its dot are removed; without a dot the minimum keeps this within the text.
      // "Card.CanvasGroup.alpha" yields "Card" and leaves "CanvasGroup.alpha".
      rest.remove_prefix(std::min(step.size() + 1, rest.size()));
      return step;
    };
    auto componentOf = [](SceneObject& object, std::string_view type) -> Ref<Component> {
      for (const Ref<Component>& component : object.Components()) {
        if (component && TypeOf(*component.object()).Is(type)) return component;
      }
      return {};
    };
    std::string_view step = takeStep();
    if (step == "Number") {
      tracks_.push_back({&track, {}, {}, MemberPath(""), nullptr, Hash(rest)});
      continue;
    }
    Ref<SceneObject> object = &sceneObject();
    Ref<Component> component;
    // The first step is tried as a component of the animator's own object, then as a path below
    // it. A component therefore wins over a child of the same name.
    if (rest.empty() || !(component = componentOf(*object, step))) {
      if (Transform* below = transform().Find(step); below && !rest.empty()) {
        object = &below->sceneObject();
        step = takeStep();
        component = componentOf(*object, step);
      }
    }
    // Reached with the own object for "active" and with the child for "Card.active", whose second
    // step was taken above.
    if (step == "active" && rest.empty()) {
      tracks_.push_back({&track, object, {}, MemberPath(""), nullptr, {}});
      continue;
    }
    try {
      if (!component) throw KeyError("nothing there");
      MemberPath member{rest};
      const TypeInfo& type = member.TypeIn(PlaceOf(*component.object()));
      tracks_.push_back({&track, object, component, std::move(member), &type, {}});
    } catch (const Error& error) {
      LogWarning(clip.Address() + " moves " + track.member + " below " + sceneObject().Path() +
                 ", but: " + error.what());
    }
  }
}

void Animator::Show() {
  if (!playing_ || !playing_->clip) return;
  const Clip& clip = *playing_->clip;
  // Not before: a physics step that plays a state asks for no memory.
  if (!std::exchange(isBound_, true)) Bind(clip);
  double length = clip.Length();
  // A looping clip of 2 seconds at time 5 shows second 1; one that doesn't loop stays at its end.
  float time = float(clip.loop && length > 0 ? std::fmod(time_, length) : std::min(time_, length));
  for (BoundTrack& bound : tracks_) {
    Clip::Key key = bound.track->At(time);
    if (bound.number) {
      numbers_[*bound.number] = key.value.x;
      continue;
    }
    if (!bound.type) {
      // Compared first, so that SetActive is called at a change and not in each frame.
      if (bound.object && bound.object->ActiveSelf() != (key.value.x >= 0.5f)) {
        bound.object->SetActive(key.value.x >= 0.5f);
      }
      continue;
    }
    if (!bound.component) continue;
    Place owner = PlaceOf(*bound.component.object());
    // A single number fills all parts: a scale keyed as 0.9 becomes 0.9 on every axis.
    Vec4 v = key.size == 1 ? Vec4(key.value.x) : key.value;
    const TypeInfo* type = bound.type;
    if (type == &TypeOf<float>()) {
      bound.member.Write(owner, &v.x);
    } else if (type == &TypeOf<Vec2>() || type == &TypeOf<Vec3>() || type == &TypeOf<Vec4>()) {
      bound.member.Write(owner, &v);  // they begin alike
    } else if (type == &TypeOf<Color>()) {
      Color color{v.x, v.y, v.z, v.w};
      bound.member.Write(owner, &color);
    } else if (type == &TypeOf<Quat>()) {
      // Keys hold Euler angles, already mixed as plain numbers, so a track can turn further than
      // half a circle.
      Quat turn = Euler(Vec3(v));
      bound.member.Write(owner, &turn);
    } else if (type == &TypeOf<bool>()) {
      bool on = v.x >= 0.5f;
      bound.member.Write(owner, &on);
    } else {
      // Remaining types are set from the rounded number, and the member is written only if
      // SetWhole accepts the type.
      Box whole(*type);
      if (SetWhole(whole.place(), RoundToInt(v.x))) bound.member.Write(owner, whole.place().address);
    }
  }
}

void Animator::Update(float seconds) {
  // playing_ is tested first: were updating_ set before that return, nothing would clear it. The
  // guard below clears it even when an event throws.
  if (!playing_ || std::exchange(updating_, true)) return;  // a clip's event may ask for an update
  struct Done {
    bool& updating;
    ~Done() { updating = false; }
  } done{updating_};
  const AnimatorController::State* state = playing_;
  time_ += double(seconds) * speed * state->speed;
  Show();
  RaiseEvents(raisedTo_, time_);  // also those at the end of a clip that leads on to another
  // An event may have begun another state or switched the object off; the old state's transitions
  // must not apply then.
  if (playing_ && playing_ == state && TakeTransition()) {
    Show();
    // The new state is at 0 and raisedTo_ at -1, so its events at time 0 are raised in this same
    // update.
    RaiseEvents(raisedTo_, time_);
  }
}

// Raises events later than from and up to to. In a looping clip of 2 seconds, going from 1.5 to
// 4.5 raises an event at 0.5 twice, at 2.5 and at 4.5.
void Animator::RaiseEvents(double from, double to) {
  if (!playing_->clip) return;
  // Held by its own reference, since a called method can change playing_ while the events are
  // walked.
  const Ref<Clip> clip = playing_->clip;
  double length = clip->Length();
  if (!clip->loop || length <= 0) to = std::min(to, length);
  // Set before the calls, so an event that throws isn't raised again by the next update. It never
  // moves back here, even with a negative speed.
  raisedTo_ = std::max(raisedTo_, to);
  double firstLoop = clip->loop && length > 0 && from > 0 ? std::floor(from / length) : 0;
  double lastLoop = clip->loop && length > 0 ? std::floor(to / length) : 0;
  const AnimatorController::State* state = playing_;
  double raisedHere = raisedTo_;
  for (double loop = firstLoop; loop <= lastLoop; ++loop) {
    for (const Clip::Event& event : clip->events) {
      double time = loop * length + event.time;
      if (time <= from || time > to) continue;
      std::vector<Ref<Component>> components = sceneObject().Components();
      bool heard = false;
      for (const Ref<Component>& component : components) {
        if (!component) continue;
        const MethodInfo* method = TypeOf(*component.object()).Method(event.method);
        if (!method) continue;
        heard = true;
        if (method->parameters.empty()) {
          Call(*component.object(), event.method);
        } else {
          std::string text = event.argument;
          // The argument's text is converted to the type of the method's first parameter.
          Box argument(method->parameters[0]());
          json::ReadInto(argument.place(), text);
          void* arguments[] = {argument.place().address};
          Call(*component.object(), event.method, arguments);
        }
      }
      if (!heard)
        LogWarning(clip->Address() + " calls " + event.method + ", which nothing on " + Name() + " has");
      // The call may have ended this object, or begun another state.
      if (!IsActiveAndEnabled() || playing_ != state || raisedTo_ != raisedHere) return;
    }
  }
}

// ---- Transitions ----

void Animator::SetTrigger(int name) { triggers_[name] = true; }
// A set trigger waits until a transition uses it, this clears it or the animator is deactivated.
void Animator::ResetTrigger(int name) { triggers_[name] = false; }
void Animator::SetBool(int name, bool value) { booleans_[name] = value; }
bool Animator::GetBool(int name) const {
  const bool* value = booleans_.TryGet(name);
  return value && *value;
}
// A number nobody has set reads as 0, so a condition such as "stride=0" holds from the beginning.
float Animator::GetFloat(int name) const {
  const float* value = numbers_.TryGet(name);
  return value ? *value : 0;
}

bool Animator::Holds(const std::string& condition) {
  // Without a clip this holds at once. time_ isn't wrapped, so a looping clip meets it after its
  // first round.
  if (condition.empty()) return !playing_->clip || time_ >= playing_->clip->Length();
  if (condition.starts_with('!')) return !GetBool(Hash(std::string_view(condition).substr(1)));
  if (size_t equals = condition.find('='); equals != std::string::npos) {
    std::string_view text = condition;
    return GetInteger(Hash(text.substr(0, equals))) == TryParse<int>(text.substr(equals + 1));
  }
  int name = Hash(condition);
  if (bool* trigger = triggers_.TryGet(name); trigger && *trigger) {
    *trigger = false;  // it served
    return true;
  }
  return GetBool(name);
}

bool Animator::TakeTransition() {
  for (const AnimatorController::Transition& transition : controller->transitions) {
    // A transition from any state is passed over in its own target, which it would otherwise
    // restart again and again.
    bool here = transition.from.empty() ? state_ != transition.to : transition.from == state_;
    // The state is checked first, because Holds uses up a trigger that another transition may be
    // waiting for.
    if (here && Holds(transition.when)) {
      Enter(transition.to, 0);
      return true;
    }
  }
  return false;
}

Animator::StateInfo Animator::Current() const {
  if (!playing_) return {};
  StateInfo info{.hash = Hash(state_), .name = state_};
  if (!playing_->clip) return info;
  info.length = playing_->clip->Length();
  info.loop = playing_->clip->loop;
  // A clip of no length counts as finished, with 1, while a state without a clip reports 0.
  info.normalizedTime = info.length > 0 ? float(time_ / info.length) : 1;
  return info;
}

REFLECT_PUBLIC(AnimatorController::State) {
  FIELD(clip);
  FIELD(speed);
}
REFLECT_PUBLIC(AnimatorController::Transition) {
  FIELD(from);
  FIELD(to);
  FIELD(when);
}
REFLECT(AnimatorController) {
  BASE(Asset);
  FIELD(states);
  FIELD(transitions);
  FIELD(start);
}
REFLECT(Animator) {
  BASE(Component);
  FIELD(controller);
  FIELD(speed);
  FIELD(unscaledTime);
  METHOD(PlayState);
}

}  // namespace engine
