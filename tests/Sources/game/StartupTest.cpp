#include <gtest/gtest.h>

#include <sstream>

#include "Sources/Common/Debug/PerformanceLogger/PerformanceLogger.h"
#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Startup/EnterPoint.h"
#include "Sources/game/Startup/EnterPointStatesContext.h"
#include "Sources/game/Startup/FSMKey.h"
#include "Sources/game/Startup/MainSceneStartup.h"
#include "Sources/game/Startup/PreloadingController.h"
#include "engine/audio/SoundBank.h"
#include "engine/core/Format.h"
#include "engine/host/Application.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "packages/bundles/Runtime/BundlesServiceFactory.h"
#include "tests/driver/Driver.h"
#include "tests/support/ScriptedBundles.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::Startup;
using namespace RiruzuraVozav::Bundles;
using namespace RiruzuraVozav::MainFSM;
using RiruzuraVozav::PerformanceLogging::PerformanceLogger;

namespace {

class StartupTest : public testing::Test, protected Driver {
 protected:
  explicit StartupTest(const char* platform = "Android")
      : Driver({.firstScene = "Startup", .device = {.platform = platform}}) {}

  const StateMachine& Machine() { return Get<EnterPoint>("EnterPoint")->Machine(); }
  // Runs a frame before it looks, even if the state is already current. The state must still be
  // current when the condition is tested; one that was entered and left before the call is not
  // found.
  void WaitForState(int state) {
    Frames(1);
    WaitUntil([&] { return Machine().CurrentState() == state; }, "state " + std::to_string(state));
  }
};

}  // namespace

TEST_F(StartupTest, WalksThroughItsStatesInOrderAndStartsAgain) {
  // The second run shows that End and Start leave nothing behind that changes the order, the
  // progress or the number of loaded scenes.
  for (int run = 1; run <= 2; ++run) {
    Ref<Object> listener = New<Object>();
    std::string changes;
    Subscription log = LogListeners().Subscribe({listener, [&](const LogEntry& entry) {
                                                   // Cuts the entry off before " at", so that only the
                                                   // two state numbers are compared.
                                                   if (entry.text.starts_with("[StateMachine]"))
                                                     changes +=
                                                         entry.text.substr(0, entry.text.find(" at")) + "\n";
                                                 }});
    std::vector<int> progress;
    int mainScenes = 0;
    do {
      const size_t before = changes.size();
      Frames(1);
      EXPECT_EQ(std::ranges::count(changes.substr(before), '\n'), 1) << "at most one change a frame";
      // Notes a value only when it differs from the last one. The values gather bits: 49 is 1 + 16
      // + 32, and 1048625 is 49 + 2^20, so nothing reached earlier is lost.
      if (int now = int(The::InitializeState()); progress.empty() || progress.back() != now)
        progress.push_back(now);
      // The text ends in 110 only until the next change is logged, which keeps this from
      // subscribing again in later states.
      if (progress.size() == 1 && changes.ends_with(" 110\n"))
        The::ApplicationEvents()->MainSceneLoadEnd += {listener, [&] { ++mainScenes; }};
    } while (Machine().CurrentState() != FSMKey::Stop);
    std::string expected;
    int last = 0;
    for (int state : {20,  110, 120, 130, 140, 150, 155, 160, 165, 170, 180, 185, 190,
                      200, 205, 210, 220, 230, 240, 250, 260, 270, 280, 290, 295, 300}) {
      // Each line begins where the one before ended: from 0 to 20, then from 20 to 110.
      expected += Format("[StateMachine] Change state from {0} to {1}\n", last, state);
      last = state;
    }
    EXPECT_EQ(changes, expected);
    EXPECT_EQ(progress, (std::vector{1, 49, 1048625}));
    EXPECT_EQ(mainScenes, 1);
    EXPECT_EQ(Scene::FindObject("Interface")->scene()->Name(), "MainScene");
    // The loading screen outlives the state machine's last step, so its end is awaited separately.
    WaitUntil([] { return !Scene::FindFirst<PreloadingController>(); }, "the loading screen is gone");
    // The log callback writes to locals of this run, so it is cut off before they go and before
    // End can log more.
    log = {};
    listener = nullptr;
    End();
    Start();
  }
}

TEST_F(StartupTest, ATreeOfStepsTellsWhereTheTimeGoes) {
  WaitUntil(
      [] {
        return PerformanceLogger::GetResultsAsString().find("main_scene_activation") != std::string::npos;
      },
      "the main scene");  // the first level's reports begin a new tree
  std::string tree;       // without times
  std::istringstream lines(PerformanceLogger::GetResultsAsString());
  for (std::string line; std::getline(lines, line);) {
    // Keeps the indent before the bracket and the first word after it: "  - [x] scene_load y"
    // becomes "  - scene_load". Lines without a closing bracket and space are left out.
    if (size_t from = line.find('['), to = line.find("] "); to != line.npos)
      tree += line.substr(0, from) + line.substr(to + 2, line.find(' ', to + 2) - to - 2) + "\n";
  }
  // Each text is sought on its own, so the order between the texts is free, while the lines within
  // one must follow each other directly.
  for (const char* branch :
       {"assemblies_loading\nsystems_setup\nsplash_screen\n  - before_scene_load\n"
        "  - scene_load\ngame_loading\n  - infrastructure_initialization\n",
        "  - configs_preloading\n    - ",  // these two begin at once, and either may end first
        "    - databanks_preloading\n", "    - parameters_preloading\n",
        "  - wait_for_load\n    - wwise_initialization\n    - level_content_manager_initialization\n",
        "main_scene_startup\n  - main_scene_loading\n  - main_scene_activation\n"})
    EXPECT_NE(tree.find(branch), tree.npos) << branch << "is not in\n" << tree;
}

