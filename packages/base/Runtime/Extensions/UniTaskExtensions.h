// Awaits what answers by a callback, or not in time.
#pragma once

#include <functional>

#include "engine/tasks/Task.h"
#include "engine/tasks/Wait.h"

namespace RiruzuraVozav::Base {

struct TimeoutException : engine::Error {
  TimeoutException() : Error("no answer in time") {}
};

struct UniTaskExtensions {
  /// The first answer counts, from whatever thread it comes; who waits goes on on the main thread. An error
  /// of `method` itself fails the task.
  template <class T>
  static engine::Task<T> AsUniTask(const std::function<void(std::function<void(T)> answer)>& method) {
    engine::Completion<T> completion;
    try {
      method([completion](T value) { completion.Set(std::move(value)); });
    } catch (...) {
      completion.Fail(std::current_exception());
    }
    return completion;
  }

  /// TimeoutException when it takes longer than so many seconds of the game's time. The task runs on.
  template <class T>
  static engine::Task<T> Timeout(engine::Task<T> task, double seconds, engine::CancelToken token = {}) {
    if (co_await engine::WhenAny({task, engine::Delay(seconds, token)}) == 1) throw TimeoutException();
    co_return co_await task;
  }
};

}  // namespace RiruzuraVozav::Base
