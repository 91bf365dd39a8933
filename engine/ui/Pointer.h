// Fingers and the mouse, as the interface feels them.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

namespace engine {

class SceneObject;

struct PointerEvent {
  int finger = 0;
  Vec2 position{0};       // on the screen, from its lower left
  Vec2 pressPosition{0};  // where the finger came down
  Vec2 delta{0};          // since the last event of this finger
  float wheel = 0;        // of a mouse, in steps
  bool dragging = false;
};

// A component that wants to hear of touches derives from what it needs. A touch goes to the topmost graphic
// that takes touches, and from there up to the first object with such a component.
struct IPointerDown {
  virtual void OnPointerDown(const PointerEvent& event) = 0;

 protected:
  ~IPointerDown() = default;
};
struct IPointerUp {  // also when the finger has left, or a drag took over
  virtual void OnPointerUp(const PointerEvent& event) = 0;

 protected:
  ~IPointerUp() = default;
};
struct IPointerEnter {
  virtual void OnPointerEnter(const PointerEvent& event) = 0;

 protected:
  ~IPointerEnter() = default;
};
struct IPointerExit {
  virtual void OnPointerExit(const PointerEvent& event) = 0;

 protected:
  ~IPointerExit() = default;
};
struct IPointerClick {  // down and up on the same object, without a drag of something above it
  virtual void OnPointerClick(const PointerEvent& event) = 0;

 protected:
  ~IPointerClick() = default;
};
struct IDrag {
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnDragEnd(const PointerEvent&) {}

 protected:
  ~IDrag() = default;
};
struct IWheel {
  virtual void OnWheel(const PointerEvent& event) = 0;

 protected:
  ~IWheel() = default;
};

/// Turns touches into the calls above. The host's input feeds it in every frame; a test may do so itself.
class Pointer {
 public:
  static void Press(int finger, Vec2 position);
  static void Move(int finger, Vec2 position);
  static void Release(int finger, Vec2 position);
  /// The system took the finger away: no click follows.
  static void Cancel(int finger);
  static void Wheel(Vec2 position, float steps);
};

}  // namespace engine
