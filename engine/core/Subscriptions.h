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
  std::vector<Subscription, Reused<Subscription>> all_;
};

/// For whoever only watches, as reports do: what fails in a handler is logged, and the race, the reward or
/// the purchase that told of itself goes on.
class GuardedSubscriptions {
 public:
  template <auto Method, class... Args, class T>
  void To(Event<Args...>& event, const T& owner) {
    const Action<Args...> handler = Bind<Method>(owner);
    all_.To(event, Action<Args...>(owner, [handler](Args... args) {
              try {
                handler(args...);
              } catch (const std::exception&) {
                LogException(std::current_exception(), handler.Method());
              }
            }));
  }
  void Clear() { all_.Clear(); }

 private:
  Subscriptions all_;
};

}  // namespace engine
