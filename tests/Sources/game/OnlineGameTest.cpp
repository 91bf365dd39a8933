// The whole game with a back end behind a network that comes and goes.
#include <gtest/gtest.h>

#include <ctime>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Server/Login/UserLoginService.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

// Only CPU time of the calling thread counts, so sleeping or waiting for the server's threads adds
// nothing. Two seconds and 500,000 nanoseconds give 2000.5.
static double MillisecondsOfThisThread() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

TEST(OnlineGameTest, LogsInAtItsOwnBackend) {
  RaceGame game({.beforeTheFirstFrame = &OwnBackend::Start});
  game.WaitUntil(
      [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the other side needs a moment, too
        return The::UserLoginService()->HasCompletedLogin();
      },
      "the login", 60);
  EXPECT_NE(The::UserLoginService()->AccountId(), "");
}

namespace {

struct Played {
  std::vector<double> frames;  // what each took
  int timesOnline = 0, timesOffline = 0, completedLevels = 0;
  bool isOnline = false;
};

/// Seven races and the menus between them. In trouble, the network goes and comes a hundred times.
Played Play(bool isInTrouble) {
  constexpr int races = 7, changes = 200, framesInMenu = 500, framesInRace = 1500;
  // The order of these four matters: they are destroyed in reverse, so the game goes first, then
  // the host it talks to, the back end behind that, and last the folder with its data.
  TemporaryFolder data;
  server::Backend backend({.data = data.path, .now = [] { return Time::UtcNow().UnixSeconds(); }});
  TestServer host(backend);
  RaceGame game({.beforeTheFirstFrame = [&] { BackendHosts::Current()->time = host.Address(""); }});
  auto isOnline = [] { return The::UserLoginService()->HasCompletedLogin(); };
  game.WaitUntil(isOnline, "the login", 60);

  Played played;
  auto listener = New<Object>();
  // Counting starts after the first login, so that one isn't included and each loss can be matched
  // with one return.
  The::AccountEvents()->ServerConnected += {listener, [&] { ++played.timesOnline; }};
  The::AccountEvents()->ServerDisconnected += {listener, [&] { ++played.timesOffline; }};
  auto setNetwork = [&](bool isThere) {
    // New connections are refused before the open ones are cut; the other way round, the game
    // could connect again in between.
    host.Refuse(!isThere);
    if (!isThere) host.CutSockets();
    DeviceProfile device = Device::Profile();
    device.network = isThere ? Reachability::LocalNetwork : Reachability::None;
    Device::SetProfile(device);
  };

  Random chance;
  // The fixed seed gives the calm and the troubled run the same moments, spread over 7 * (500 +
  // 1500) = 14000 frames.
  chance.Seed(5);
  std::vector<int> moments;
  for (int i = 0; i < changes; ++i) moments.push_back(chance.Range(0, races * (framesInMenu + framesInRace)));
  std::ranges::sort(moments);
  auto next = moments.begin();
  auto play = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      // The number of frames played so far is the clock. Several moments may fall on one frame,
      // hence a loop. Even positions take the network away and odd ones bring it back, so number 0
      // cuts it and number 199, the last, restores it.
      for (; next != moments.end() && *next <= int(played.frames.size()); ++next) {
        if (isInTrouble) setNetwork((next - moments.begin()) % 2 == 1);
      }
      // The clock starts after the network was switched, so only the game's own work is measured
      // and not the test's.
      const double start = MillisecondsOfThisThread();
      game.Frames(1);
      played.frames.push_back(MillisecondsOfThisThread() - start);
    }
  };
  for (int race = 0; race < races; ++race) {
    play(framesInMenu);
    game.StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    play(framesInRace);
    Input::Release();
    game.WaitForNextLevel();
  }
  // Brings the network back whatever the changes left behind, then waits for the login, so that
  // the last loss also gets its return before the counters are compared.
  setNetwork(true);
  game.WaitUntil(isOnline, "the login", 60);
  played.isOnline = true;
  played.completedLevels = The::PlayedLevels()->CompletedRegularAndBossLevelsCount();
  game.TakeLog();
  return played;
}

}  // namespace

TEST(OnlineGameTest, LongTroubleWithTheNetworkIsNoticedByNobody) {
  const Played calm = Play(false), troubled = Play(true);
  EXPECT_EQ(calm.timesOffline, 0);
  // Far fewer than the hundred cuts are demanded, as two changes close together can be over before
  // the game notices.
  EXPECT_GT(troubled.timesOffline, 10);
  EXPECT_EQ(troubled.timesOnline, troubled.timesOffline);
  EXPECT_EQ(troubled.completedLevels, calm.completedLevels);

  // A busy machine holds up some frames in peace, too; a change of the network has several frames to cost.
  constexpr size_t chance = 20;
  // Sorted from the longest down, so at(20) is the 21st longest frame and the 20 longest are left
  // out.
  auto longest = [](std::vector<double> frames) {
    std::ranges::sort(frames, std::greater());
    return frames.at(chance);
  };
  EXPECT_LT(longest(troubled.frames), longest(calm.frames) + 5) << "milliseconds";
}
