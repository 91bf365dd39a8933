// Fingers, the mouse and keys: one source for controls and driving.
#pragma once

#include <string>
#include <vector>

#include "engine/core/Maths.h"

namespace engine {

/// A finger on the screen, or the mouse with its button down.
struct Touch {
  enum class Phase { Began, Moved, Resting, Ended, Cancelled };
  int id = 0;        // 0 for the mouse; the lowest free one for a finger
  Vec2 position{0};  // in pixels of Screen
  Vec2 delta{0};     // since the last frame
  Phase phase = Phase::Began;
};

enum class Key {
  Back,
  Space,  // also the right button of the mouse, for what a second finger would press
  Enter,
  Tab,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  SelectAll,
  Copy,
  Cut,
  Paste
};

/// What was typed, in its order: a key, or else a piece of text.
struct Typed {
  Key key = Key::Back;
  bool shift = false;
  std::string text;
};

/// As it stands in this frame, from its input phase on.
class Input {
 public:
  /// The oldest first. One that ended is seen in that frame and gone in the next; each is seen in at least
  /// two.
  static const std::vector<Touch>& Touches();

  // The first finger, or the mouse.
  static bool IsHeld();
  static Vec2 Position();  // where it is or was last
  static bool HasMouse();  // one has moved without its button down

  static bool WentDown(Key key);  // in this frame; Back is the Escape key
  static bool IsDown(Key key);
  static const std::vector<Typed>& Keys();
  static float Wheel();  // notches away from the player
  /// Nobody else sees the keys of this frame: for what covers the game.
  static void TakeKeys();

  // What the window puts in, and tests likewise. It is seen from the next frame on.
  static void Press(Vec2 position, int id = 0);
  static void Move(Vec2 position, int id = 0);
  static void Release(int id = 0);
  static void CancelTouches();  // as when the application loses the screen
  static void PressKey(Key key, bool shift = false);
  static void ReleaseKey(Key key);
  static void Type(std::string text);
  static void Turn(float notches);

 private:
  friend class FrameLoop;
  static void BeginFrame();
};

}  // namespace engine
