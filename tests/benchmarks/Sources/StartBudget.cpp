#include "Sources/game/Startup/PreloadingController.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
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
static Budget startScreen("from the start to the start screen", 0.8, "s", [](benchmark::State& state) {
  Start(state, [] { return !Scene::FindFirst<Ortavia::Velodash::Startup::PreloadingController>(); });
});
