#include <cstdio>
#include <filesystem>

#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Services/The.h"
#include "engine/core/DateTime.h"
#include "engine/core/Error.h"
#include "engine/host/Application.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/render/Screenshot.h"
#include "engine/storage/Folders.h"

using namespace engine;
using Ortavia::Velodash::The;

namespace {

constexpr const char* firstScene = "Startup";

int Play() {
  Application::Start({.firstScene = firstScene});
  int exitCode = Application::Run();
  Application::End();
  return exitCode;
}

/// Without a display the game plays by itself, as fast as it can, and keeps pictures. The player's own data
/// stays untouched.
int PlayAlone() {
  constexpr int seconds = 30, framesPerSecond = 60;
  std::filesystem::path folder = Folders::Cache() / "played-alone";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);

  SystemClock watch;
  int64_t start = watch.Ticks();
  ManualClock clock(watch.UtcNow());
  Time::SetClock(&clock);
  Application::Start({.window = false, .dataFolder = folder, .firstScene = firstScene});
  int pictures = 0;
  for (int frame = 1; frame <= seconds * framesPerSecond && !Application::IsQuitting(); ++frame) {
    clock.Advance(1.0 / framesPerSecond);
    FrameLoop::RunFrame();
    if (frame == 3 * framesPerSecond) The::LevelSetupUtility()->StartupLevel();
    if (frame % (10 * framesPerSecond) == 0) {
      Screenshot(folder / ("picture-" + std::to_string(++pictures) + ".png"));
    }
  }
  const int exitCode = Application::IsQuitting() ? Application::Run() : 0;  // somebody gave up
  Application::End();
  Time::SetClock(nullptr);
  if (exitCode != 0) return exitCode;

  std::printf(
      "There is no display, so the car drove alone for %d seconds; that took %.1f.\n"
      "%d pictures of it are in %s\n",
      seconds, double(watch.Ticks() - start) / 1e7, pictures, folder.c_str());
  return 0;
}

}  // namespace

int main() {
  try {
    return Window::CanBeShown() ? Play() : PlayAlone();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Velodash can't start: %s\n", error.what());
    return 1;
  }
}
