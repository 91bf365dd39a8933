/*
 * Measures a start of the game as a player waits for it: until the first picture, until the start
 * screen, and the longest single frame on the way. Each sample starts the application and ends it
 * again, so samples don't continue one another. Ending is left out of the times.
 */
#include <epoxy/gl.h>

#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/render/Screenshot.h"
#include "engine/scene/Scene.h"
#include "tests/benchmarks/Budget.h"

using namespace engine;

/// Seconds until `reached`, and a picture.
static double Start(bool (*reached)()) {
  const double seconds = SecondsOf([&] {
    Application::Start({.window = false, .firstScene = "Startup"});
    // At least one frame runs before the question is asked, so a condition that is true at once
    // measures exactly one frame and its picture.
    do FrameLoop::RunFrame();
    while (!reached());
    DrawPicture();
  });
  Application::End();
  return seconds;
}

static bool IsAtStartScreen() {
  using namespace Ortavia::Velodash;
  // A ready level isn't enough: the preloading controller must be gone from the scene as well.
  return LevelSetupUtility::IsLevelReady() && !Scene::FindFirst<Startup::PreloadingController>();
}

/// Seconds.
static double LongestFrame() {
  Application::Start({.window = false, .firstScene = "Startup"});
  double longest = 0;
  do {
    // Application::Start lies outside this time; only the frames after it compete for the longest.
    longest = std::max(longest, SecondsOf([] {
                         FrameLoop::RunFrame();
                         DrawPicture();
                         glFinish();  // as a window waits
                       }));
  } while (!IsAtStartScreen());
  Application::End();
  return longest;
}

static const Benchmark start([] {
  CheckBudget("from the start to the first picture", 0.1, "s",
              BestOf(5, [] { return Start([] { return true; }); }));
  CheckBudget("from the start to the start screen", 0.8, "s",
              BestOf(3, [] { return Start(&IsAtStartScreen); }));
  // The bar must not stand still.
  CheckBudget("the longest frame of the start", 50, "ms", BestOf(3, &LongestFrame));
});
