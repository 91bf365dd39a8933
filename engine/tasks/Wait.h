// What tasks wait for: frames, time, conditions, and several tasks at once.
#pragma once

#include <functional>
#include <vector>

#include "engine/tasks/Cancel.h"
#include "engine/tasks/Task.h"

namespace engine {

/// The points of a frame at which tasks go on, as the phases of FrameLoop have them.
enum class Point { Early, Physics, Update, Late, End };

enum class TimeFlow {
  Game,      // scaled: stands still while the game is paused
  Unscaled,  // real time as the frames see it
  Real,      // the clock's
};

// What waits here and is held by nobody any more is forgotten: its condition isn't asked again.

/// Ends at that point of the next frame; for Physics, of the next physics step.
Task<> NextFrame(Point point = Point::Update, CancelToken token = {});
/// Ends when all of this frame but picture and sound is done.
Task<> EndOfFrame(CancelToken token = {});
/// Ends at the first update that is so many seconds later, and never in this frame.
Task<> Delay(double seconds, TimeFlow kind = TimeFlow::Game, CancelToken token = {});
Task<> Delay(double seconds, CancelToken token);
/// Ends at once when the condition holds already; else it is asked at every update.
Task<> Until(std::function<bool()> condition, CancelToken token = {});

/// For large work on the main thread, which waits for it before each of its steps: so it is spread over
/// frames, and the picture goes on. Ends at once while this frame has time to spare, else in one of the next;
/// each frame does one step at least. Where the clock is moved by hand, a frame has all the time.
Task<> SpareTime(CancelToken token = {});

/// Tasks of any kind, when only their ends matter: WhenAll({LoadCar(), LoadTrack(), Delay(1)}).
class Tasks {
 public:
  struct Any {
    template <class T>
    Any(const Task<T>& task) : outcome(task.Started()) {}
    std::shared_ptr<Outcome> outcome;
  };
  Tasks(std::initializer_list<Any> tasks) : tasks_(tasks) {}
  template <class T>
  Tasks(const std::vector<Task<T>>& tasks) : tasks_(tasks.begin(), tasks.end()) {}

  const std::vector<Any>& All() const { return tasks_; }

 private:
  std::vector<Any> tasks_;
};

/// Ends with the last of them, or with the first failure; the others run on.
Task<> WhenAll(Tasks tasks);
/// Ends with the first of them and says which, or throws its error; the others run on.
Task<size_t> WhenAny(Tasks tasks);
/// The results in the order of the tasks.
template <class T>
  requires(!std::is_void_v<T>)
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
  co_await WhenAll(Tasks(tasks));
  std::vector<T> results;
  for (Task<T>& task : tasks) results.push_back(co_await std::move(task));
  co_return results;
}

/// Waits for a task that knows nothing of the token. Once that is cancelled, the wait ends and the task runs
/// on.
template <class T>
Task<T> Cancellable(Task<T> task, CancelToken token) {
  co_await WhenAny({task, Delay(std::numeric_limits<double>::infinity(), token)});
  token.ThrowIfCancelled();
  co_return co_await task;
}

}  // namespace engine
