/*
 * Runs jobs on a few threads and brings functions back to the main thread. A job waits in the
 * queue of Workers until a thread takes it. PostToMain adds to `posted`, which has a mutex of its
 * own; AwaitPosted sleeps until something is there, and RunPosted takes it out and calls it.
 */
#include "engine/tasks/Worker.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Static.h"
#include "engine/host/FrameLoop.h"
#include "engine/tasks/Inside.h"

namespace engine {

namespace {

std::mutex postedMutex;
std::condition_variable arrived;
std::vector<std::function<void()>> posted;

std::vector<std::function<void()>> TakePosted() {
  std::lock_guard lock(postedMutex);
  // Swapping out the whole list lets the functions run without the lock, so they may post again;
  // that waits for the next call.
  return std::exchange(posted, {});
}

/// A few threads that end when nothing is left to do.
class Workers {
 public:
  ~Workers() {
    Finish();
    TakePosted();  // what came after the last frame isn't for the next run
  }

  void Run(std::function<void()> job) {
    {
      std::lock_guard lock(mutex_);
      jobs_.push_back(std::move(job));
    }
    wake_.notify_one();
    // A core count of 0, for unknown, gives 2 threads, and 16 gives 4. The list of threads has no
    // lock: Run and Finish belong on one thread.
    const size_t most = std::clamp(std::thread::hardware_concurrency(), 2u, 4u);
    if (threads_.size() < most) threads_.emplace_back([this] { Work(); });
  }

  /// Waits for all that was begun.
  void Finish() {
    {
      std::lock_guard lock(mutex_);
      finishing_ = true;
    }
    wake_.notify_all();
    // Destroying a jthread joins it, so no worker is left to read the flag when it is reset
    // without the lock. A later Run starts new threads.
    threads_.clear();
    finishing_ = false;
  }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return finishing_ || !jobs_.empty(); });
      // Finishing alone ends no thread: the queue must be empty, too.
      if (jobs_.empty()) return;
      std::function<void()> job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      job();
      PostToMain([job = std::move(job)] {});  // what it holds ends where it was made
      lock.lock();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> jobs_;
  bool finishing_ = false;
  std::vector<std::jthread> threads_;
};
Static<Workers> workers;

const bool hooked = FrameLoop::On(Phase::Answers, [] { RunPosted(); });

}  // namespace

void PostToMain(std::function<void()> function) {
  {
    std::lock_guard lock(postedMutex);
    posted.push_back(std::move(function));
  }
  arrived.notify_one();
}

bool AwaitPosted(double seconds) {
  std::unique_lock lock(postedMutex);
  return arrived.wait_for(lock, std::chrono::duration<double>(seconds), [] { return !posted.empty(); });
}

bool RunPosted() {
  auto now = TakePosted();
  for (auto& function : now) {
    try {
      function();
    } catch (...) {
      LogException(std::current_exception());
    }
  }
  return !now.empty();
}

void DropPosted() { TakePosted(); }
void FinishWorkers() { workers->Finish(); }

void RunOnWorker(std::function<void()> job) { workers->Run(std::move(job)); }

}  // namespace engine
