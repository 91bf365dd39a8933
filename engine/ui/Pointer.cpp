/*
 * Follows each finger from press to release and tells the components it touches. A press looks up
 * who shall hear of the touch, with a separate search for each interface, so a button in a list
 * may get the click and the list the drag. Later calls go to these same objects, wherever the
 * finger is by then; only enter and exit follow what lies under it. The map of fingers holds this
 * between calls, and the input phase of the frame feeds it.
 */
#include "engine/ui/Pointer.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Input.h"
#include "engine/host/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace engine {

namespace {

struct Finger {
  PointerEvent event;
  Ref<SceneObject> pressed, clicked, dragged, entered;  // who hears of it
};

Static<std::map<int, Finger>> fingers;

/// The first object from here upwards with such a component.
template <class Interface>
Ref<SceneObject> HandlerFor(const Ref<SceneObject>& object) {
  if (!object) return {};
  for (Transform* t = &object->transform(); t; t = t->Parent()) {
    for (const Ref<Component>& component : t->sceneObject().Components()) {
      if (component && component->IsActiveAndEnabled() && dynamic_cast<Interface*>(component.object())) {
        return &t->sceneObject();
      }
    }
  }
  return {};
}

/// All components of the object that want it; one that fails doesn't cost the others their turn.
template <class Interface>
void Tell(const Ref<SceneObject>& object, void (Interface::*method)(const PointerEvent&),
          const PointerEvent& event) {
  if (!object) return;
  // A copy, because a listener may add or remove components; whether each is still there and
  // enabled is asked right before its turn.
  std::vector<Ref<Component>> components = object->Components();
  for (const Ref<Component>& component : components) {
    auto* listener = component ? dynamic_cast<Interface*>(component.object()) : nullptr;
    if (!listener || !component->IsActiveAndEnabled()) continue;
    try {
      (listener->*method)(event);
    } catch (...) {
      LogException(std::current_exception());
    }
  }
}

/// A finger trembles: a drag begins 10 units from where it came down.
bool IsFar(const PointerEvent& event) {
  Vec2 way = event.position - event.pressPosition;
  // Grows with the screen: 20 pixels at a width of 2160. There a way of (12, 16) gives 400 against
  // 400 and isn't far yet.
  float threshold = 10 * Screen::Size().x / 1080;
  return glm::dot(way, way) > threshold * threshold;
}

void Enter(Finger& finger, const Ref<SceneObject>& touched) {
  Ref<SceneObject> now = HandlerFor<IPointerEnter>(touched);
  // An object that only wants to hear of the exit counts as entered too, else it would never be
  // told.
  if (!now) now = HandlerFor<IPointerExit>(touched);
  if (now == finger.entered) return;
  Ref<SceneObject> before = std::exchange(finger.entered, now);
  Tell(before, &IPointerExit::OnPointerExit, finger.event);
  Tell(now, &IPointerEnter::OnPointerEnter, finger.event);
}

/// A list that the finger stops.
Ref<SceneObject> MovingList(const Ref<SceneObject>& touched) {
  for (const Transform* place = touched ? &touched->transform() : nullptr; place; place = place->Parent()) {
    const Ref<ScrollView> list = place->sceneObject().Get<ScrollView>();
    if (list && list->IsGliding()) return &place->sceneObject();
  }
  return nullptr;
}

}  // namespace

void Pointer::Press(int id, Vec2 position) {
  // A finger of this id that is still down ends first, so its listeners get their up and their
  // drag end.
  Cancel(id);
  Finger& finger = (*fingers)[id];
  finger.event = {.finger = id, .position = position, .pressPosition = position};
  const Ref<SceneObject> touched = Canvas::Topmost(position).object;
  finger.pressed = HandlerFor<IPointerDown>(touched);
  finger.clicked = HandlerFor<IPointerClick>(touched);
  finger.dragged = HandlerFor<IDrag>(touched);
  // Asked before anybody hears of the press, since OnPointerDown takes the list's speed away and
  // it would no longer be gliding.
  if (const Ref<SceneObject> list = MovingList(touched)) {  // its rows pass by, so none of them is meant
    finger.pressed = list;
    finger.clicked = nullptr;
  }
  Enter(finger, touched);
  Tell(finger.pressed, &IPointerDown::OnPointerDown, PointerEvent(finger.event));
}

