// The progress goes to the server, and comes back from it.
#include <gtest/gtest.h>

#include "Sources/game/CloudSaves/CloudSavesService.h"
#include "Sources/game/Level/LevelSetupUtility.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/UI/Windows/Base/LevelTransitionWindowUI.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/audio/SoundBank.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/Purchases.h"
#include "engine/storage/Base64.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using VQ::Remote::PlayerSaveModel;

namespace {

// A sound bank that never finishes loading until the test calls loaded.Set(), which holds the
// start-up at that point for as long as needed.
struct HeldSounds final : audio::SoundBank {
  Completion<> loaded;
  Task<> Load() override { return loaded; }
  REFLECTED(HeldSounds);
};
REFLECT(HeldSounds) { BASE(audio::SoundBank); }

// How many levels are played, and how many saves the server must have received by then.
struct Progress {
  int levels, saves;
};
struct FirstSaveTest : testing::TestWithParam<Progress> {};

}  // namespace

// Both counts are taken ten seconds after a login. The second must equal the first, because after
// a restart with the profile kept there is nothing new to send: with 19 levels it stays 0, with 25
// it stays 1.
TEST_P(FirstSaveTest, GoesAfterTheLoginOnceThereIsSomethingToLose) {
  OnlineGame game;
  game.Play(GetParam().levels);
  game.WaitForLogin();
  game.Seconds(10);
  EXPECT_EQ(game.SavesSent(), GetParam().saves);
  game.Restart();
  game.WaitForLogin();
  game.Seconds(10);
  EXPECT_EQ(game.SavesSent(), GetParam().saves) << "the server has it";
}
INSTANTIATE_TEST_SUITE_P(, FirstSaveTest, testing::Values(Progress{19, 0}, Progress{25, 1}),
                         [](const auto& info) {
                           // The suite has no prefix, so this suffix tells the cases apart, such
                           // as Of19Levels.
                           return "Of" + std::to_string(info.param.levels) + "Levels";
                         });

namespace {

/// The server has 25 levels of a player who has lost his saves.
struct LostSavesTest : testing::Test, protected OnlineGame {
  // Waiting for DataSaved means that every test here begins with exactly one save on the server,
  // which is why later checks compare SavesSent() with 1.
  LostSavesTest() {
    Play(25);
    WaitForStatus("DataSaved");
  }
  /// The server answers when the game runs already.
  void RestartUntilThePopup() {
    // The refusal has to begin before the restart and last until a level is ready. An answer that
    // came sooner would be applied during the loading, without any popup.
    server.Refuse(true);
    Restart(true);
    WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
    server.Refuse(false);
    WaitForThePopup();
  }
  /// He looks like a stranger, so he may be given nitro first.
  void WaitForThePopup() {
    // An empty obstacle means that the button can be pressed right now, so a button that exists
    // but is covered doesn't count.
    auto canPress = [this](const char* button) { return Obstacle(Scene::FindObject(button)).empty(); };
    WaitUntil(
        [&] {
          // The gift is taken whenever a poll finds it, since it may come before the popup and
          // cover it. Only the popup's own button ends the wait.
          if (canPress("BoosterScreenUI/Gift/Take")) Press("BoosterScreenUI/Gift/Take");
          return canPress("CloudSaveDataDownloadedPopupUI/Restart");
        },
        "the popup", 30);
  }
};

}  // namespace

