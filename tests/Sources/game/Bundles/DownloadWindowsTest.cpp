// What the player sees of downloads.
#include <gtest/gtest.h>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Bundles/BundlesStorageURLProvider.h"
#include "Sources/game/Bundles/LevelContentDownloadManager.h"
#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/Bundles/UI/DownloadBarUI.h"
#include "Sources/game/Bundles/UI/DownloadErrorPopup.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Parameters/LevelContentDownloadParameters.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/Services/EventManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "tests/Sources/game/Level/RacesUntil.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/ScriptedBundles.h"
#include "tests/support/TestServer.h"

using namespace engine;
using namespace Ortavia;
using namespace Ortavia::Velodash;
using namespace RiruzuraVozav::Bundles;

namespace {

// Stands in for a season's download handle, with plain fields in place of a real download. The
// test decides the state, and asked keeps the calls that the popup makes, in the order they came.
struct Season final : Object, IContentDownloadHandle {
  ContentDownloadStatus status{};
  float progress = 0;
  int64_t size = 0;
  std::string asked;
  Event<ContentDownloadStatus> changed;

  ContentDownloadStatus CurrentStatus() const override { return status; }
  float DownloadProgress() const override { return progress; }
  int64_t DownloadSizeBytes() const override { return size; }
  Event<ContentDownloadStatus>& OnStatusChanged() override { return changed; }
  // Records the wish and ends at once. The status stays as it was until the test calls Become, so
  // the test decides when a download moves on.
  Task<> StartDownloadAsync() override {
    asked += "download ";
    co_return;
  }
  void RequestAppUpdate() override { asked += "update "; }
  // Stores the status before raising the event, so a listener that reads CurrentStatus sees the
  // same value as the one it is handed. Setting the field directly raises nothing.
  void Become(ContentDownloadStatus next) { changed(status = next); }
};

class WindowsGame : public RaceGame {
 public:
  WindowsGame() : RaceGame({}) {}
  template <class Popup>
  void Show(const Ref<UIWindowParameters>& parameters) {
    The::UIController()->ShowPopupInCurrentContext<Popup>(parameters);
    // The popup's type name serves as its screen name, both for finding it and for the message
    // when the wait fails.
    WaitUntil([] { return IsShown(TypeOf<Popup>().name); }, TypeOf<Popup>().name);
  }
  // False when no popup is active, and also while the right one is active but not yet shown. Being
  // static, it also serves tests that run without a WindowsGame.
  static bool IsShown(std::string_view name) {
    const auto& popup = The::UIController()->Popups().ActivePopup();
    return popup && popup->GetScreenName() == name && popup->IsShown();
  }
  void WaitUntilGone() {
    // Waits until no popup at all is active, so one that followed the first would keep it waiting.
    WaitUntil([] { return !The::UIController()->Popups().ActivePopup(); }, "the popup goes");
  }
};

}  // namespace

