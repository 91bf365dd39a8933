/*
 * Carries functions from other threads to the main thread through one list under a mutex: posting
 * appends and wakes a waiter, and the answers' phase of a frame takes the whole list and runs it.
 */
#include "engine/net/Answers.h"

#include <condition_variable>
#include <mutex>
#include <vector>

#include "engine/core/Log.h"
#include "engine/host/FrameLoop.h"

namespace engine {

namespace {

std::mutex mutex;
std::condition_variable arrived;
std::vector<std::function<void()>> waiting;

std::vector<std::function<void()>> Take() {
  std::lock_guard lock(mutex);
  // Emptied under the lock but run outside it, so a function may post another, which waits for the
  // next round.
  return std::exchange(waiting, {});
}

void TellAll() {
  for (auto& tell : Take()) {
    try {
      tell();
    } catch (...) {
      LogException(std::current_exception());
    }
  }
}

const bool hooked = FrameLoop::On(Phase::Answers, TellAll) && FrameLoop::OnEnd([] { Take(); });

}  // namespace

void Answers::Post(std::function<void()> tell) {
  {
    std::lock_guard lock(mutex);
    waiting.push_back(std::move(tell));
  }
  arrived.notify_one();
}

bool Answers::Wait(double seconds) {
  std::unique_lock lock(mutex);
  return arrived.wait_for(lock, std::chrono::duration<double>(seconds), [] { return !waiting.empty(); });
}

}  // namespace engine
