// Functions that wait without blocking. What they wait for stands in Wait.h.
#pragma once

#include <atomic>
#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>

#include "engine/core/Object.h"
#include "engine/tasks/Link.h"

namespace engine {

/// A coroutine in the ring of whatever it waits for.
struct Waiting : Link {
  std::coroutine_handle<> coroutine;
  size_t* left = nullptr;  // one who waits for several: how many must still end; a failure counts as all
};

/// How a task ends, shared by the task and all who wait for it. It stands apart from the coroutine's frame,
/// which goes at the end: a finished task that is still held must not keep its object.
class Outcome {
 public:
  Outcome() = default;
  Outcome(const Outcome&) = delete;
  ~Outcome();  // logs an error that nobody saw

  /// Resumes all who wait but the last, which the caller goes on with: so a long chain needs no deep stack.
  std::coroutine_handle<> End();
  void Forget();

  bool done = false;
  bool seen = false;                   // the error reached somebody
  bool forgotten = false;              // nobody will ask for it
  std::atomic<bool> claimed = false;   // by the first of several ends
  bool (*giveUp)(Outcome&) = nullptr;  // ends what can end at once; true when it has
  std::exception_ptr error;
  Link waiting;

 private:
  void LogError();
};
template <class T>
struct OutcomeOf : Outcome {
  std::optional<T> value;
};
template <>
struct OutcomeOf<void> : Outcome {};

template <class T, class Owner>
struct TaskPromise;

/// Starts at once and runs to its first wait inside the call. A member task keeps its object until it ends.
/// Copies share one task, and any number may wait for it with co_await, which gives its value or throws its
/// error. Only for the main thread.
template <class T = void>
class [[nodiscard]] Task {
 public:
  Task() = default;
  explicit Task(std::shared_ptr<OutcomeOf<T>> outcome) : outcome_(std::move(outcome)) {}

  bool Done() const { return outcome_ && outcome_->done; }
  /// Says that nobody waits for it. Its error is logged as soon as there is one.
  void Forget() const {
    if (outcome_) outcome_->Forget();
  }

  class Awaiter : Waiting {
   public:
    explicit Awaiter(std::shared_ptr<OutcomeOf<T>> outcome) : outcome_(std::move(outcome)) {}
    bool await_ready() const { return outcome_->done; }
    void await_suspend(std::coroutine_handle<> handle) {
      coroutine = handle;
      JoinEnd(outcome_->waiting);
    }
    T await_resume() {
      outcome_->seen = true;
      if (outcome_->error) std::rethrow_exception(outcome_->error);
      if constexpr (std::copy_constructible<T>) {
        if (outcome_.use_count() > 1) return *outcome_->value;  // others may ask for it
      }
      if constexpr (!std::is_void_v<T>) return std::move(*outcome_->value);
    }

   private:
    std::shared_ptr<OutcomeOf<T>> outcome_;  // its own: the task's holder may replace it meanwhile
  };
  Awaiter operator co_await() const& { return Awaiter(Started()); }
  Awaiter operator co_await() && {
    Started();
    return Awaiter(std::move(outcome_));
  }

  const std::shared_ptr<OutcomeOf<T>>& Started() const {
    if (!outcome_) throw StateError("waiting for a task that was never started");
    return outcome_;
  }

 protected:
  std::shared_ptr<OutcomeOf<T>> outcome_;
};

/// Ends an outcome that was filled in, now or, from another thread, at the next point of a frame.
void EndOutcome(std::shared_ptr<Outcome> outcome);

/// A task that is ended by hand, from any thread. The first end counts; the others answer false. Who waits
/// runs before Set returns, so change your own state first.
template <class T = void>
class Completion : public Task<T> {
 public:
  Completion() : Task<T>(NewShared<OutcomeOf<T>>()) {}

  template <class... Value>
  bool Set(Value&&... value) const {
    if (this->outcome_->claimed.exchange(true)) return false;
    if constexpr (!std::is_void_v<T>) this->outcome_->value.emplace(std::forward<Value>(value)...);
    EndOutcome(this->outcome_);
    return true;
  }
  bool Fail(std::exception_ptr error) const {
    if (this->outcome_->claimed.exchange(true)) return false;
    this->outcome_->error = std::move(error);
    EndOutcome(this->outcome_);
    return true;
  }
};

/// Every task that has not ended. When the application ends they are dropped: destructors run, nothing
/// resumes.
struct TaskFrame : Link, InReused {
  TaskFrame();
  void KeepOwner(const Object& object);

  std::coroutine_handle<> coroutine;
  Ref<const Object> owner;
};

template <class T>
struct TaskResult : TaskFrame {
  template <class Value>
  void return_value(Value&& value) {
    outcome->value.emplace(std::forward<Value>(value));
  }
  std::shared_ptr<OutcomeOf<T>> outcome = NewShared<OutcomeOf<T>>();
};
template <>
struct TaskResult<void> : TaskFrame {
  void return_void() {}
  std::shared_ptr<OutcomeOf<void>> outcome = NewShared<OutcomeOf<void>>();
};

/// The end of a coroutine: parameters and owner go before anybody hears of it.
struct TaskEnd {
  bool await_ready() noexcept { return false; }
  template <class Promise>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> handle) noexcept {
    std::shared_ptr<Outcome> outcome = std::move(handle.promise().outcome);
    outcome->giveUp = nullptr;
    handle.destroy();
    return outcome->End();
  }
  void await_resume() noexcept {}
};

template <class T, class Owner>  // the class of a member task, the closure of a lambda, or void
struct TaskPromise : TaskResult<T> {
  TaskPromise() = default;
  template <class First, class... Rest>
  explicit TaskPromise(First& first, Rest&&...) {  // the compiler hands over *this, but no closure
    if constexpr (std::same_as<First, Owner> && std::derived_from<First, Object>) this->KeepOwner(first);
  }

  Task<T> get_return_object() {
    static_assert(
        std::is_void_v<Owner> || std::derived_from<Owner, Object> || std::is_empty_v<Owner>,
        "a task takes its parameters by value, its class is an Object, and its closure captures nothing");
    this->coroutine = std::coroutine_handle<TaskPromise>::from_promise(*this);
    return Task<T>(this->outcome);
  }
  std::suspend_never initial_suspend() noexcept { return {}; }
  void unhandled_exception() { this->outcome->error = std::current_exception(); }
  TaskEnd final_suspend() noexcept { return {}; }
};

}  // namespace engine

template <class T>
struct std::coroutine_traits<engine::Task<T>> {
  using promise_type = engine::TaskPromise<T, void>;
};
/// Parameters are taken by value, and the compiler checks it: only the object of a member task is a
/// reference.
template <class T, class First, class... Rest>
struct std::coroutine_traits<engine::Task<T>, First, Rest...> {
  static_assert((!std::is_reference_v<Rest> && ...), "a task takes its parameters by value");
  using Owner = std::conditional_t<std::is_reference_v<First>, std::remove_reference_t<First>, void>;
  using promise_type = engine::TaskPromise<T, Owner>;
};
