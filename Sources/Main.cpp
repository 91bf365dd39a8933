/*
 * Starts the game in one of two ways: in a window for a player, or, where no window can be shown,
 * as a race that the car drives without one. Both ways start the application, connect, run frames
 * and end the application. The lonely race steps its own clock and watches for the finish through
 * WatchedRace. main turns exceptions into a message and exit code 1, and an unknown argument into
 * exit code 2.
 */
#include <cstdio>
#include <filesystem>
#include <span>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/core/DateTime.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/host/Application.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Network.h"
#include "engine/host/Time.h"
#include "engine/host/Window.h"
#include "engine/render/Screenshot.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

constexpr const char* firstScene = "Startup";

class WatchedRace final : public Object {
 public:
  // Zero means not finished yet: the loop in PlayAlone runs on until this changes.
  int place = 0, cars = 0;  // of the player's car, once it has finished
  bool isStarted = false;

  void Start() {
    isStarted = true;
    // Subscribed before the level starts, so that the finish can't be missed.
    The::RaceEvents()->PlayerFinished.Subscribe<&WatchedRace::OnPlayerFinished>(this);
    The::LevelSetupUtility()->StartupLevelAtOnce();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
  }

 private:
  void OnPlayerFinished() {
    place = Level::Current()->PlayerCarPlaceInRace();
    cars = int(GameUtils::GetAllCarsInRace().size());
  }
};

/// A second game would replace what the first one saves.
bool IsPlayedAlready() {
  // The second game's own message box is needed only if the first one's window can't be called to
  // the front.
  const std::optional<int> other = Preferences::OtherUser();
  if (!other) return false;
  std::puts("Velodash runs already.");
  if (!Window::CallToFront(*other)) Window::Say("Velodash runs already.");
  return true;
}

/// Its own back end answers without a network.
void Connect() {
  Ortavia::OwnBackend::Start();
  // The hosts are asked only after the own back end has started. The network is followed only if
  // they are on another machine.
  if (!Ortavia::BackendHosts::Current()->AreOnThisMachine()) Network::Follow();
}

/// The game brings its debug menu, and servers know whose account it is.
void BecomeDeveloper() {
  // Changes a copy of the profile and sets it whole, so that the device's other values stay as
  // they are.
  DeviceProfile device = Device::Profile();
  device.developmentBuild = true;
  Device::SetProfile(std::move(device));
}

int Play(bool asDeveloper) {
  // Comes before Application::Start, so that a second game leaves without having started anything.
  // It still counts as a success, with exit code 0.
  if (IsPlayedAlready()) return 0;
  Application::Start({.firstScene = firstScene});
  if (asDeveloper) BecomeDeveloper();
  Connect();
  int exitCode = Application::Run();
  Application::End();
  return exitCode;
}

/// Without a display the game drives a race by itself, as fast as it can, and keeps pictures. The player's
/// own data stays untouched.
int PlayAlone() {
  constexpr int framesPerSecond = 60, longestRace = 150;  // seconds
  std::filesystem::path folder = Folders::Cache() / "played-alone";
  // What an earlier run left is removed, so the race begins without old data and the pictures
  // counted at the end are all from this run.
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);

  // Two clocks: this one measures how long the run really takes, the manual one tells the game its
  // time and moves only when a frame advances it.
  SystemClock watch;
  int64_t start = watch.Ticks();
  ManualClock clock(watch.UtcNow());
  Time::SetClock(&clock);
  Application::Start({.window = false, .dataFolder = folder, .firstScene = firstScene});
  Connect();
  auto race = New<WatchedRace>();
  int pictures = 0;
  // At most 150 * 60 = 9000 frames. The loop ends sooner when the car has finished or the
  // application is quitting.
  for (int frame = 1; frame <= longestRace * framesPerSecond && !Application::IsQuitting() && !race->place;
       ++frame) {
    // Each frame is a sixtieth of a second to the game, however long it takes to compute.
    clock.Advance(1.0 / framesPerSecond);
    FrameLoop::RunFrame();
    if (!race->isStarted && LevelSetupUtility::IsLevelReady()) race->Start();
    // Every 600 frames, which is ten seconds of game time: frame 600 gives picture-1.png, and a
    // full run gives 15.
    if (frame % (10 * framesPerSecond) == 0) {
      Screenshot(folder / ("picture-" + std::to_string(++pictures) + ".png"));
    }
  }
  // The result is copied first, because the race is let go before the application ends.
  const int place = race->place, cars = race->cars;
  race = nullptr;
  const int exitCode = Application::IsQuitting() ? Application::Run() : 0;  // somebody gave up
  Application::End();
  // The clock is a local variable, so Time must let go of it before this function returns.
  Time::SetClock(nullptr);
  if (exitCode != 0) return exitCode;
  // main prints this and returns 1. A quit with an exit code of its own has already returned
  // above.
  if (place == 0) throw Error("the car never reached the finish");

  // A tick is 100 nanoseconds, so dividing by 1e7 gives seconds: 25,000,000 ticks are 2.5.
  std::printf(
      "There is no display, so the car drove a race alone: %s. That took %.1f seconds.\n"
      "%d pictures of it are in %s\n",
      place == 1 ? "it won" : Format("a bot won, and it came in as number {0} of {1}", place, cars).c_str(),
      double(watch.Ticks() - start) / 1e7, pictures, folder.c_str());
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  bool log = false, developer = false;
  for (const std::string_view argument : std::span(arguments, size_t(count)).subspan(1)) {
    if (argument == "--log") {
      log = true;
    } else if (argument == "--developer") {
      developer = true;
    } else {
      std::fputs("usage: play [--log] [--developer]\n", stderr);
      return 2;
    }
  }
  // Set before anything starts, so that --log covers the start as well.
  PrintLogFrom(log ? LogLevel::Information : LogLevel::Assertion);
  try {
    // The developer switch matters only with a window: PlayAlone doesn't take it.
    return Window::CanBeShown() ? Play(developer) : PlayAlone();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Velodash can't start: %s\n", error.what());
    Window::Say(Format("Velodash can't start: {0}", error.what()));
    return 1;
  }
}
