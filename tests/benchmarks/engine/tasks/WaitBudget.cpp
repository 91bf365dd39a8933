/*
 * Times a frame while many tasks wait for a time, for a condition or for the next frame. The tasks
 * are started once and forgotten; the measured frames only advance the clock and run the loop.
 */
#include "engine/tasks/Wait.h"

#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// Seconds of a frame while so many tasks do what `wait` does.
double FrameWith(int tasks, Task<> (*wait)(CancelToken)) {
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  Time::SetClock(&clock);
  Application::Start({.window = false, .picture = false});
  CancelSource source;
  for (int i = 0; i < tasks; ++i) wait(source.Token()).Forget();
  const double seconds = TimeOf([&] {
    clock.Advance(0.02);
    FrameLoop::RunFrame();
  });
  Application::End();
  Time::SetClock(nullptr);
  return seconds;
}

const Benchmark waits([] {
  // A delay of 1e9 s never ends here. 1.3 us for 10,000 tasks leave no time to look at each one in
  // each frame.
  CheckBudget("a frame while 10,000 tasks wait for time", 1.3, "us",
              FrameWith(10'000, [](CancelToken token) -> Task<> { co_await Delay(1e9, token); }));
  CheckBudget(
      "a frame while 1,000 tasks wait for conditions", 40, "us",
      FrameWith(1'000, [](CancelToken token) -> Task<> { co_await Until([] { return false; }, token); }));
  // Here each task does run in each frame, with 120 ns for it.
  CheckBudget("a frame in which 1,000 tasks take a step", 120, "us",
              FrameWith(1'000, [](CancelToken token) -> Task<> {
                while (true) co_await NextFrame(Point::Update, token);
              }));
});

}  // namespace