TEST(DownloadWindowsTest, SayWhereTheContentOfASeasonStands) {
  using enum ContentDownloadStatus;
  WindowsGame game;
  auto season = New<Season>();
  auto parameters = New<ContentUpdatePopup::Parameters>();
  parameters->ContentHandle = season;
  parameters->Source = "widget";
  // Declared before the subscriptions, whose handlers write to it by reference, so it is destroyed
  // after them.
  std::string told;
  auto listener = New<Object>();
  const Subscription shown = The::EventManager()->Bus().Subscribe<ContentUpdatePopupShown>(
      {listener, [&](const ContentUpdatePopupShown& record) { told += record.Source + " "; }});
  const Subscription pressed = The::EventManager()->Bus().Subscribe<ContentUpdatePopupAction>(
      {listener, [&](const ContentUpdatePopupAction& record) {
         // Name and size are joined without a space, so pressing Download at 1536 bytes gives
         // "Download1536 ".
         told += NameOf(record.Action) + std::to_string(record.SizeBytes) + " ";
       }});
  // Set without an event, because no popup listens yet. The size is still 0, and the text shows an
  // ellipsis in place of a number.
  season->status = NotDownloaded;
  game.Show<ContentUpdatePopup>(parameters);
  EXPECT_EQ(game.Words("Status"), "New content: …");
  season->size = 1536;
  // The status is the same as before, but the event makes the popup take up the new size: 1536 /
  // 1024 = 1.5 KB.
  season->Become(NotDownloaded);
  EXPECT_EQ(game.Words("Status"), "New content: 1.5 KB");
  game.Press("Plates/Download");

  season->size = 10'000'000;
  // 45.6% is cut down to 45, not rounded up to 46. The amount is 10,000,000 * 0.456 = 4,560,000
  // bytes, which divided by 1024 * 1024 is about 4.35 and begins with "4.3".
  season->progress = 0.456f;
  season->Become(Downloading);
  game.Seconds(0.5);
  EXPECT_TRUE(game.Words("Progress").starts_with("45% (4.3")) << game.Words("Progress");
  season->Become(NoConnection);
  EXPECT_FALSE(Scene::FindObject("Content/Progress"));
  game.Press("Plates/Retry");
  season->Become(UpdateRequired);
  game.Press("Plates/Check");
  // When the content becomes ready under an open popup, it goes without a press.
  season->Become(Ready);
  game.WaitUntilGone();

  // Opened with the content already there, the popup stays until Close is pressed.
  season->status = Ready;
  game.Show<ContentUpdatePopup>(parameters);
  game.Press("Plates/Close");
  game.WaitUntilGone();
  // Retry starts the download a second time, Check asks for the app update, and Close asks for
  // nothing.
  EXPECT_EQ(season->asked, "download download update ");
  // The sizes are those at the time of each press. Nothing stands between Update and the second
  // "widget", as the popup that went by itself reported no action.
  EXPECT_EQ(told, "widget Download1536 Retry10000000 Update10000000 widget Close10000000 ");
}

TEST(DownloadWindowsTest, TellOfAFailedDownloadInThePlayersWords) {
  WindowsGame game;
  auto process = New<ScriptedProcess>(std::vector<std::string>{"Tracks/CoastNight"});
  auto parameters = New<DownloadErrorPopup::Parameters>();
  parameters->BundlesProcess = process;
  int retries = 0;
  parameters->Retry = {process, [&] { ++retries; }};
  // The technical text "connection reset" must not reach the card, which speaks of the connection
  // in its own words.
  process->error = BundleLoadError::Recoverable(BundleErrorType::ConnectionLost, "", "connection reset");
  game.Show<DownloadErrorPopup>(parameters);
  EXPECT_EQ(game.Words("DownloadErrorPopup/Card"), "Download failed No connection. New roads have to wait.");
  game.Press("DownloadErrorPopup/Retry");
  game.WaitUntilGone();
  EXPECT_EQ(retries, 1);
  // The same parameters serve twice, so pressing Retry must not use them up or end the process.
  game.Show<DownloadErrorPopup>(parameters);
  game.Press("DownloadErrorPopup/Cancel");
  game.WaitUntilGone();
  // Cancel reaches the process itself, while Retry was answered through the callback.
  EXPECT_EQ(process->Status(), ProcessStatus::Cancelled);
}

TEST(DownloadWindowsTest, ABarShowsMoreWhenItIsPressed) {
  Driver game;
  Ref<SceneObject> window = Instantiate(Assets::Get<SceneObject>("UI/Screen/DownloadBarUI"));
  Ref<DownloadBarUI> bar = window->Get<DownloadBarUI>();
  auto model = New<DownloadBarUI::Model>();
  model->labelText = "Roads";
  model->loadbarFillAmount = 0.5f;
  bar->Show(model);
  // The large part stays out of sight until the small one is pressed. After that both bars show
  // the same fill.
  EXPECT_FALSE(Scene::FindObject("Large"));
  game.Press("Small");
  EXPECT_EQ(game.Words("Large"), "Roads");
  EXPECT_EQ(game.Get<Image>("Small/Fill")->fillAmount, 0.5f);
  EXPECT_EQ(game.Get<Image>("Large/Bar/Fill")->fillAmount, 0.5f);
  bar->Hide();
  // Hiding folds the bar up: shown again with the same model, it starts small although it was
  // large before.
  bar->Show(model);
  EXPECT_FALSE(Scene::FindObject("Large"));
}

