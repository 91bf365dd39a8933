// How the parts of the game talk to each other.
#pragma once

#include "engine/core/Callback.h"

namespace Ortavia::Events {

/// An event that others may raise too. Everything else is as engine::Event says.
template <class... Args>
class GameEvent : public engine::Event<Args...> {
 public:
  using engine::Event<Args...>::Subscribe;
  using engine::Event<Args...>::Unsubscribe;
  void Unsubscribe(const engine::Action<Args...>& action) { *this -= action; }
  void Invoke(Args... args) const { (*this)(args...); }
};

/// What whoever only knows the event's arguments calls it.
template <class... Args>
using IGameEvent = GameEvent<Args...>;

}  // namespace Ortavia::Events
