/*
 * Follows the profile on its way into the preferences and back. A change only marks the profile,
 * which is written at the end of the frame or together with any other save of the preferences,
 * whichever comes first. On loading, text that can't be read is put aside, and an earlier good
 * state is used if there is one. A profile from the cloud replaces the current one, which must not
 * write itself over it later. The last part kills a running game again and again and compares what
 * it reported with what is stored.
 */
#include "Sources/Common/Network/BackendHosts.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/AccountEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "engine/storage/Folders.h"
#include "tests/Sources/game/KilledGame.h"
#include "tests/support/TestServer.h"

using ProfileStorageTest = ProfileTest;

TEST_F(ProfileStorageTest, WhatWasSavedIsThereAtTheNextStart) {
  GiveMoney(70);
  UnlockCommonHelper::ReceiveItem(Kind::Car, 2, EUnlockSource::Shop, EItemUnlockCurrencySource::SoftCurrency);
  UpgradeCarHelper::ForceUpgradeSpec(2, ESpec::TopSpeed);
  EXPECT_EQ(Preferences::Text("PlayerProfile").find("\"m_CurrencyAmount\":70"), std::string::npos)
      << "written before the frame's end";
  FrameEnds();
  std::string text = Preferences::Text("PlayerProfile");
  Restart();
  EXPECT_EQ(Money(), 70);
  EXPECT_EQ(profile().SelectedCarID(), 2);
  EXPECT_EQ(profile().CarSkinDatas().SelectedId(), 20);  // came with the car
  EXPECT_EQ(UpgradeCarHelper::GetSpecLevelCurrent(2, ESpec::TopSpeed), 1);
  // Writing what was read gives the same text again, so no member is lost or changed on the way.
  EXPECT_EQ(profile().ToJson(), text);
}

TEST_F(ProfileStorageTest, WhateverElseIsSavedTakesItAlong) {
  GiveMoney(70);
  Preferences::SetText("Gift", "taken");
  // No frame has ended here; saving the preferences has to fetch the pending profile itself, so
  // that gift and reward are stored together.
  Preferences::Save();
  EXPECT_NE(Preferences::Text("PlayerProfile").find("\"m_CurrencyAmount\":70"), std::string::npos)
      << "whoever is thrown out now has taken the gift and got nothing";
}

TEST_F(ProfileStorageTest, ManySavesInAFrameAreOneWrite) {
  // Writes whatever is still pending from the start, which would otherwise be mistaken for a write
  // of this test.
  FrameEnds();
  // With the key deleted, its return is the sign that the profile was written.
  Preferences::Delete("PlayerProfile");
  for (int i = 0; i < 3; ++i) profile().Save();
  EXPECT_FALSE(Preferences::Has("PlayerProfile"));
  FrameEnds();
  EXPECT_TRUE(Preferences::Has("PlayerProfile"));
  Preferences::Delete("PlayerProfile");
  FrameEnds();
  EXPECT_FALSE(Preferences::Has("PlayerProfile")) << "nothing has changed";
  profile().SetAdsDisabledPermanently(false);
  FrameEnds();
  EXPECT_FALSE(Preferences::Has("PlayerProfile")) << "that is no change";
  // The change is made in a record inside the profile, without a call of Save, and must still be
  // noticed.
  profile().BoostersChargesData().AddBoosterCharges(EBoosterType::Nitro, 1,
                                                    EBoosterUnlockCurrencySource::Free);
  FrameEnds();
  EXPECT_TRUE(Preferences::Has("PlayerProfile"));
}

TEST_F(ProfileStorageTest, ACloudSaveTakesItsPlace) {
  GiveMoney(70);
  // Keeps the old profile alive after it was replaced, for the late save below.
  Ref<PlayerProfile> before = The::PlayerProfile();
  Ref<PlayerProfile> cloud = PlayerProfile::FromJson(R"({"m_CurrencyAmount": 500})");
  Ref<IPlayerProfileLiveOps> told;
  Ref<Object> owner = New<Object>();
  The::EventManager()->EventPlayerProfileSetFromCloud() +=
      {owner, [&](const Ref<IPlayerProfileLiveOps>& profile) { told = profile; }};
  // Also from inside a change of the one that goes.
  The::CurrencyEvents()->PlayerCurrencyIncoming +=
      {owner, [&](int, int, ECurrencyIncomeSource, int) { PlayerProfile::Set(cloud, logger(), frames()); }};
  // The incoming event fires before the balance changes, so the profile is replaced in the middle
  // of its own AddCurrency. The 1 must not reach the new one, which stays at 500.
  GiveMoney(1);
  The::AccountEvents()->PlayerProfileSetFromCloud.Invoke();
  EXPECT_EQ(told, cloud);
  EXPECT_EQ(Money(), 500);
  // A save of the replaced profile must not overwrite the new one; the balance after the restart
  // shows that.
  before->Save();
  FrameEnds();
  PlayerProfile::Load(logger(), frames());
  EXPECT_EQ(Money(), 500) << "there is one already";
  // Lets go of the profiles and the listener before the restart, so that nothing of the ended game
  // lives on in the next.
  before = cloud = nullptr;
  told = nullptr;
  owner = nullptr;
  Restart();
  EXPECT_EQ(Money(), 500);
}

