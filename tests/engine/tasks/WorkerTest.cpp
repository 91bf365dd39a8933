/*
 * Checks that work runs on other threads while its results, its errors and the end of what it held
 * come back to the main one. The coroutines wait for OnWorker or a Completion, and the tests run
 * frames until they have gone on. Counters that other threads touch are atomic; locals read by
 * reference must outlive the work, which the awaiting coroutine or Application::End sees to.
 */
#include "engine/tasks/Worker.h"

#include <thread>

#include "engine/core/MainThread.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;

namespace {

class WorkerTest : public Running {
 protected:
  void FramesUntil(const std::function<bool()>& done) {
    // Real threads keep real time, so the limit is 20 s on the steady clock and not a number of
    // frames; if it runs out, the ASSERT leaves this helper only, not the test.
    const auto start = std::chrono::steady_clock::now();
    while (!done() && std::chrono::steady_clock::now() - start < std::chrono::seconds(20)) Frames(1);
    ASSERT_TRUE(done());
  }
};

TEST_F(WorkerTest, ResultsAndErrorsComeBackToTheMainThread) {
  static std::string trace;
  trace.clear();
  auto work = []() -> Task<> {
    std::string text = "a text that the work reads where it stands";
    // The coroutine is suspended while the work reads text, so the reference holds; on the main
    // thread the result would be 0 and not the 42 characters.
    const size_t length = co_await OnWorker([&text] { return IsMainThread() ? 0 : text.size(); });
    trace += std::to_string(length);
    try {
      co_await OnWorker([] { throw KeyError("no file"); });
    } catch (const KeyError& error) {
      trace += IsMainThread() ? error.what() : "elsewhere";
    }
  };
  Task<> task = work();
  FramesUntil([&task] { return task.Done(); });
  EXPECT_EQ(trace, "42no file");
}

TEST_F(WorkerTest, AFrameWithTimeWaitsForWhatIsWantedSoon) {
  auto work = []() -> Task<> {
    for (int i = 0; i < 3; ++i)
      co_await OnWorkerSoon([] { std::this_thread::sleep_for(std::chrono::milliseconds(10)); });
  };
  Task<> task = work();
  Frames(1);
  EXPECT_TRUE(task.Done());
}

struct Witness : Object {
  explicit Witness(std::atomic<int>& m) : endedOnMain(m) {}
  ~Witness() override { endedOnMain += IsMainThread(); }
  std::atomic<int>& endedOnMain;
};

TEST_F(WorkerTest, WhatTheWorkHeldEndsOnTheMainThreadAndAllIsDoneWhenTheApplicationEnds) {
  std::atomic<int> done = 0, endedOnMain = 0;
  for (int i = 0; i < 100; ++i) {
    OnWorker([&done, held = New<Witness>(endedOnMain)] { ++done; }).Forget();
  }
  OnWorker([] { throw StateError("nobody saw it"); }).Forget();
  Application::End();
  EXPECT_EQ(done, 100);
  EXPECT_EQ(endedOnMain, 100);
  EXPECT_EQ(TakeLog(), "StateError: nobody saw it\n");
}

TEST_F(WorkerTest, ACompletionSetByAnotherThreadResumesOnTheMainOne) {
  Completion<std::string> answer;
  static bool onMain;
  onMain = false;
  auto wait = [](Task<std::string> task) -> Task<> { onMain = (co_await task) == "yes" && IsMainThread(); };
  Task<> task = wait(answer);
  std::atomic<int> first = 0;
  {
    // The jthreads join at the closing brace, so the four Sets are over, and still task isn't
    // done: it resumes in the next frame.
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) threads.emplace_back([&] { first += answer.Set("yes"); });
  }
  EXPECT_EQ(first, 1);
  EXPECT_FALSE(task.Done());
  Frames(1);
  EXPECT_TRUE(task.Done() && onMain);
}

}  // namespace
