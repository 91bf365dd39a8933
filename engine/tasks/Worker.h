// Other threads: work for them, and the way back.
#pragma once

#include <functional>

#include "engine/tasks/Task.h"

namespace engine {

/// Runs on the main thread at the next point of a frame, the one in progress included. From any thread.
void PostToMain(std::function<void()> function);

void RunOnWorker(std::function<void()> job);

/// A frame with time to spare waits for the jobs that hold one.
class Awaited {
 public:
  Awaited() { ++count_; }
  Awaited(const Awaited&) : Awaited() {}
  ~Awaited() { --count_; }
  static bool Any() { return count_ > 0; }

 private:
  inline static std::atomic<int> count_ = 0;
};

/// Runs a function on one of a few worker threads and gives its result, or its error, to who waits. Work that
/// was begun is always finished, also when the application ends.
template <class F>
auto OnWorker(F function) {
  using Result = std::invoke_result_t<F&>;
  Completion<Result> completion;
  RunOnWorker([completion, function = std::move(function)]() mutable {
    try {
      if constexpr (std::is_void_v<Result>) {
        function();
        completion.Set();
      } else {
        completion.Set(function());
      }
    } catch (...) {
      completion.Fail(std::current_exception());
    }
  });
  return Task<Result>(completion);
}

/// What OnWorker does for somebody who has to go on soon. The frame waits for it with half of its spare time,
/// see SpareTime: so reading a small file ends where it began, and in tests everything does.
template <class F>
auto OnWorkerSoon(F function) {
  return OnWorker([function = std::move(function), awaited = Awaited()]() mutable { return function(); });
}

}  // namespace engine