TEST_F(ProfileStorageTest, WhatCantBeReadIsPutAside) {
  // The first text breaks off halfway, the second is valid JSON but no object. In neither case is
  // a part taken over: the 12 is lost, too.
  for (const char* text : {"{\"m_CurrencyAmount\": 12, oops", "[]"}) {
    StartWith(text);
    EXPECT_NE(loadingLog.find("PlayerProfile load exception"), std::string::npos);
    EXPECT_EQ(Money(), 0);
    EXPECT_EQ(Preferences::Text("PlayerProfile_Unreadable"), text);
  }
  // A member that nobody knows is skipped and doesn't make the text unreadable.
  StartWith(R"({"m_CurrencyAmount": 12, "notKnownAnyMore": {}})");
  EXPECT_EQ(Money(), 12);
  EXPECT_EQ(profile().LastLevelIndexWhereBoostersScreenWasShown(), -1)
      << "missing members are as in a new one";
}

TEST_F(ProfileStorageTest, ADamagedTextCostsNoProgress) {
  GiveMoney(70);
  FrameEnds();
  std::string text = Preferences::Text("PlayerProfile");
  // JSON allows no raw control character, neither inside a string nor outside, so the text is
  // unreadable wherever the middle happens to be.
  text[text.size() / 2] = '\x01';
  StartWith(text);
  EXPECT_NE(loadingLog.find("PlayerProfile load exception"), std::string::npos);
  // The stored text is damaged, so the 70 can only come from another copy, which exists since the
  // frame ended.
  EXPECT_EQ(Money(), 70);
  EXPECT_EQ(Preferences::Text("PlayerProfile_Unreadable"), text);

  // Here there is no text at all instead of a damaged one; that must not pass for a new player.
  Preferences::Delete("PlayerProfile");  // as from a damaged disk
  Preferences::Save();
  Restart();
  EXPECT_EQ(Money(), 70);
}

TEST_F(ProfileStorageTest, TheServerKnowsWhenTheGameWasFirstStarted) {
  EXPECT_EQ(profile().FirstLaunchAppVersion(), "1.0.0");
  // The start of a level transition is what sets off the question to the server; the frames after
  // it give it time to run.
  auto nextLevel = [&] {
    The::LevelEvents()->LevelTransitionStarted.Invoke();
    Frames(3);
  };
  Seconds(8, 0.5);
  nextLevel();
  EXPECT_EQ(profile().TimeOfGameFirstLaunch(), 0) << "there is no server";

  TestServer server;
  server.Answer("/runtime", {.body = R"({"timestamp": 900000})"});
  Ortavia::BackendHosts::Current()->time = server.Address("/");
  double passed = Time::Real();
  nextLevel();
  WaitUntil([] { return profile().TimeOfGameFirstLaunch() != 0; }, "an answer");
  // The first start is the server's time minus how long the game has been running: after 8
  // seconds, 899992 is expected. The 2 seconds of tolerance cover the wait for the answer.
  EXPECT_NEAR(profile().TimeOfGameFirstLaunch(), 900000 - passed, 2);
  int64_t time = profile().TimeOfGameFirstLaunch();
  Seconds(5, 0.5);
  nextLevel();
  // Working it out again with the same answer, 5 seconds later, would give an earlier time.
  EXPECT_EQ(profile().TimeOfGameFirstLaunch(), time) << "it is asked once";
}

// ---- A game that is killed ----

TEST(KilledGame, EarnsAndSaves) {
  std::optional<std::filesystem::path> folder = KilledProgram::Folder();
  if (!folder) return;
  SavedGame game(*folder);
  Ref<PlayerProfile> profile = The::PlayerProfile();
  // Ends only when the process is killed.
  while (true) {
    profile->AddCurrency(1, ECurrencyIncomeSource::LevelCompletion, 1);
    // Keeps three records in step: with n coins, car n + 1 is received and there are n of the
    // premium currency. A save that mixes two turns would show.
    profile->CarDatas().UnlockAndReceive(profile->CurrencyAmount() + 1);
    profile->AddPremiumCurrency(1, EPremiumCurrencyIncomeSource::BossLevelWin);
    game.frames->lateUpdate(0.02f);
    // Told only after the frame's end has written the profile, so each number told must be found
    // again.
    KilledProgram::Tell(profile->CurrencyAmount());
  }
}

static void KillAndStartAgain(int times) {
  TemporaryFolder folder;
  std::minstd_rand random(times);
  const Silence silence;
  // All turns share the folder, so each process goes on from what the one before has saved. The
  // game opened below to check it is closed at the end of the turn, before the next process
  // starts.
  for (int i = 0; i < times; ++i) {
    int64_t told = KilledProgram::Run("KilledGame.EarnsAndSaves", folder.path, random);
    ASSERT_GT(told, 0);
    SavedGame game(folder.path);
    Ref<PlayerProfile> profile = The::PlayerProfile();
    int earned = profile->CurrencyAmount();
    ASSERT_GE(earned, told);
    // One more is possible if the process was killed after writing and before telling.
    ASSERT_LE(earned, told + 1);
    ASSERT_EQ(profile->PremiumCurrencyAmount(), earned);
    // The one extra is the car each player has from the start.
    ASSERT_EQ(profile->CarDatas().ReceivedCount(), earned + 1);
  }
}
TEST(KilledGame, GoesOnWithWhatItSavedLast) { KillAndStartAgain(20); }
TEST(KilledGame, LongGoesOnWithWhatItSavedLast) { KillAndStartAgain(200); }
