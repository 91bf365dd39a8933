// Levels that come before the player needs them.
#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Level/LevelChanger.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Services/Events/DownloadEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "engine/assets/Assets.h"
#include "tests/Sources/game/Level/RacesUntil.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/support/ScriptedBundles.h"
#include "tests/support/TestServer.h"

using namespace Ortavia;
using namespace RiruzuraVozav::Bundles;

// Runs the real download manager on a scripted bundles service, so the test ends each download by
// hand. The sizes tell what is lacking: 0 means the level is here, more means bytes still to
// fetch. The constructor marks the configured levels as here, a test then raises the sizes of
// those it wants missing, and Begin starts the manager.
class LevelDownloadsTest : public ProfileTest {
 protected:
  LevelDownloadsTest() {
    UpdateLayersManager::Create(UpdatesSystem::Instance());
    The::SetBundlesService(service);
    // The manager asks this address whether the storage can be reached. Without an answer
    // WaitForTheStorage would run out of time.
    server.Answer("/reachability.test", {.body = "here"});
    BundlesStorageURLProvider::SetBundlesStorageURLOverride(server.Address("/"));
    for (const Ref<LevelConfig>& level : The::LevelsConfig()->m_LevelConfigs)
      service->sizes[level->LevelPrefabAddress()] = 0;
    for (const Ref<SpecialLevelConfig>& level : The::SpecialLevelsConfig()->LevelConfigs())
      service->sizes[level->LevelPrefabAddress()] = 0;
  }
  void TearDown() override {
    // The override is static and the server goes with the fixture, so the address must not stay
    // behind for the next test.
    BundlesStorageURLProvider::SetBundlesStorageURLOverride("");
    TakeLog();
  }
  void Begin() {
    Ref<DownloadEvents> events = The::DownloadEvents();
    // Joined before the manager starts, so that no completed level is missed.
    events->LevelContentDownloadCompleted +=
        {listener, [this](const std::string& level) { came += level + " "; }};
    manager()
        .Initialize(The::LevelContentDownloadParameters(), The::LevelsConfig()->m_LevelConfigs,
                    The::SpecialLevelsConfig()->LevelConfigs())
        .Forget();
    // Activated without waiting for Initialize to end, whose task is let go.
    manager().Activate();
  }
  void WaitForTheStorage() {
    WaitUntil([] { return manager().IsBundlesStorageReachable(); }, "the storage answers");
  }
  static LevelContentDownloadManager& manager() { return *The::LevelContentDownloadManager(); }
  void Win(int races) {
    for (int i = 0; i < races; ++i) {
      // The profile counts the race before the event is raised, so those who hear the event find
      // the new number.
      profile().OnLevelCompleted({ELevelType::Regular, 8, 1, true});
      The::LevelEvents()->LevelCompleted.Invoke(true);
    }
  }
  /// What was asked for since the last call.
  std::string Asked() {
    std::string asked;
    // The index told_ stays where the last call stopped, so each process is named once. With two
    // processes told and a third begun, the next call gives just the third.
    for (; told_ < service->processes.size(); ++told_) asked += service->processes[told_]->Id() + " ";
    return asked;
  }
  void EndDownload(ProcessStatus how) {
    const Ref<ScriptedProcess> process = service->processes.back();
    // The size drops to 0 before the process ends, so whoever asks the service on completion finds
    // the level here. After a failure it stays, and the level is still missing.
    if (how == ProcessStatus::Completed) service->sizes[process->Id()] = 0;
    process->End(how);
  }

  TestServer server;
  Ref<ScriptedBundles> service = New<ScriptedBundles>();
  Ref<Object> listener = New<Object>();
  std::string came;

 private:
  size_t told_ = 0;
};

