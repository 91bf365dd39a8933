// Who touches whom, and who hears of it.
#pragma once

#include <array>
#include <vector>

#include "engine/core/Object.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Callbacks.h"

namespace engine {

/// Two colliders that touch in a step.
struct Meeting {
  Collider *a, *b;   // the older one first
  bool solid;        // else one of them is a trigger
  Vec3 velocity{0};  // of b as a sees it, before the hit
  size_t count = 0;
  std::array<ContactPoint, 4> points;  // the normals point to a
};

class Meetings {
 public:
  Meetings();
  void Add(const Meeting& meeting) { now_.push_back(meeting); }
  /// Whether they touched in the last step.
  bool Had(const Collider& a, const Collider& b) const;
  /// Ends all meetings of a collider that leaves the world. The others hear of it after the next step, unless
  /// it is destroyed by then: nobody could ask it anything.
  void End(Collider& leaving);
  /// Tells both sides what began, went on and ended since the last call, the oldest colliders first.
  void Tell();

 private:
  using Touch = Callbacks::Touch;
  struct Event {
    Touch touch;
    Meeting meeting;
  };
  void Note(Touch touch, const Meeting& meeting);

  struct Ended {
    Ref<Collider> a, b;
    bool solid;
  };
  std::vector<Meeting> now_, before_;  // the last ones in order
  std::vector<Ended, Reused<Ended>> ended_;
  std::vector<Event> events_;
};

}  // namespace engine
