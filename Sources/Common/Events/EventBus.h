// Events that are told apart by the record they carry.
#pragma once

#include <memory>
#include <unordered_map>

#include "Sources/Common/Events/GameEvent.h"

namespace Ortavia::Events {

/// Only on the main thread.
class EventBus {
 public:
  /// For whoever hears several events.
  template <class Record>
  engine::Event<const Record&>& Of() {
    std::shared_ptr<void>& event = events_[&key<Record>];
    if (!event) event = std::make_shared<engine::Event<const Record&>>();
    return *Find<Record>();
  }
  /// Unsubscribes when it ends.
  template <class Record>
  [[nodiscard]] engine::Subscription Subscribe(const engine::Action<const Record&>& handler) {
    return Of<Record>().Subscribe(handler);
  }
  template <class Record>
  void Unsubscribe(const engine::Action<const Record&>& handler) {
    if (auto* event = Find<Record>()) *event -= handler;
  }
  template <class Record>
  void Invoke(const Record& record) {
    if (auto* event = Find<Record>()) (*event)(record);
  }

 private:
  template <class Record>
  static constexpr char key = 0;

  template <class Record>
  engine::Event<const Record&>* Find() {  // null while nobody has subscribed
    auto found = events_.find(&key<Record>);
    return found == events_.end() ? nullptr : static_cast<engine::Event<const Record&>*>(found->second.get());
  }
  std::unordered_map<const void*, std::shared_ptr<void>> events_;
};

}  // namespace Ortavia::Events
