// The whole game with a back end behind a network that comes and goes.
#include <gtest/gtest.h>

#include <ctime>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Server/Login/UserLoginService.h"
#include "packages/server/Runtime/Backend.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;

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

TEST(OnlineGameLongTest, NobodyNoticesANetworkThatComesAndGoes) {
  TemporaryFolder data;
  server::Backend backend({.data = data.path, .now = [] { return Time::UtcNow().UnixSeconds(); }});
  TestServer host(backend);
  RaceGame game({.beforeTheFirstFrame = [&] { BackendHosts::Current()->time = host.Address(""); }});
  auto isOnline = [] { return The::UserLoginService()->HasCompletedLogin(); };
  game.WaitUntil(isOnline, "the login", 60);

  auto listener = New<Object>();
  int connected = 1, disconnected = 0;
  The::EventManager()->ServerConnected += {listener, [&] { ++connected; }};
  The::EventManager()->ServerDisconnected += {listener, [&] { ++disconnected; }};

  Random chance;
  chance.Seed(5);
  bool changes = false, isThere = true;
  int left = 0, changed = 0;
  std::vector<double> calm, troubled;  // what each frame took
  /// So many frames, in which the network goes and comes at random, or stays.
  auto play = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      if (changes && --left < 0) {
        isThere = !isThere;
        host.Refuse(!isThere);
        if (!isThere) host.CutSockets();
        DeviceProfile device = Device::Profile();
        device.network = isThere ? Reachability::LocalNetwork : Reachability::None;
        Device::SetProfile(device);
        left = chance.Range(10, isThere ? 200 : 60);
        changed += isThere;
      }
      const double start = MillisecondsOfThisThread();
      game.Frames(1);
      (changes ? troubled : calm).push_back(MillisecondsOfThisThread() - start);
    }
  };
  while (changed < 100) {
    play(500);  // in the menu
    game.StartRace();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    play(1500);
    Input::Release();
    game.WaitForNextLevel();
    changes = !changes;
  }
  const int before = The::PlayerProfile()->CompletedRegularAndBossLevelsCount();
  changes = false;
  host.Refuse(false);
  DeviceProfile device = Device::Profile();
  device.network = Reachability::LocalNetwork;
  Device::SetProfile(device);
  game.WaitUntil(isOnline, "the login", 60);
  EXPECT_EQ(The::PlayerProfile()->CompletedRegularAndBossLevelsCount(), before);
  EXPECT_EQ(connected, disconnected + 1);
  EXPECT_GT(connected, 20);

  std::ranges::sort(calm);
  std::ranges::sort(troubled);
  const double longestCalm = calm.back(), longestTroubled = troubled.back();
  RecordProperty("longestCalmFrame", std::to_string(longestCalm));
  RecordProperty("longestTroubledFrame", std::to_string(longestTroubled));
  std::printf("longest frames: %.2f ms in peace, %.2f ms in trouble; medians %.2f, %.2f; online %d times\n",
              longestCalm, longestTroubled, calm[calm.size() / 2], troubled[troubled.size() / 2], connected);
  EXPECT_LT(longestTroubled, longestCalm + 5);
  game.TakeLog();
}
