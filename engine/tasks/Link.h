// Rings whose places leave by themselves.
#pragma once

namespace engine {

/// A place in a ring; a ring is a place that stands for none. It leaves when it ends, so whoever is dropped
/// is forgotten wherever it waited.
struct Link {
  Link() = default;
  Link(const Link&) = delete;
  ~Link() { Leave(); }

  void JoinEnd(Link& ring) {
    Leave();
    next = &ring, previous = ring.previous;
    previous->next = next->previous = this;
  }
  void Leave() {
    previous->next = next, next->previous = previous;
    previous = next = this;
  }
  bool Alone() const { return next == this; }

  Link* previous = this;
  Link* next = this;
};

}  // namespace engine
