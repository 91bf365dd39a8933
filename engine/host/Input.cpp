/*
 * Turns a queue of changes into touches, keys and wheel that stand still for a frame. Press, Move,
 * PressKey and the others only append to the queue. BeginFrame first ages what the last frame
 * left, then applies changes from the front until one has to wait. That one holds back all behind
 * it, so nothing overtakes and the order of input is kept.
 */
#include "engine/host/Input.h"

#include <algorithm>
#include <deque>
#include <set>

#include "engine/core/Static.h"

namespace engine {

namespace {

struct Change {
  enum class Kind { Press, Move, Release, Cancel, Key, KeyUp, Wheel };
  Kind kind;
  int id = 0;
  Vec2 position{0};
  Typed typed;
  float notches = 0;
};

struct State {
  std::deque<Change> coming;
  std::vector<Touch> touches;
  std::vector<Typed> keys;
  // Lasts over frames until the key is released, while `keys` is emptied in each frame.
  std::set<Key> down;
  Vec2 position{0};
  float wheel = 0;
  bool hasMouse = false;
};
Static<State> state;

bool IsOver(const Touch& touch) {
  return touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled;
}

/// False when it has to wait for the next frame: a quick tap would be over before anybody saw it.
bool Apply(const Change& change) {
  auto& touches = state->touches;
  if (change.kind == Change::Kind::Key) {
    state->keys.push_back(change.typed);
    // Typed text carries the default key, Back, so without this check every letter would hold Back
    // down.
    if (change.typed.text.empty()) state->down.insert(change.typed.key);
    return true;
  }
  if (change.kind == Change::Kind::KeyUp) {
    state->down.erase(change.typed.key);
    return true;
  }
  if (change.kind == Change::Kind::Wheel) {
    state->wheel += change.notches;
    return true;
  }
  if (change.kind == Change::Kind::Cancel) {
    // A touch that began in this frame is to be seen as Began first, so the whole cancel waits for
    // the next one.
    if (std::ranges::count(touches, Touch::Phase::Began, &Touch::phase) > 0) return false;
    for (Touch& touch : touches) {
      if (!IsOver(touch)) touch.phase = Touch::Phase::Cancelled;
    }
    return true;
  }

  // An ended touch stays in the list until the next BeginFrame. A new press with its id finds it
  // here and waits below, so no two touches share an id.
  auto touch = std::ranges::find(touches, change.id, &Touch::id);
  if (touch == touches.end()) {
    if (change.kind == Change::Kind::Press) touches.push_back({.id = change.id, .position = change.position});
    // A move without a touch is the mouse hovering. While others touch, it is dropped, as the
    // position belongs to the first of them.
    if (change.kind == Change::Kind::Move && touches.empty()) {
      state->position = change.position;
      state->hasMouse = true;
    }
    return true;
  }
  // Press and release in one frame: the first frame shows Began and the release waits, the second
  // shows Ended, and in the third the touch is gone.
  if (touch->phase == Touch::Phase::Began || IsOver(*touch)) return false;
  if (change.kind == Change::Kind::Release) {
    touch->phase = Touch::Phase::Ended;
  } else if (change.position != touch->position) {
    // Several moves in a frame add up: from x 10 to 14 and on to 20 gives a delta of 10.
    touch->delta += change.position - touch->position;
    touch->position = change.position;
    touch->phase = Touch::Phase::Moved;
  }
  return true;
}

}  // namespace

void Input::BeginFrame() {
  // Before the loop below, which would turn ended touches into resting ones that never leave.
  std::erase_if(state->touches, IsOver);
  for (Touch& touch : state->touches) {
    touch.phase = Touch::Phase::Resting;
    touch.delta = Vec2(0);
  }
  state->keys.clear();
  state->wheel = 0;
  while (!state->coming.empty() && Apply(state->coming.front())) state->coming.pop_front();
  // With no touch left the last position stays. When the first finger goes, the next oldest takes
  // over and the position jumps to it.
  if (!state->touches.empty()) state->position = state->touches.front().position;
}

const std::vector<Touch>& Input::Touches() { return state->touches; }
// With no touches all_of is true, so nothing is held.
bool Input::IsHeld() { return !std::ranges::all_of(state->touches, IsOver); }
bool Input::HasMouse() { return state->hasMouse; }
Vec2 Input::Position() { return state->position; }

bool Input::WentDown(Key key) {
  return std::ranges::any_of(state->keys,
                             [&](const Typed& typed) { return typed.text.empty() && typed.key == key; });
}
const std::vector<Typed>& Input::Keys() { return state->keys; }
bool Input::IsDown(Key key) { return state->down.contains(key); }
float Input::Wheel() { return state->wheel; }
// IsDown() still answers for held keys, as `down` isn't touched.
void Input::TakeKeys() { state->keys.clear(); }

void Input::Press(Vec2 position, int id) {
  state->coming.push_back({.kind = Change::Kind::Press, .id = id, .position = position});
}
void Input::Move(Vec2 position, int id) {
  state->coming.push_back({.kind = Change::Kind::Move, .id = id, .position = position});
}
void Input::Release(int id) { state->coming.push_back({.kind = Change::Kind::Release, .id = id}); }
void Input::CancelTouches() { state->coming.push_back({.kind = Change::Kind::Cancel}); }
void Input::PressKey(Key key, bool shift) {
  state->coming.push_back({.kind = Change::Kind::Key, .typed = {.key = key, .shift = shift}});
}
void Input::ReleaseKey(Key key) {
  state->coming.push_back({.kind = Change::Kind::KeyUp, .typed = {.key = key}});
}
void Input::Type(std::string text) {
  // An empty text would count as a key press, and that of Back.
  if (!text.empty()) state->coming.push_back({.kind = Change::Kind::Key, .typed = {.text = std::move(text)}});
}
void Input::Turn(float notches) {
  state->coming.push_back({.kind = Change::Kind::Wheel, .notches = notches});
}

}  // namespace engine