TEST_F(StartupTest, TheBarGlidesToItsMilestones) {
  Frames(1);
  auto loading = Get<PreloadingController>("Loading");
  auto shown = [&] { return Get<LoadProgressScreenHolder>("Loading/Loading")->ProgressText->text; };
  WaitForState(FSMKey::LoadTMPSettingsState);
  // The machine would go on reporting progress of its own and move the bar between the checks.
  Get<EnterPoint>("EnterPoint")->SetEnabled(false);  // the rest is told by hand
  // The first two runs follow each other, 5 s to 25 and 5 s more to 40. The third aims below 40
  // and changes nothing: the bar is neither held back nor slowed by its 100 s.
  loading->ReportNextProgress(25, 5);
  loading->ReportNextProgress(40, 5);
  loading->ReportNextProgress(30, 100);
  loading->InitAsync({}).Forget();
  Frames(2);
  Seconds(5);
  // An even glide would show 20 at half time. 30 fits a run that slows towards its end: 40 * (1 -
  // 0.5 * 0.5).
  EXPECT_EQ(shown(), "30%");  // quick at first, over 10 s to 40
  Seconds(5);
  EXPECT_EQ(shown(), "40%");
  Seconds(3);
  // With no milestone ahead the bar creeps on by one percent a second, so it does not seem to
  // hang.
  EXPECT_EQ(shown(), "43%");
  loading->ReportNextProgress(44, 3);  // too near for a run of its own
  Seconds(3);
  // The creeping simply goes on from 43 for 3 s and passes 44.
  EXPECT_EQ(shown(), "46%");
  loading->ReportNextProgress(100, 1);
  // The wheel is absent until the bar is full, so it has to be looked for before and after the
  // last run.
  EXPECT_FALSE(Scene::FindObject("Loading/Wheel"));
  Seconds(1.1);
  EXPECT_EQ(shown(), "100%");
  EXPECT_TRUE(Scene::FindObject("Loading/Wheel"));
  // A full bar doesn't close the screen; the finished transition does, within a frame.
  The::LevelEvents()->LevelTransitionCompleted();
  Frames(1);
  EXPECT_FALSE(Scene::FindFirst<PreloadingController>());
}

TEST_F(StartupTest, ALevelThatIsThereEarlyDropsTheScreenThatStillLoads) {
  WaitForState(FSMKey::LoadTMPSettingsState);
  auto loading = Get<PreloadingController>("Loading");
  // Stays open until Set, which keeps InitAsync waiting while the level reports itself ready.
  Completion<> preload;
  loading->InitAsync({preload}).Forget();
  // The order is the point here: the level is there first, and only then does the preload end and
  // InitAsync go on, for a screen that is no longer wanted.
  The::LevelEvents()->LevelTransitionCompleted();
  preload.Set();
  Get<EnterPoint>("EnterPoint")->SetEnabled(false);
  Frames(3);
  EXPECT_FALSE(Scene::FindFirst<LoadProgressScreenHolder>());
}

namespace {

// Passes in any case, so the bundle that carries it counts as required.
struct Always : Object, IBundleLoadingRestriction {
  bool IsPasses() const override { return true; }
};

// A bank whose loading ends only when the test sets it, which makes the wait as long as needed.
struct StuckBank : audio::SoundBank {
  Completion<> loaded;
  Task<> Load() override { return loaded; }
  REFLECTED(StuckBank);
};
REFLECT(StuckBank) { BASE(audio::SoundBank); }

}  // namespace

TEST_F(StartupTest, ASilentServerIsWaitedForOnlyOnce) {
  struct SilentBundles final : ScriptedBundles {
    Task<int> UpdateCatalogsAsync(bool, CancelToken token) override {
      isAsked = true;
      // Far longer than the start may take, so only the caller's token can end it in time.
      co_await Delay(100, token);
      co_return 0;
    }
    bool isAsked = false;
  };
  WaitForState(FSMKey::RemoteConfigsInitializationState);
  const double start = Time::Real();
  Ortavia::BackendHosts::Current()->time = "http://127.0.0.1:1";
  WaitForState(FSMKey::BundlesServiceInitializationState);
  auto bundles = New<SilentBundles>();
  // Replaces the service before its catalogue is asked for; isAsked below shows that this came in
  // time.
  The::SetBundlesService(bundles);
  WaitForState(FSMKey::GameServicesCreationState);
  EXPECT_TRUE(bundles->isAsked);
  // Measured from before the first request to the server, so the time request and the catalogue
  // share the 1.5 s. Two full waits would take about twice that.
  EXPECT_NEAR(Time::Real() - start, 1.5, 0.2);
  TakeLog();  // others say that they miss the server
}

