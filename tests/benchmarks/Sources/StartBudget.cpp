#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/Scene.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

/// Frames until `reached`, and a picture.
static void Start(benchmark::State& state, bool (*reached)()) {
  for (auto _ : state) {
    Application::Start({.window = false, .firstScene = "Startup"});
    do FrameLoop::RunFrame();
    while (!reached());
    DrawPicture();
    state.PauseTiming();
    Application::End();
    state.ResumeTiming();
  }
}

static Budget firstPicture("from the start to the first picture", 0.15, "s",
                           [](benchmark::State& state) { Start(state, [] { return true; }); });
static bool IsAtStartScreen() {
  using namespace Ortavia::Velodash;
  return LevelSetupUtility::IsLevelReady() && !Scene::FindFirst<Startup::PreloadingController>();
}
static Budget startScreen("from the start to the start screen", 0.8, "s",
                          [](benchmark::State& state) { Start(state, &IsAtStartScreen); });
// The bar must not stand still.
static Budget longestFrame("the longest frame of the start", 50, "ms a frame", [](benchmark::State& state) {
  for (auto _ : state) {
    Application::Start({.window = false, .firstScene = "Startup"});
    double longest = 0;
    do {
      const double start = Time::Real();
      FrameLoop::RunFrame();
      TakePicture();  // waits until it is drawn, as a window does
      longest = std::max(longest, Time::Real() - start);
    } while (!IsAtStartScreen());
    Application::End();
    Budget::Measured(state, longest * 1000);
  }
});
