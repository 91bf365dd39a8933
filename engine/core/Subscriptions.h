// Subscriptions that end together.
#pragma once

#include "engine/core/Callback.h"

namespace engine {

/// For whoever listens to several events: they are let go at Clear(), or with their owner.
///   void Garage::Open() { listens_.To<&Garage::OnCarUnlocked>(The::EventManager()->CarUnlocked, this); }
class Subscriptions {
 public:
  template <auto Method, class... Args, class T>
  void To(Event<Args...>& event, const T& owner) {
    all_.push_back(event.Subscribe(Action<Args...>(Bind<Method>(owner))));
  }
  template <class... Args>
  void To(Event<Args...>& event, const Action<Args...>& action) {
    all_.push_back(event.Subscribe(action));
  }
  void Clear() { all_.clear(); }

 private:
  std::vector<Subscription> all_;
};

}  // namespace engine