void Pointer::Move(int id, Vec2 position) {
  auto found = fingers->find(id);
  if (found == fingers->end()) return;
  Finger& finger = found->second;
  finger.event.delta = position - finger.event.position;
  finger.event.position = position;
  if (finger.event.delta == Vec2(0)) return;
  Enter(finger, Canvas::Topmost(position).object);
  // The step that goes too far brings both OnDragBegin and OnDrag, with the delta of that step
  // alone: on a screen 1080 wide, from 0 over 6 to 14, OnDrag gets 8.
  if (finger.dragged && !finger.event.dragging && IsFar(finger.event)) {
    finger.event.dragging = true;
    // A list is scrolled, not its row pressed.
    if (finger.dragged != finger.clicked) finger.clicked = nullptr;
    // The exchange empties it, so that Release doesn't send a second up.
    if (finger.dragged != finger.pressed)
      Tell(std::exchange(finger.pressed, nullptr), &IPointerUp::OnPointerUp, PointerEvent(finger.event));
    Tell(finger.dragged, &IDrag::OnDragBegin, PointerEvent(finger.event));
  }
  if (finger.event.dragging) Tell(finger.dragged, &IDrag::OnDrag, PointerEvent(finger.event));
}

void Pointer::Release(int id, Vec2 position) {
  // The last bit of way counts as well: it may begin a drag, and then a click on something inside
  // the dragged object is lost.
  Move(id, position);
  auto found = fingers->find(id);
  if (found == fingers->end()) return;
  Finger finger = std::move(found->second);
  fingers->erase(found);  // before anybody hears of it: a click may open a window that presses
  finger.event.delta = Vec2(0);
  Ref<SceneObject> under = Canvas::Topmost(position).object;
  Tell(finger.pressed, &IPointerUp::OnPointerUp, finger.event);
  if (finger.clicked && finger.clicked == HandlerFor<IPointerClick>(under)) {
    Tell(finger.clicked, &IPointerClick::OnPointerClick, finger.event);
  }
  if (finger.event.dragging) Tell(finger.dragged, &IDrag::OnDragEnd, finger.event);
  Tell(finger.entered, &IPointerExit::OnPointerExit, finger.event);
}

void Pointer::Cancel(int id) {
  auto found = fingers->find(id);
  if (found == fingers->end()) return;
  Finger finger = std::move(found->second);
  // Out of the map first, so a listener that presses with this id again starts a new finger and
  // not this one.
  fingers->erase(found);
  Tell(finger.pressed, &IPointerUp::OnPointerUp, finger.event);
  if (finger.event.dragging) Tell(finger.dragged, &IDrag::OnDragEnd, finger.event);
  Tell(finger.entered, &IPointerExit::OnPointerExit, finger.event);
}

void Pointer::Wheel(Vec2 position, float steps) {
  PointerEvent event{.position = position, .pressPosition = position, .wheel = steps};
  Tell(HandlerFor<IWheel>(Canvas::Topmost(position).object), &IWheel::OnWheel, event);
}

static const bool hooked = FrameLoop::On(Phase::Input, [] {
  // A copy, so the loop keeps its own list whatever the listeners set off.
  for (const Touch& touch : std::vector<Touch>(Input::Touches())) {
    switch (touch.phase) {
      case Touch::Phase::Began:
        Pointer::Press(touch.id, touch.position);
        break;
      case Touch::Phase::Moved:
        Pointer::Move(touch.id, touch.position);
        break;
      case Touch::Phase::Resting:
        break;
      case Touch::Phase::Ended:
        Pointer::Release(touch.id, touch.position);
        break;
      case Touch::Phase::Cancelled:
        Pointer::Cancel(touch.id);
        break;
    }
  }
  if (Input::Wheel() != 0) Pointer::Wheel(Input::Position(), Input::Wheel());
});

}  // namespace engine