TEST_F(LevelDownloadsTest, BeginWithTheFifthRaceAndMissionsWithTheFirst) {
  for (const char* track : {"Tracks/CityRain", "Tracks/CanyonStorm", "Tracks/ForestMist", "Tracks/DeadTown"})
    service->sizes[track] = 2'000'000;
  Begin();
  WaitForTheStorage();
  // The storage is reachable and four tracks are missing, but without a race won nothing is
  // fetched.
  EXPECT_EQ(Asked(), "");
  Win(1);
  EXPECT_EQ(Asked(), "Tracks/DeadTown ");
  EndDownload(ProcessStatus::Completed);
  // The end of a process is noticed with the next frame, so came is read after it.
  Frames(1);
  EXPECT_EQ(came, "DeadTown ");
  // Makes four races with the one before, still one short of the fifth that regular levels wait
  // for.
  Win(3);
  EXPECT_EQ(Asked(), "");
  // Decides which rival is next, here the one on ForestMist. It must be set before the fifth win,
  // which starts the downloads.
  profile().BossData().TotalBossPassedCount = 3;
  Win(1);
  EXPECT_EQ(Asked(), "Tracks/CityRain Tracks/ForestMist ") << "the next regular level and the next boss";
  EXPECT_TRUE(manager().IsRegularOrBossLevelBeingDownloaded());

  // The processes are in order of asking: 0 is DeadTown, 1 CityRain, 2 ForestMist. Ending 1 frees
  // the regular turn for CanyonStorm while 2 still runs.
  service->processes[1]->End(ProcessStatus::Completed);
  Frames(1);
  EXPECT_EQ(Asked(), "Tracks/CanyonStorm ") << "the rival's is on its way already";
  service->processes[2]->End(ProcessStatus::Completed);
  Frames(1);
  EXPECT_EQ(came, "DeadTown CityRain ForestMist ");
  EndDownload(ProcessStatus::Completed);
  Frames(1);
  // CityRain and ForestMist were ended directly, without setting their sizes to 0, so the manager
  // goes by the completed process here.
  EXPECT_TRUE(manager().IsAllLevelsContentAreDownloaded());
  EXPECT_FALSE(manager().IsRegularOrBossLevelBeingDownloaded());
}

TEST_F(LevelDownloadsTest, AFailingLevelIsTriedLaterAndLater) {
  service->sizes["Tracks/CanyonStorm"] = service->sizes["Tracks/HarbourDusk"] = 2'000'000;
  // Won before the manager starts, so it has to take the number from the profile and not from the
  // events.
  Win(20);
  Begin();
  WaitForTheStorage();
  std::string story;
  double last = Time::Game();
  for (int i = 0; i < 7; ++i) {
    std::string asked;
    // Asked names a process once, so the poll that finds one must also keep its name. A second
    // call after the wait would return nothing.
    WaitUntil([&] { return !(asked = Asked()).empty(); }, "a download", 20);
    // The time since the last failure in whole game seconds, which hides the few frames that the
    // steps take.
    story += asked + std::to_string(RoundToInt(float(Time::Game() - last))) + " ";
    last = Time::Game();
    EndDownload(ProcessStatus::Failed);
  }
  // The waits grow by 5 seconds up to 15 and stay there. After the fifth failure of CanyonStorm
  // the next level gets its turn at once, and its own waits begin again with 5.
  EXPECT_EQ(story,
            "Tracks/CanyonStorm 0 Tracks/CanyonStorm 5 Tracks/CanyonStorm 10 Tracks/CanyonStorm 15 "
            "Tracks/CanyonStorm 15 Tracks/HarbourDusk 0 Tracks/HarbourDusk 5 ");
}

TEST_F(LevelDownloadsTest, StopWithTheNetworkAndGoOnWithIt) {
  service->sizes["Tracks/CanyonStorm"] = 2'000'000;
  Win(20);
  Begin();
  WaitForTheStorage();
  EXPECT_EQ(Asked(), "Tracks/CanyonStorm ");
  // Starts as true, so that nothing but an answer of false can make the later check hold.
  bool isHere = true;
  manager().DownloadSpecificLevelContent("Tracks/CanyonStorm", {listener, [&](bool here) { isHere = here; }});
  DeviceProfile device = Device::Profile();
  device.network = Reachability::None;
  Device::SetProfile(device);
  // Losing the network cancels the running download and also answers whoever was waiting for that
  // level.
  Frames(2);
  EXPECT_EQ(service->processes.back()->Status(), ProcessStatus::Cancelled);
  EXPECT_FALSE(isHere);
  // Twice the longest wait between tries, so the silence can't be just a pause before the next
  // one.
  Seconds(30);
  EXPECT_EQ(Asked(), "");
  device.network = Reachability::LocalNetwork;
  Device::SetProfile(device);
  // The download begins again by itself once the storage is reachable, without another race won.
  WaitForTheStorage();
  EXPECT_EQ(Asked(), "Tracks/CanyonStorm ");
}

TEST_F(LevelDownloadsTest, AreNotAskedForWhenAllIsHere) {
  Win(20);
  Begin();
  Seconds(1);
  EXPECT_TRUE(manager().IsAllLevelsContentAreDownloaded());
  EXPECT_EQ(Asked(), "");
  // With nothing missing, not even the question whether the storage is reachable is sent.
  EXPECT_TRUE(server.Requests().empty());
}