TEST_F(LostSavesTest, ThePopupBringsTheProgressBack) {
  RestartUntilThePopup();
  EXPECT_EQ(Levels(), 0);
  // A claim gives the game something to save while the popup is open, so the count below shows
  // that the upload is held back.
  The::DailyEvents()->DailyDiscountsOfferRewardsClaimed(1);
  Seconds(3);
  EXPECT_EQ(SavesSent(), 1) << "an empty profile must not go over it";
  Press("CloudSaveDataDownloadedPopupUI/Restart");
  WaitUntil([] { return Levels() == 25; }, "the progress");
  // Each status is appended with a space after it, so comparing the whole text checks the order as
  // well as the absence of other steps.
  EXPECT_EQ(statuses, "Initialization DownloadingData DataReceived DataDownloadedPopupShowed ApplyingData ");
  WaitUntil([] { return LevelTransitionWindowUI::Current()->IsHidingOrHidden(); }, "the lobby");
  // Without this upload the device would be ahead of the server at the restart, and the statuses
  // below could hold more than the first step.
  WaitForStatus("DataSaved");  // what was claimed
  Restart();
  WaitForLogin();
  Seconds(3);
  EXPECT_EQ(Levels(), 25);
  EXPECT_EQ(statuses, "Initialization ") << "nothing to ask for any more";
}

TEST_F(LostSavesTest, AnEarlyAnswerBringsItBackWithoutAWord) {
  // The server isn't refused here, so its answer arrives while the game is still loading.
  Restart(true);
  WaitUntil([] { return bool(Scene::FindObject("Sounds")); }, "the sounds");
  // The real bank is replaced by the held one as soon as it appears. Start-up then can't get past
  // the sounds, and the progress must arrive before any level is ready.
  DestroyNow(Scene::FindObject("Sounds"));
  Ref<HeldSounds> sounds = SceneObject::Make("Sounds")->Add<HeldSounds>();
  WaitUntil([] { return Levels() == 25; }, "the progress", 30);
  EXPECT_EQ(statuses, "Initialization DownloadingData DataReceived ApplyingData ");
  sounds->loaded.Set();
  WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
  Seconds(3);
  EXPECT_FALSE(Scene::FindObject("CloudSaveDataDownloadedPopupUI"));
  EXPECT_EQ(Levels(), 25);
}

TEST_F(LostSavesTest, WhoHasLevelsOnTheDeviceMayStayWithThemAndIsAskedAgain) {
  Restart(true);
  // Three levels on the device make the two profiles differ, so taking the server's 25 would lose
  // something.
  Play(3);
  WaitForThePopup();
  PressBack();
  WaitUntil([] { return !Scene::FindObject("CloudSaveDataDownloadedPopupUI"); }, "its end");
  // A purchase normally leads to an upload, as the test of damaged saves shows. Here it must not,
  // or 3 levels would replace the 25 on the server.
  The::StoreEvents()->StoreProductPurchased(sdk::SoldProduct());
  Seconds(3);
  EXPECT_EQ(Levels(), 3);
  EXPECT_EQ(SavesSent(), 1) << "the question is still open";
  Restart();
  WaitForThePopup();
  EXPECT_EQ(Levels(), 3);
  Press("CloudSaveDataDownloadedPopupUI/Restart");
  WaitUntil([] { return Levels() == 25; }, "the progress");
  // The profile that gave way is kept in the preferences, so its 3 levels can still be found there
  // after the 25 have come.
  const std::string replaced = Preferences::Text(CloudSavesService::ReplacedUserDataPrefsKey);
  EXPECT_NE(replaced.find(R"("m_PlayedLevelsCount":3)"), std::string::npos);
}

TEST_F(LostSavesTest, PointsThatWereOnTheirWayAreNotSentAgain) {
  WaitUntil(&LevelSetupUtility::IsLevelReady, "a level", 30);
  The::PlayerProfile()->AddLeaderboardsScore(30, ECurrencyIncomeSource::DebugMenu, 1);
  The::LevelEvents()->LevelCompleted(true);  // the save goes first
  // Both conditions are needed: the second save has gone, and the 30 points sent after it have
  // been accepted. That save was made while the points still counted as unsent.
  WaitUntil([this] { return SavesSent() == 2 && The::PlayerProfile()->PlayerAccount().UnsentScore() == 0; },
            "the points", 30);
  RestartUntilThePopup();
  Press("CloudSaveDataDownloadedPopupUI/Restart");
  WaitUntil([] { return The::PlayerProfile()->PlayerAccount().Score() > 0; }, "the points");
  // Leaves time for a second sending to show itself. If the restored profile sent its points
  // again, the score would be 60 and not 30.
  Seconds(5);
  EXPECT_EQ(The::PlayerProfile()->PlayerAccount().Score(), 30u);
}

