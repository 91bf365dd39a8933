// The levels that come after the game.
#include <gtest/gtest.h>

#include <ctime>
#include <thread>

#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Track/LevelPrefabConfig.h"
#include "engine/assets/RemoteContent.h"
#include "packages/bundles/Runtime/IBundlesService.h"
#include "tests/driver/Driver.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using RiruzuraVozav::Bundles::IBundlesProcess;
using RiruzuraVozav::Bundles::ProcessStatus;

namespace {

// Races on tracks that are downloaded while the game runs: they must stay after a restart, hold up
// no frame, and be replaced where they can't be had. BundledLevels starts the whole game, either
// with a server or with an address that refuses, and waits for a level. Download fetches a track,
// RaceOn finds its place in the list of levels, and Race changes the level and lets an AI drive
// it.
constexpr const char* track = "Tracks/CityRain";

struct BundledLevels : Driver {
  explicit BundledLevels(bool hasServer = true) : Driver({.firstScene = "Startup"}) { GoToStart(hasServer); }
  ~BundledLevels() {
    if (isOffline) TakeLog();  // others say that they miss the network
  }
  void GoToStart(bool hasServer) {
    // Set at each start, so a game that begins with a server and restarts without one is treated
    // as offline at its end.
    isOffline = !hasServer;
    if (hasServer) {
      OwnBackend::Start();
    } else {
      BackendHosts::Current()->time = "http://127.0.0.1:1";  // refuses at once
    }
    WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 60);
  }
  /// In milliseconds that the main thread worked. The server's clock is the machine's, so frames wait for it.
  double LongestFrameUntil(const std::function<bool()>& condition) {
    auto worked = [] {
      timespec time{};
      // Counts the time this thread spent computing. Sleeping and waiting for other programs don't
      // make a frame longer.
      clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
      return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    };
    double longest = 0;
    // Gives up after 10,000 frames, so a condition that never comes true can't hang the test. The
    // caller has to check what came of it.
    for (int i = 0; !condition() && i < 10'000; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      const double start = worked();
      Frames(1, 0.002);
      longest = std::max(longest, worked() - start);
    }
    return longest;
  }
  double Download(const std::string& address) {
    const Ref<IBundlesProcess> process = The::BundlesService()->CreateProcess({address});
    const Task<> load = process->LoadAsync();
    const double longest = LongestFrameUntil([&] { return load.Done(); });
    EXPECT_EQ(process->Status(), ProcessStatus::Completed) << process->Error().ToText();
    return longest;
  }
  bool isOffline = false;
  /// Where the level stands in the game's list.
  static int IndexOf(const std::string& address) {
    for (int i = 0; i < The::LevelsConfig()->LevelsCount(); ++i)
      if (The::LevelsConfig()->GetLevelConfigByIndex(i)->LevelPrefabAddress() == address) return i;
    // Not in the list. RaceOn passes the index on as it is, so it needs an address that the list
    // has.
    return -1;
  }
  void RaceOn(const std::string& address, bool toTheEnd = true) {
    The::LevelChanger()->SetCurrentLevelIndex(IndexOf(address));
    Race(toTheEnd);
  }
  void Race(bool toTheEnd = true) {
    The::LevelSetupUtility()->PerformLevelTransition(false, false);
    // Must come first: the old level was ready too, and could be taken for the new one.
    WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
    WaitUntil(&LevelSetupUtility::IsLevelReady, "the level", 30);
    The::LevelSetupUtility()->StartupLevelAtOnce();
    // The waiting below reads Level::Current, which has to exist by then.
    WaitUntil([] { return bool(Level::Current()); }, "the countdown", 10);
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    if (toTheEnd) WaitUntil([] { return Level::Current()->IsCompleted(); }, "the end of the race", 150);
  }
};

}  // namespace

TEST(BundledLevelsTest, ComeWhileTheGameIsPlayedAndStay) {
  BundledLevels game;
  EXPECT_FALSE(Assets::Exists(track));
  game.Download(track);
  // The first race follows the download. The second comes after a restart without a server, so the
  // track must be on the device.
  for (int start = 0; start < 2; ++start) {
    // Zero means that nothing is left to fetch.
    EXPECT_EQ(RemoteContent::DownloadSize({track}), 0);
    game.RaceOn(track);
    EXPECT_EQ(LevelPrefabConfig::Current()->sceneObject().Name().substr(0, 8), "CityRain");
    if (start == 1) break;
    game.End();
    game.Start();
    game.GoToStart(false);
  }
}

TEST(BundledLevelsTest, HoldUpNoRaceWhileTheyCome) {
  BundledLevels game;
  game.RaceOn("Tracks/Coast", false);
  // On a busy machine any frame may take long, but not one in each download.
  double usual = 0, longest = 0;
  for (int attempt = 0; attempt < 8; ++attempt) {
    int frames = 0;
    // Keeps the longest frame of all attempts, measured over 300 frames without a download. If
    // that is 6 ms, a download must stay below 8.
    usual = std::max(usual, game.LongestFrameUntil([&] { return ++frames > 300; }));
    longest = game.Download("Tracks/CoastNight");
    if (longest < usual + 2) break;
    // Without this the next attempt would find the track already there and measure no download at
    // all.
    const Task<bool> cleared = RemoteContent::ClearCache("Tracks/CoastNight");
    game.LongestFrameUntil([&] { return cleared.Done(); });
  }
  EXPECT_LT(longest, usual + 2) << "ms";
  std::printf("longest frame %.2f ms, without a download %.2f\n", longest, usual);
}

TEST(BundledLevelsTest, AreNotMissedWithoutANetwork) {
  BundledLevels game(false);
  for (int i = 0; i < 20; ++i) {
    // Each turn moves the progress on by a level, so 20 choices in a row are looked at.
    The::PlayerProfile()->OnLevelCompleted(
        {ELevelType::Regular, 8, 1, The::LevelChanger()->IsOnMainLevelCounter()});
    The::LevelChanger()->SetupCurrentLevelIndex();
    EXPECT_TRUE(Assets::Exists(The::LevelChanger()->GetCurrentLevelConfig()->LevelPrefabAddress())) << i;
  }
}

TEST(BundledLevelsTest, ARivalWhoseTrackIsMissingDrivesOnAnother) {
  BundledLevels game(false);
  BossGameData& progress = The::PlayerProfile()->BossData();
  // The third rival, counted from 0. Both numbers are set so that they agree.
  progress.TotalBossPassedCount = progress.CurrentBossIndex = 2;
  BossFightHelper::PrepareForBossLevel();
  The::LevelChanger()->SetupCurrentLevelIndex();
  game.Race();
  EXPECT_EQ(LevelPrefabConfig::Current()->sceneObject().Name().substr(0, 6), "Canyon");
  // Another track was taken, but it still counts as the race against the rival.
  EXPECT_EQ(The::LevelChanger()->LastActiveLevelType(), ELevelType::Boss);
}
