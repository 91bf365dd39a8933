// Who is called in which phase of a frame.
#pragma once

#include <vector>

#include "engine/core/Memory.h"
#include "engine/scene/Component.h"

namespace engine {

/// Components in the order of their creation. They may join and leave at any time, inside a run too: one that
/// joins then has its first turn in the next run.
class RunList {
 public:
  void Join(Component& component);
  void Leave(Component& component);
  template <class F>
  void Run(F call) {
    Settle();
    size_t count = entries_.size();
    for (size_t i = 0; i < count; ++i) {
      if (Component* component = entries_[i].component) call(*component);
    }
  }
  bool Empty() const { return size_ == 0; }

 private:
  struct Entry {
    uint64_t order;
    Component* component;  // null: it left. Its place stays for a while, as many come back.
  };
  Entry* Find(uint64_t order);
  void Settle();

  using Entries = std::vector<Entry, Reused<Entry>>;
  Entries entries_;  // by order
  Entries late_;     // older than the last entry, with no place left: sorted in before the next run
  Entries merged_;   // room for the sorting, kept
  size_t size_ = 0;
};

/// The components that are active and enabled, each on the lists of what it overrides.
class Updates {
 public:
  static void Join(Component& component);
  static void Leave(Component& component);

 private:
  enum List { Start, PhysicsStep, Update, LateUpdate, Pause, Focus, Quit, Count };
  static const uint32_t bits_[Count];  // the callback of each list
  static inline RunList lists_[Count];

  static void JoinUpdates(Component& component);
  static void StartNew();
  template <auto method, class... Args>
  static void Run(List list, Args... args);
  struct Hooks;
};

}  // namespace engine