TEST_F(LostSavesTest, AProfileThatNobodyCanReadReplacesNoSave) {
  Restart();
  // Both texts are broken, so that neither the profile nor its copy can be parsed.
  for (const char* key : {"PlayerProfile", "PlayerProfile_Copy"}) Preferences::SetText(key, "{");
  WaitUntil([this] { return statuses.find("DataReceived") != statuses.npos; }, "the save", 30);
  TakeLog();
  EXPECT_EQ(SavesSent(), 1);
}

TEST_F(LostSavesTest, ASaveFromANewerGameIsLeftAlone) {
  SendSave(
      PlayerSaveModel(R"({"cloudSaveContainerMarker":"","playerProfile":{"savedDataVersion":99999}})").Save);
  // Counted after SendSave, so that only what the game itself sends later can change the number.
  const int before = SavesSent();
  Restart(true);
  // A skipped save also stops uploads for this run: the purchase that follows must not put an
  // empty profile over data that this game can't read.
  WaitForStatus("DataReceivedButSkipped");
  The::StoreEvents()->StoreProductPurchased(sdk::SoldProduct());
  Seconds(5);
  EXPECT_EQ(Levels(), 0);
  EXPECT_EQ(SavesSent(), before);
}

TEST_F(LostSavesTest, ADamagedSaveHarmsNobody) {
  // Each text fails at a later stage: not Base64, Base64 without gzip, broken JSON, JSON that is
  // no object, and 104,857,600 spaces that pack small but unpack huge.
  for (const std::string& packed :
       {std::string("?"), Base64::Encode("no gzip"), PlayerSaveModel("{").Save, PlayerSaveModel("[]").Save,
        PlayerSaveModel(std::string(100 << 20, ' ')).Save}) {
    SendSave(packed);
    Restart(true);
    WaitForStatus("ParseError DataReceivedButErrorOrEmpty");
    TakeLog();
    EXPECT_EQ(Levels(), 0);
  }
  // Unlike a save from a newer game, a damaged one doesn't block uploads, so the next purchase
  // replaces it.
  The::StoreEvents()->StoreProductPurchased(sdk::SoldProduct());
  WaitForStatus("DataSaved");
}

TEST_F(LostSavesTest, AnOlderSaveIsAProfileAlone) {
  // There is no container marker around it, so the whole text is read as the profile.
  SendSave(PlayerSaveModel(R"({"m_PlayedLevelsCount":30})").Save);
  RestartUntilThePopup();
  Press("CloudSaveDataDownloadedPopupUI/Restart");
  WaitUntil([] { return Levels() == 30; }, "the progress");
}

TEST_F(LostSavesTest, ASaveThatIsLostOnItsWayIsSentWithTheNext) {
  Restart(true);
  Play(25);
  std::vector<bool> finished;
  Ref<Object> listener = New<Object>();
  CloudSavesService::OnUploadUserDataFinished() += {listener, [&](bool saved) { finished.push_back(saved); }};
  // Only the first upload is stalled: once its failure is in the list, later ones start
  // undisturbed.
  CloudSavesService::OnUploadUserDataStarted() += {listener, [&] {
                                                     if (finished.empty()) server.StallSockets();
                                                   }};
  WaitUntil([&] { return finished.size() == 1; }, "the end of the first", 60);
  EXPECT_FALSE(finished[0] || CloudSavesService::IsAnyDataSavedToCloud());
  The::LevelEvents()->LevelCompleted(false);  // over the same connection
  // The stalled connection has to be given up first. The second upload can succeed only after a
  // new login.
  WaitUntil([] { return !The::UserLoginService()->HasCompletedLogin(); }, "the end of the connection", 60);
  TakeLog();
  WaitUntil([&] { return finished.size() == 2; }, "the end of the next", 60);
  EXPECT_TRUE(finished[1] && CloudSavesService::IsAnyDataSavedToCloud());
}
