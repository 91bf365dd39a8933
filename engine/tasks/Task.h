// Tasks that wait for frames, for time, and for each other.
#pragma once

#include <algorithm>
#include <coroutine>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Object.h"

namespace engine {

/// A place in a ring. It leaves when it ends, so a task that is dropped is forgotten wherever it waited.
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

struct Waiting : Link {
  std::coroutine_handle<> coroutine;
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

  bool done = false;
  bool seen = false;
  std::exception_ptr error;
  Link waiting;
};
template <class T>
struct OutcomeOf : Outcome {
  std::optional<T> value;
};
template <>
struct OutcomeOf<void> : Outcome {};

template <class T, class Owner>
struct TaskPromise;

/// Starts at once and runs to its first wait inside the call. Copies share one task, and any number may wait.
template <class T = void>
class [[nodiscard]] Task {
 public:
  using promise_type = TaskPromise<T, void>;

  Task() = default;
  explicit Task(std::shared_ptr<OutcomeOf<T>> outcome) : outcome_(std::move(outcome)) {}

  bool Done() const { return outcome_ && outcome_->done; }
  void Forget() const {}  // says that nobody waits; an error is logged

  struct Awaiter : Waiting {
    explicit Awaiter(std::shared_ptr<OutcomeOf<T>> o) : outcome(std::move(o)) {}
    bool await_ready() const { return outcome->done; }
    void await_suspend(std::coroutine_handle<> handle) {
      coroutine = handle;
      JoinEnd(outcome->waiting);
    }
    T await_resume() {
      outcome->seen = true;
      if (outcome->error) std::rethrow_exception(outcome->error);
      if constexpr (std::copy_constructible<T>) {
        return *outcome->value;
      } else if constexpr (!std::is_void_v<T>) {
        return std::move(*outcome->value);
      }
    }
    std::shared_ptr<OutcomeOf<T>> outcome;  // its own: the task's holder may replace it meanwhile
  };
  Awaiter operator co_await() const {
    if (!outcome_) throw StateError("waiting for a task that was never started");
    return Awaiter(outcome_);
  }

 protected:
  std::shared_ptr<OutcomeOf<T>> outcome_;
};

/// A task that is ended by hand. The first end counts. Who waits runs before Set returns, so change your own
/// state first.
template <class T = void>
class Completion : public Task<T> {
 public:
  Completion() : Task<T>(std::make_shared<OutcomeOf<T>>()) {}

  template <class... Value>
  bool Set(Value&&... value) const {
    return End([&](OutcomeOf<T>& outcome) {
      if constexpr (!std::is_void_v<T>) outcome.value.emplace(std::forward<Value>(value)...);
    });
  }
  bool Fail(std::exception_ptr error) const {
    return End([&](OutcomeOf<T>& outcome) { outcome.error = std::move(error); });
  }

