/*
 * Times one button event from its sending until all its handlers are done, the best of twenty, in
 * a game that runs without a window and has its level ready.
 */
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "engine/core/DateTime.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "tests/benchmarks/Budget.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using namespace Ortavia::Velodash;

static const Benchmark reports([] {
  TemporaryFolder folder;
  // Declared before the start and unset after the end, so the application never runs on a clock
  // that is gone.
  ManualClock clock{DateTime(638'000'000'000'000'000, TimeKind::Utc)};
  Time::SetClock(&clock);
  Application::Start({.window = false, .picture = false, .dataFolder = folder.path, .firstScene = "Startup"});
  auto step = [&] {
    clock.Advance(0.02);
    FrameLoop::RunFrame();
  };
  while (!LevelSetupUtility::IsLevelReady()) step();
  CheckBudget("a report", 0.1, "ms", BestOf(20, [] {
                return SecondsOf([] { The::WindowEvents()->ButtonPressed.Invoke("Race"); });
              }));
  // Whatever the events left for a later frame gets one here, outside the measured time.
  step();
  Application::End();
  Time::SetClock(nullptr);
});