TEST_F(StartupTest, WithoutItsRequiredContentTheGameSaysSoAndStops) {
  WaitForState(FSMKey::BundlesServiceInitializationState);
  const BundleDefinition missing("Nowhere", {New<Always>()});
  // The catalogue isn't updated here, so the missing bundle itself is what fails.
  The::SetBundlesService(
      BundlesServiceFactory::Create({missing}, {.UpdateCatalogBeforeLoading = false}, nullptr));
  Seconds(5);
  // The machine stays in the state that failed instead of going on without the content.
  EXPECT_EQ(Machine().CurrentState(), FSMKey::BundlesHardLoadingState);
  EXPECT_EQ(sdk::StandIns::Alerts().Calls(), std::vector<std::string>{"Show Download Error"});
  std::string log = TakeLog();
  EXPECT_NE(log.find("LoadRequiredAsync failed: "), log.npos);
  EXPECT_NE(log.find("The start-up stops in BundlesHardLoadingState: "), log.npos) << log;
  EXPECT_TRUE(Application::IsQuitting());
  // Run hands back 1, which tells whoever started the program that it failed.
  EXPECT_EQ(Application::Run(), 1);
}

TEST_F(StartupTest, SoundsThatNeverLoadHoldTheStartWhileFramesGoOn) {
  WaitForState(FSMKey::BundlesHardLoadingState);
  // Destroyed at once, so that the name is free for the object that takes its place.
  DestroyNow(Ref<SceneObject>(&Find("Sounds")));
  Ref<StuckBank> bank = SceneObject::Make("Sounds")->Add<StuckBank>();
  WaitForState(FSMKey::PlayerSaveValidationState);
  // The state alone can't tell waiting from hanging; a percentage that has changed after a minute
  // shows that frames still run.
  const std::string percent = Words("Loading/Percent");
  Seconds(60);
  EXPECT_EQ(Machine().CurrentState(), FSMKey::PlayerSaveValidationState);
  EXPECT_FALSE(Get<EnterPoint>("EnterPoint")->IsReachedPlayerSave());
  EXPECT_NE(Words("Loading/Percent"), percent);
  bank->loaded.Set();
  Frames(2);
  EXPECT_TRUE(Get<EnterPoint>("EnterPoint")->IsReachedPlayerSave());
  EXPECT_EQ(Machine().CurrentState(), FSMKey::LevelContentDownloadManagerInitializationState);
}

TEST_F(StartupTest, AMainSceneThatIsMissingIsNamed) {
  Frames(60);
  // Starts the last part by hand, with a scene that doesn't exist, after the regular start has had
  // its frames.
  MainSceneStartup::Start("NoScene").Forget();
  Frames(2);
  const std::string log = TakeLog();
  EXPECT_NE(log.find("The start-up stops in the main scene: "), log.npos) << log;
  EXPECT_EQ(Application::Run(), 1);
}

class IosStartupTest : public StartupTest {
 protected:
  IosStartupTest() : StartupTest("Ios") { Frames(1); }
  // Unlike WaitForState it runs no frame of its own first, which would be missing from the
  // measured time. Rounding hides the odd frames: 3.1 s counts as 3.
  int SecondsIn(int state) {
    WaitUntil([&] { return Machine().CurrentState() == state; }, "state " + std::to_string(state));
    const double entered = Time::Real();
    WaitUntil([&] { return Machine().CurrentState() != state; }, "the next state", 20);
    return RoundToInt(Time::Real() - entered);
  }
};

TEST_F(IosStartupTest, ThePlayerIsAskedOnceWhetherHeMayBeTracked) {
  sdk::StandIns::Ads().startSeconds = 3;
  EXPECT_EQ(SecondsIn(FSMKey::ConsentFlowInitializationState), 3);
  EXPECT_EQ(SecondsIn(FSMKey::ATTInitializationState), 1);
  std::vector<std::string> calls = sdk::StandIns::Attribution().Calls();
  // The tracked events are left out; the remaining calls must match in number and order.
  std::erase_if(calls, [](const std::string& call) { return call.starts_with("Track "); });
  EXPECT_EQ(calls, (std::vector<std::string>{"Online", "Start", "RequestTrackingAuthorization",
                                             "EndFirstSessionDelay"}));
  End();
  Start();
  Frames(1);
  sdk::StandIns::Ads().startSeconds = 3;
  // The ads need three seconds again, so 0 shows that the second start does not wait for them.
  EXPECT_EQ(SecondsIn(FSMKey::ConsentFlowInitializationState), 0);
}

TEST_F(IosStartupTest, AdsThatNeverStartHoldItForTenSecondsAtMost) {
  sdk::StandIns::Ads().startSeconds = 1000;
  // The limit is on the waiting, not on the ads: they would need 1000 s, and the start goes on
  // after 10.
  EXPECT_EQ(SecondsIn(FSMKey::ConsentFlowInitializationState), 10);
}