namespace {

/// With the levels that the game itself brings along.
class SmallGame : public Driver {
 public:
  explicit SmallGame(bool hasServer) : Driver({.firstScene = "Startup"}) { GoToStart(hasServer); }
  // Also needed after each restart of the game, since the constructor takes only the first start
  // as far as a level.
  void GoToStart(bool hasServer) {
    if (hasServer) OwnBackend::Start();
    WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 60);
    The::ViewTriggerService()->UnregisterView(TypeOf<SpecialLevelsAnnouncePopupUI>());
  }
  void GoToNextLevel() {
    The::LevelSetupUtility()->PerformLevelTransition(true, false);
    // Right after the call the old level may still count as ready. Waiting for the gameplay layer
    // to pause first keeps the next wait from ending on the old level.
    WaitUntil([] { return GetUpdater(EUpdateLayer::Gameplay)->IsPaused(); }, "the old level is gone");
    WaitUntil(&LevelSetupUtility::IsLevelReady, "the next level", 30);
  }
  TestServer pace;  // frames wait for the network
};

}  // namespace

TEST(DownloadWindowsTest, LevelsComeFromTheBackEndOnce) {
  SmallGame game(true);
  auto isAllHere = [] { return The::LevelContentDownloadManager()->IsAllLevelsContentAreDownloaded(); };
  EXPECT_FALSE(isAllHere());
  // Moves the player to where CanyonStorm is due, so the next transition has to use the level that
  // was just fetched.
  The::PlayedLevels()->SetCompletedLevelsCount(RacesUntil("CanyonStorm", 20));
  // The transition comes after this wait. Begun earlier, it could find the track missing and take
  // another.
  game.WaitUntil(isAllHere, "all levels", 120);
  game.GoToNextLevel();
  EXPECT_EQ(The::LevelChanger()->GetCurrentLevelConfig()->Name(), "CanyonStorm");
  EXPECT_FALSE(Scene::FindObject("DownloadErrorPopup"));

  // Ends and restarts the game to see that downloaded levels are still known: the new run starts
  // with 0 to fetch.
  game.End();
  game.Start();
  game.GoToStart(true);
  EXPECT_EQ(The::LevelContentDownloadManager()->InitialNumberOfLevelsToDownload(), 0);
}

TEST(DownloadWindowsTest, NothingIsSaidOfALevelUntilItCannotBeHad) {
  SmallGame game(false);
  game.Press("BoosterScreenUI/Gift/Take");
  game.Seconds(2);
  // A local address where no storage is expected to answer, so that missing levels can't be had.
  BundlesStorageURLProvider::SetBundlesStorageURLOverride("http://127.0.0.1:9/");
  // With 8 races completed and a threshold of 20, downloads aren't due yet, so the missing level
  // must pass without a word. The player leaves the main level counter meanwhile.
  The::LevelContentDownloadParameters()->data.numberOfLevelsNeedToCompleteToStartDownload = 20;
  The::PlayedLevels()->SetCompletedLevelsCount(8);
  game.GoToNextLevel();
  // Long enough for an unwanted popup or bar to have come up before the checks that there is none.
  game.Seconds(20);
  EXPECT_FALSE(The::LevelChanger()->IsOnMainLevelCounter());
  EXPECT_FALSE(Scene::FindObject("DownloadErrorPopup"));
  EXPECT_FALSE(Scene::FindObject("DownloadBarUI"));

  The::LeaderboardsParameters()->data.FeatureEnabled = false;  // or its explanation comes first
  // Now CanyonStorm itself is due and still can't be had, which is when the player is told.
  The::PlayedLevels()->SetCompletedLevelsCount(RacesUntil("CanyonStorm", 20));
  game.GoToNextLevel();
  game.WaitUntil([] { return WindowsGame::IsShown("DownloadErrorPopup"); }, "the popup", 60);
  EXPECT_EQ(game.Words("DownloadErrorPopup/Card"), "Download failed No connection. New roads have to wait.");
  game.Press("DownloadErrorPopup/Cancel");
  game.WaitUntil([] { return !The::UIController()->Popups().ActivePopup(); }, "the popup goes");
  // The track is still missing after Cancel, yet another transition must not bring the popup back.
  game.GoToNextLevel();
  game.Seconds(20);
  EXPECT_FALSE(WindowsGame::IsShown("DownloadErrorPopup")) << "once is enough";
}
