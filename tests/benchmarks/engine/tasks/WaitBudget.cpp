#include "engine/tasks/Wait.h"

#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

namespace {

/// Frames of 0.02 s while so many tasks do what `wait` does.
auto FramesWith(int tasks, Task<> (*wait)(CancelToken)) {
  return [tasks, wait](benchmark::State& state) {
    ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
    Time::SetClock(&clock);
    Application::Start({.window = false, .picture = false});
    CancelSource source;
    for (int i = 0; i < tasks; ++i) wait(source.Token()).Forget();
    for (auto _ : state) {
      clock.Advance(0.02);
      FrameLoop::RunFrame();
    }
    Application::End();
    Time::SetClock(nullptr);
  };
}

Budget delays("a frame while 10,000 tasks wait for time", 10, "us",
              FramesWith(10'000, [](CancelToken token) -> Task<> { co_await Delay(1e9, token); }));
Budget conditions("a frame while 1,000 tasks wait for conditions", 50, "us",
                  FramesWith(1'000, [](CancelToken token) -> Task<> {
                    co_await Until([] { return false; }, token);
                  }));
Budget steps("a frame in which 1,000 tasks take a step", 200, "us",
             FramesWith(1'000, [](CancelToken token) -> Task<> {
               while (true) co_await NextFrame(Point::Update, token);
             }));

}  // namespace
