/*
 * Compares the pairs that touch in this step with those of the last one and tells both sides what
 * changed. Add fills now_; Tell sorts it, walks it beside before_, collects events and makes it
 * the next before_. Callbacks run after that, so one that ends a meeting can't disturb the walk.
 * End moves the pairs of a leaving collider to ended_, which the next Tell notes first.
 */
#include "engine/physics/Meetings.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace engine {

static auto Order(const Meeting& meeting) {
  return std::tuple(meeting.a->Number(), meeting.b->Number(), meeting.solid);
}

/// Calls for each object that hears of a collider's meetings: its own, and that of its body.
template <class F>
static void ForListeners(const Collider& collider, F call) {
  if (collider.Destroyed()) return;
  SceneObject& own = collider.sceneObject();
  RigidBody* body = collider.Body();
  SceneObject* carrier = body ? &body->sceneObject() : nullptr;
  if (own.ActiveInTree()) call(own);
  // An object that holds both the collider and its body would otherwise hear twice.
  if (carrier && carrier != &own && carrier->ActiveInTree()) call(*carrier);
}

static void TellOne(Callbacks::Touch touch, const Meeting& meeting, bool first) {
  Collider &receiver = first ? *meeting.a : *meeting.b, &other = first ? *meeting.b : *meeting.a;
  std::array<ContactPoint, 4> points = meeting.points;
  // Normals and velocity are kept as a sees them, so b gets both negated: (0, 0, -5) for a is (0,
  // 0, 5) for b.
  if (!first) {
    for (ContactPoint& point : points) point.normal = -point.normal;
  }
  ForListeners(receiver, [&](SceneObject& object) {
    if (other.Destroyed()) return;  // by a callback before this one
    if (!meeting.solid) return Callbacks::RaiseTrigger(object, touch, other);
    RigidBody* body = other.Body();
    Callbacks::RaiseContact(object, touch,
                            {.object = body ? body->sceneObject() : other.sceneObject(),
                             .collider = other,
                             .body = body,
                             .relativeVelocity = first ? meeting.velocity : -meeting.velocity,
                             .points = std::span(points).first(meeting.count)});
  });
}

Meetings::Meetings() {
  now_.reserve(64);
  before_.reserve(64);
  events_.reserve(64);
}

bool Meetings::Had(const Collider& a, const Collider& b) const {
  auto numbers = [](const Meeting& meeting) { return std::pair(meeting.a->Number(), meeting.b->Number()); };
  // The two numbers lead the order of before_, so the search can leave out `solid`. A pair kept as
  // (3, 7) isn't found as (7, 3).
  return std::ranges::binary_search(before_, std::pair(a.Number(), b.Number()), {}, numbers);
}

void Meetings::End(Collider& leaving) {
  std::erase_if(before_, [&](const Meeting& meeting) {
    if (meeting.a != &leaving && meeting.b != &leaving) return false;
    ended_.push_back({meeting.a, meeting.b, meeting.solid});
    return true;
  });
}

void Meetings::Note(Touch touch, const Meeting& meeting) {
  bool heard = false;
  for (Collider* side : {meeting.a, meeting.b}) {
    ForListeners(*side, [&](SceneObject& object) {
      heard |=
          meeting.solid ? Callbacks::HearsContact(object, touch) : Callbacks::HearsTrigger(object, touch);
    });
  }
  if (heard) events_.push_back({touch, meeting});
}

void Meetings::Tell() {
  events_.clear();
  // Emptied before any callback, so that what leaves during one waits for the next call.
  const auto ended = std::exchange(ended_, {});  // held until all have heard
  for (const Ended& one : ended) {
    if (one.a && one.b) Note(Touch::Exit, {&*one.a, &*one.b, one.solid});
  }
  std::ranges::sort(now_, {}, Order);
  auto was = before_.begin();
  auto endUpTo = [&](auto isBefore) {
    for (; was != before_.end() && isBefore(*was); ++was) Note(Touch::Exit, {was->a, was->b, was->solid});
  };
  // With (1, 2) and (1, 5) before and (1, 2) and (3, 4) now, this notes Stay, then Exit for (1,
  // 5), then Enter for (3, 4). A pair whose `solid` changes counts as another pair.
  for (const Meeting& meeting : now_) {
    endUpTo([&](const Meeting& old) { return Order(old) < Order(meeting); });
    const bool goesOn = was != before_.end() && Order(*was) == Order(meeting);
    Note(goesOn ? Touch::Stay : Touch::Enter, meeting);
    if (goesOn) ++was;
  }
  endUpTo([](const Meeting&) { return true; });
  before_.swap(now_);
  now_.clear();

  for (size_t i = 0; i < events_.size(); ++i) {
    const Event event = events_[i];
    TellOne(event.touch, event.meeting, true);
    TellOne(event.touch, event.meeting, false);
  }
}

}  // namespace engine