 private:
  template <class F>
  bool End(F fill) const {
    auto outcome = this->outcome_;
    if (outcome->done) return false;
    fill(*outcome);
    outcome->End().resume();
    return true;
  }
};

/// Every task that has not ended. They are dropped with the application.
struct TaskFrame : Link {
  TaskFrame();
  Ref<const Object> owner;  // a member task keeps its object
  std::coroutine_handle<> coroutine;
};

template <class T>
struct TaskResult : TaskFrame {
  template <class Value>
  void return_value(Value&& value) {
    outcome->value.emplace(std::forward<Value>(value));
  }
  std::shared_ptr<OutcomeOf<T>> outcome = std::make_shared<OutcomeOf<T>>();
};
template <>
struct TaskResult<void> : TaskFrame {
  void return_void() {}
  std::shared_ptr<OutcomeOf<void>> outcome = std::make_shared<OutcomeOf<void>>();
};

template <class T, class Owner>  // the class of a member task, the closure of a lambda, or void
struct TaskPromise : TaskResult<T> {
  TaskPromise() = default;
  template <class First, class... Rest>
  explicit TaskPromise(First& first, Rest&&...) {  // the compiler hands over *this, but no closure
    if constexpr (std::same_as<First, Owner> && std::derived_from<First, Object>) this->owner = &first;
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

  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(std::coroutine_handle<TaskPromise> handle) noexcept {
      auto outcome = std::move(handle.promise().outcome);
      handle.destroy();  // parameters and owner go before anybody hears of the end
      return outcome->End();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
};

// ---- Cancellation ----

/// Thrown by the wait at its next turn, never inside Cancel(). Not logged.
struct Cancelled : Error {
  Cancelled() : Error("cancelled") {}
};

/// Asked, not told: linking, timing and the end of an object are only more to ask.
class CancelToken {
 public:
  CancelToken() = default;
  bool IsCancelled() const;

 private:
  friend class CancelSource;
  friend CancelToken LifeOf(Object& object);
  struct State {
    bool cancelled = false;
    double deadline = std::numeric_limits<double>::infinity();
    std::vector<CancelToken> linked;
    std::optional<Weak<Object>> life;
  };
  std::shared_ptr<State> state_;
};

class CancelSource {
 public:
  explicit CancelSource(std::vector<CancelToken> linked = {});
  CancelToken Token() const { return token_; }
  void Cancel() { token_.state_->cancelled = true; }
  void CancelAfter(double seconds);

 private:
  CancelToken token_;
};

/// A token that ends with the object; a component's Life().
CancelToken LifeOf(Object& object);

// ---- Frames ----

enum class Point { Early, Physics, Update, Late, End };

/// Waits for a point of a later frame.
class [[nodiscard]] NextFrame : Waiting {
 public:
  explicit NextFrame(Point point = Point::Update, CancelToken token = {}, double seconds = 0);
  bool await_ready() const { return false; }  // also when cancelled already: a loop around it must not spin
  void await_suspend(std::coroutine_handle<> handle);
  void await_resume() const {
    if (token_.IsCancelled()) throw Cancelled();
  }

 private:
  friend class Frames;
  bool IsDue() const;

  Point point_;
  CancelToken token_;
  long frame_;
  double time_;
};

Task<> Delay(double seconds, CancelToken token = {});
Task<> Until(std::function<bool()> condition, CancelToken token = {});

/// Runs at the next point of a frame, the one in progress included. From any thread.
void PostToMain(std::function<void()> function);

/// The clock and the frame loop, as far as tasks need them.
class Frames {
 public:
  static void Run(double step);
  static double Time() { return time_; }
  static long Number() { return number_; }

  /// Drops whatever still waits: destructors run, nothing resumes.
  static void EndApplication();
  static bool Ending() { return ending_; }

 private:
  friend class NextFrame;
  friend struct TaskFrame;
  static void RunPosted();
  static void RunPoint(Point point);

  static inline Link tasks_;
  static inline Link waiting_[5];
  static inline double time_ = 0;
  static inline long number_ = 0;
  static inline bool running_ = false;
  static inline bool ending_ = false;
};

// ---- Several at once ----

/// Ends with the last of them, or with the first failure; the others run on.
Task<> WhenAll(std::vector<Task<>> tasks);

template <class T>
Task<> WithoutResult(Task<T> task) {
  (void)co_await task;
}
template <class T>
  requires(!std::is_void_v<T>)
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
  std::vector<Task<>> ends;
  for (const Task<T>& task : tasks) ends.push_back(WithoutResult(task));
  co_await WhenAll(std::move(ends));
  std::vector<T> results;
  for (const Task<T>& task : tasks) results.push_back(co_await task);
  co_return results;
}

}  // namespace engine

/// Parameters are taken by value, and the compiler checks it: only the object of a member task is a
/// reference.
template <class T, class First, class... Rest>
struct std::coroutine_traits<engine::Task<T>, First, Rest...> {
  static_assert((!std::is_reference_v<Rest> && ...), "a task takes its parameters by value");
  using Owner = std::conditional_t<std::is_reference_v<First>, std::remove_reference_t<First>, void>;
  using promise_type = engine::TaskPromise<T, Owner>;
};
