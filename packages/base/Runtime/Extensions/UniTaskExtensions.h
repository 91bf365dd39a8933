// Awaits what answers by a callback.
#pragma once

#include <functional>

#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Base {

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
};

}  // namespace RiruzuraVozav::Base
