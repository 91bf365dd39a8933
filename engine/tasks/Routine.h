// Tasks that belong to a component and end when its object is deactivated.
#pragma once

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

/// What a component's methods return to be one, or other methods and functions that take a component:
///
///   Routine Turret::Fire() {
///     while (true) {
///       Shoot();
///       co_await Delay(0.2);
///     }
///   }
///
/// The first step runs inside the call. On an inactive object nothing runs, and an error is logged.
class Routine : public Task<> {
 public:
  Routine() = default;
  using Task<>::Task;

  bool Running() const { return outcome_ && !outcome_->done; }
  /// Ends it where it waits, with the routine that it waits for. Who waits for it gets Cancelled.
  void Stop() const;
};

struct RoutineFrame;
struct RoutineLink : Link {
  RoutineFrame* frame = nullptr;
};

/// The routines of one component, which has them as routines(). The scene opens them while the component's
/// object is active in its tree.
class Routines {
 public:
  /// Lets routines begin.
  void Open() { open_ = true; }
  /// Ends those that run, and lets none begin.
  void Close();
  /// Ends those that run; others may begin.
  void StopAll();

 private:
  friend struct RoutineFrame;
  Link running_;
  bool open_ = false;
};

struct RoutineFrame : TaskFrame {
  RoutineFrame(const Object& home, Routines& routines);
  ~RoutineFrame();
  bool Stop();  // true when it is gone already
  void Drop();

  void return_void() {}
  void unhandled_exception() { outcome->error = std::current_exception(); }
  TaskEnd final_suspend() noexcept { return {}; }

  struct OutcomeOfRoutine : OutcomeOf<void> {
    RoutineFrame* frame = nullptr;
  };
  std::shared_ptr<OutcomeOfRoutine> outcome;
  Outcome* waitsFor = nullptr;  // unset while it runs
  RoutineLink place;
  bool stopped = false;
};

template <class Owner>  // as for TaskPromise
struct RoutinePromise : RoutineFrame {
  template <class First, class... Rest>
  explicit RoutinePromise(First& first, Rest&... rest)
      : RoutineFrame(HomeOf(first, rest...), HomeOf(first, rest...).routines()) {
    // The method of a service that runs on a component which it was given.
    if constexpr (std::same_as<First, Owner> && std::derived_from<First, Object>) this->KeepOwner(first);
  }

  Routine get_return_object() {
    static_assert(std::is_void_v<Owner> || std::derived_from<Owner, Object> || std::is_empty_v<Owner>,
                  "a routine takes its parameters by value, and its closure captures nothing");
    coroutine = std::coroutine_handle<RoutinePromise>::from_promise(*this);
    return Routine(outcome);
  }

  struct Start {
    RoutineFrame& frame;
    bool await_ready() const { return !frame.stopped; }
    void await_suspend(std::coroutine_handle<>) const { frame.Drop(); }
    void await_resume() const {}
  };
  Start initial_suspend() { return {*this}; }

  template <class T>
  struct Wait : Task<T>::Awaiter {
    Wait(const Task<T>& task, RoutineFrame& f)
        : Task<T>::Awaiter(task.Started()), frame(f), outcome(*task.Started()) {}
    bool await_ready() const { return !frame.stopped && Task<T>::Awaiter::await_ready(); }
    void await_suspend(std::coroutine_handle<> handle) {
      if (frame.stopped) return frame.Drop();
      frame.waitsFor = &outcome;
      Task<T>::Awaiter::await_suspend(handle);
    }
    T await_resume() {
      frame.waitsFor = nullptr;
      if (frame.stopped) throw Cancelled();
      return Task<T>::Awaiter::await_resume();
    }
    RoutineFrame& frame;
    Outcome& outcome;
  };
  template <class T>
  Wait<T> await_transform(const Task<T>& task) {
    return {task, *this};
  }

 private:
  template <class First, class... Rest>
  static auto& HomeOf(First& first, Rest&... rest) {
    if constexpr (requires { first.routines(); }) {
      return first;
    } else if constexpr (requires { first->routines(); }) {
      return *first;
    } else {
      static_assert(sizeof...(rest) > 0, "a routine is a method of a component or takes one");
      return HomeOf(rest...);
    }
  }
};

}  // namespace engine

/// Parameters are taken by value, and the compiler checks it: only the component of a method is a reference.
template <class First, class... Rest>
struct std::coroutine_traits<engine::Routine, First, Rest...> {
  static_assert((!std::is_reference_v<Rest> && ...), "a routine takes its parameters by value");
  using Owner = std::conditional_t<std::is_reference_v<First>, std::remove_reference_t<First>, void>;
  using promise_type = engine::RoutinePromise<Owner>;
};
