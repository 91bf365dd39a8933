/*
 * Moves a content behind a view by drag, wheel, swipe and code. ContentRect brings the content
 * into the view's own units, and Overshoot says which move would cover the view again. Dragging
 * only shifts the content; OnLateUpdate measures the speed from its places, and once the finger is
 * gone lets it glide on or pulls it back from beyond an end. ValueChanged is raised there too, at
 * most once per update, however many moves came before.
 */
#include "engine/ui/ScrollView.h"

#include "engine/host/Time.h"

namespace engine {

Rect ScrollView::ContentRect() const {
  Rect own = content->Rect();
  auto inView = [&](Vec2 corner) {
    return Vec2(View().PointToLocal(content->PointToWorld(Vec3(corner, 0))));
  };
  // Two corners are enough as long as the content isn't turned against the view.
  Vec2 min = inView(own.Min()), max = inView(own.Max());
  return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Vec2 ScrollView::Overshoot(Vec2 moved) const {
  Rect view = View().Rect(), inside = ContentRect();
  inside.x += moved.x;
  inside.y += moved.y;
  Vec2 by(0);
  // A content that is smaller than the view stays at its beginning: left, and at the top.
  if (horizontal) {
    if (inside.width <= view.width || inside.x > view.x)
      by.x = view.x - inside.x;
    else if (inside.Max().x < view.Max().x)
      by.x = view.Max().x - inside.Max().x;
  }
  if (vertical) {
    // With a view from 0 to 600, a tall content whose top is at 500 gets +100, and one whose
    // bottom is at 50 gets -50.
    if (inside.height <= view.height || inside.Max().y < view.Max().y)
      by.y = view.Max().y - inside.Max().y;
    else if (inside.y > view.y)
      by.y = view.y - inside.y;
  }
  return by;
}

void ScrollView::Move(Vec2 by) {
  if (by != Vec2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

void ScrollView::Jump(Vec2 by) {
  velocity_ = Vec2(0);
  // Shifted along, so that OnLateUpdate doesn't take the jump for speed during a drag.
  lastPosition_ = lastPosition_ + by;
  Move(by);
}

Vec2 ScrollView::Scrolled() const {
  Rect view = View().Rect(), inside = ContentRect();
  return {view.x - inside.x, inside.Max().y - view.Max().y};
}

void ScrollView::SetScrolled(Vec2 scrolled) {
  Vec2 by = scrolled - Scrolled();
  // Scrolling right moves the content left, scrolling down moves it up, hence the two signs.
  Jump({horizontal ? -by.x : 0, vertical ? by.y : 0});
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content) return {0, 1};
  Rect view = View().Rect(), inside = ContentRect();
  Vec2 hidden = Vec2(inside.width - view.width, inside.height - view.height);
  return {hidden.x > 0 ? (view.x - inside.x) / hidden.x : 0,
          hidden.y > 0 ? (view.y - inside.y) / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content) return;
  Rect view = View().Rect(), inside = ContentRect();
  Vec2 hidden = Vec2(inside.width - view.width, inside.height - view.height);
  Vec2 by(0);
  if (horizontal && hidden.x > 0) by.x = view.x - position.x * hidden.x - inside.x;
  if (vertical && hidden.y > 0) by.y = view.y - position.y * hidden.y - inside.y;
  Jump(by);
}

Vec2 ScrollView::WayToCenter(const RectTransform& item) const {
  if (!content) return Vec2(0);
  Vec2 middle = View().PointToLocal(item.PointToWorld(Vec3(item.Rect().Center(), 0)));
  Vec2 by = View().Rect().Center() - middle;
  by = {horizontal ? by.x : 0, vertical ? by.y : 0};
  return by + Overshoot(by);
}

void ScrollView::OnPointerDown(const PointerEvent&) { velocity_ = Vec2(0); }

void ScrollView::OnDragBegin(const PointerEvent&) {
  dragging_ = true;
  if (content) lastPosition_ = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!content) return;
  Vec2 by = View().VectorToLocal(Vec3(event.delta, 0));
  by = {horizontal ? by.x : 0, vertical ? by.y : 0};
  Vec2 beyond = Overshoot();
  if (elasticity <= 0) {
    Move(by);
    return Move(Overshoot());
  }
  // Beyond an end the content follows less and less.
  Rect view = View().Rect();
  for (int axis : {0, 1}) {
    float room = axis == 0 ? view.width : view.height;
    // Opposite signs mean that the finger pulls further out. At 150 beyond in a view of 600 the
    // factor is 0.55 * 0.75 = 0.4125; the way back isn't slowed.
    if (beyond[axis] * by[axis] < 0) by[axis] *= std::max(0.f, 0.55f * (1 - std::abs(beyond[axis]) / room));
  }
  Move(by);
}

void ScrollView::OnDragEnd(const PointerEvent&) { dragging_ = false; }

void ScrollView::OnWheel(const PointerEvent& event) {
  if (!content) return;
  velocity_ = Vec2(0);
  const float way = event.wheel * unitsPerNotch;
  Move(vertical ? Vec2(0, -way) : Vec2(way, 0));
  Move(Overshoot());
}

void ScrollView::Deactivated() {
  // A view switched off in mid-drag isn't told of the drag's end, as Pointer passes over inactive
  // components.
  dragging_ = false;
  velocity_ = Vec2(0);
}

void ScrollView::OnLateUpdate() {
  float step = Time::UnscaledStep();
  if (!content || step <= 0) return;
  if (dragging_) {
    Vec2 position = content->AnchoredPosition();
    Vec2 speed = (position - lastPosition_) / step;
    // Nears the measured speed by a sixth in a frame of 1/60 s, so a finger that rests before it
    // lifts lets the speed die away.
    velocity_ = velocity_ + (speed - velocity_) * Clamp01(step * 10);
    lastPosition_ = position;
  } else {
    Vec2 beyond = Overshoot();
    for (int axis : {0, 1}) {
      if (std::abs(beyond[axis]) > 0.01f) {
        float position = 0, speed = velocity_[axis];
        Vec2 by(0);
        by[axis] =
            elasticity > 0 ? SmoothDamp(position, beyond[axis], speed, elasticity, step) : beyond[axis];
        // Within half a unit of the end the speed is dropped, and the next line takes the whole
        // rest at once.
        velocity_[axis] = elasticity > 0 && std::abs(beyond[axis] - by[axis]) > 0.5f ? speed : 0;
        if (velocity_[axis] == 0) by[axis] = beyond[axis];
        Move(by);
      } else if (inertia && velocity_[axis] != 0) {
        // As a power of the time, the loss doesn't depend on the frame rate: two steps of 0.01
        // leave as much as one of 0.02.
        velocity_[axis] *= std::pow(decelerationRate, step);
        if (std::abs(velocity_[axis]) < 1) velocity_[axis] = 0;
        Vec2 by(0);
        by[axis] = velocity_[axis] * step;
        Move(by);
      } else {
        velocity_[axis] = 0;
      }
    }
  }
  Vec2 now = NormalizedPosition();
  if (now != lastRaised_) {
    lastRaised_ = now;
    ValueChanged(now);
  }
}

REFLECT(ScrollView) {
  BASE(UiComponent);
  FIELD(content);
  FIELD(viewport);
  FIELD(horizontal);
  FIELD(vertical);
  FIELD(inertia);
  FIELD(decelerationRate);
  FIELD(elasticity);
}

}  // namespace engine