TEST_F(LevelDownloadsTest, TheGamesOwnLevelsAreThereWhateverFails) {
  const auto own = The::LevelsConfig()->GetLevelConfigByIndex(0);
  // Asked ahead of Begin, while the manager knows no sizes yet.
  EXPECT_TRUE(manager().IsLevelDownloaded(*own)) << "before anybody looked";
  auto& missing = The::LevelsConfig()->m_LevelConfigs[1]->levelPrefabAssetReference;
  // Points the second level at a track that doesn't exist. The reference leads into the shared
  // config, so the old value is kept and put back at the end.
  const auto city = std::exchange(missing, AssetRef<SceneObject>("Tracks/Elsewhere"));
  // The service can't tell sizes now, yet initialization must end and the game's own level must
  // count as here.
  service->knowsSizes = false;
  Begin();
  EXPECT_TRUE(manager().IsInitialized());
  EXPECT_TRUE(manager().IsLevelDownloaded(*own));
  EXPECT_FALSE(manager().IsLevelDownloaded("Tracks/Elsewhere"));
  Win(1);
  The::LevelChanger()->SetupCurrentLevelIndex();
  EXPECT_EQ(The::LevelChanger()->CurrentLevelIndex(), 0);
  EXPECT_FALSE(The::LevelChanger()->MissedLevel()) << "it isn't due yet";
  // Once the second level is due and not here, it is reported as missed. After a single race the
  // first level was simply the current one.
  profile().SetCompletedLevelsCount(RacesUntil("City", 20));
  The::LevelChanger()->SetupCurrentLevelIndex();
  EXPECT_EQ(The::LevelChanger()->MissedLevel(), The::LevelsConfig()->GetLevelConfigByIndex(1));
  missing = city;
}

TEST_F(LevelDownloadsTest, AnOlderVersionIsPlayedUntilTheNewerOneHasCome) {
  const auto level = The::LevelsConfig()->GetLevelConfigByIndex(0);
  // The first level ships with the game, so a size above 0 means that a newer version waits in the
  // storage. It is asked for, and the level counts as downloaded all the while.
  service->sizes[level->LevelPrefabAddress()] = 2'000'000;
  Win(20);
  Begin();
  WaitForTheStorage();
  EXPECT_EQ(Asked(), level->LevelPrefabAddress() + " ");
  EXPECT_TRUE(manager().IsLevelDownloaded(*level));
}

TEST_F(LevelDownloadsTest, EachRivalDrivesOnATrackThatIsThere) {
  // Tracks without an asset in this build become missing, so the choice of a rival's track has
  // something to avoid.
  for (auto& [track, size] : service->sizes) size = Assets::Exists(track) ? 0 : 2'000'000;
  Begin();
  TakeLog();
  for (int boss = 0; boss < 6; ++boss) {
    profile().BossData().TotalBossPassedCount = profile().BossData().CurrentBossIndex = boss;
    // Has to come before SetupCurrentLevelIndex, which then settles on a boss level.
    BossFightHelper::PrepareForBossLevel();
    The::LevelChanger()->SetupCurrentLevelIndex();
    const Ref<LevelConfig> level = The::LevelChanger()->GetCurrentLevelConfig();
    EXPECT_TRUE(level->bossLevel) << boss;
    EXPECT_TRUE(Assets::Exists(level->LevelPrefabAddress())) << boss;
    EXPECT_EQ(The::LevelChanger()->ActiveLevelType(), ELevelType::Boss) << boss;
  }
}

TEST_F(LevelDownloadsTest, AllAtOnceOnRequest) {
  service->sizes["Tracks/CanyonStorm"] = service->sizes["Tracks/DustBase"] = 2'000'000;
  Begin();
  // Asks for both missing levels together, with no race won and no wait for the storage. Automatic
  // downloads are off in the meantime.
  manager().DownloadAllLevelsContent();
  EXPECT_EQ(Asked(), "Tracks/CanyonStorm Tracks/DustBase ");
  EXPECT_FALSE(manager().IsAutomaticLevelsContentDownloadEnabled());
  service->processes[0]->End(ProcessStatus::Failed);
  // One of the two has failed, but the other still runs, so automatic downloads stay off.
  Frames(1);
  EXPECT_FALSE(manager().IsAutomaticLevelsContentDownloadEnabled());
  EndDownload(ProcessStatus::Completed);
  Frames(1);
  // They come back when the last of the requested downloads has ended, even though one failed. The
  // failed level isn't reported as having come.
  EXPECT_TRUE(manager().IsAutomaticLevelsContentDownloadEnabled());
  EXPECT_EQ(came, "DustBase ");
}
