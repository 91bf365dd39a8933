// The ladder before the game's own back end.
#include <gtest/gtest.h>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Leaderboards/LeaderboardsServiceProvider.h"
#include "Sources/game/Leaderboards/UI/UILeaderboardScreen.h"
#include "Sources/game/Leaderboards/UI/UIPlayerAccountScreen.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/CurrencySources.h"
#include "engine/host/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "tests/Sources/game/DailyGame.h"
#include "tests/Sources/game/OnlineGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays the game after 20 levels and logged in, against a server the tests can read, move in time,
// and cut off. Players are made to earn points directly, without a race.
struct LadderOnlineTest : testing::Test, protected OnlineGame {
  LadderOnlineTest() {
    Play(20);
    WaitForLogin();
  }
  static PlayerAccount& Account() { return The::PlayerProfile()->PlayerAccount(); }
  static void Earn(int points) {
    The::PlayerProfile()->AddLeaderboardsScore(points, ECurrencyIncomeSource::DebugMenu, 1);
  }
  void WaitUntilAllIsSent() {
    // Zero unsent means that the answer has come too, as points on their way still count as
    // unsent.
    WaitUntil([] { return Account().UnsentScore() == 0; }, "the server has all points", 30);
  }
  int RecordAtTheServer() {
    // Asks the bridge itself, past the ladder the service keeps for a while, so the number is the
    // server's of this moment. The player must be on the ladder, for the row found is used without
    // a check.
    const auto ladder = ILeaderboardsService::Current()->Bridge()->GetLadderData();
    WaitUntil([&] { return ladder.Done(); }, "the ladder");
    const auto& profiles = ladder.Started()->value->Data->Profiles;
    return std::ranges::find(profiles, Account().id, &VQ::Remote::PlayerInfoModel::Id)->Record;
  }

  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  // Obstacle gives a text for what is in the way, so an empty one means that the button is there
  // and can be reached.
  bool CanPress(const char* what) { return Obstacle(Scene::FindObject(what)).empty(); }
  /// Who is on the ladder for the first time is told how it works, and then sees it.
  void GoToTheStartScreen() {
    WaitUntil([&] { return CanPress("UILeaderboardsTutorialPopup/Yes"); }, "the tutorial", 30);
    Press("UILeaderboardsTutorialPopup/Yes");
    WaitUntil([&] { return CanPress("UILeaderboardScreen/Back"); }, "the first ladder");
    const std::string own = Account().nickname.Value() + " (You)";
    WaitUntil([&] { return Words("UILeaderboardScreen").find(own) != std::string::npos; }, "its players");
    Press("UILeaderboardScreen/Back");
    WaitUntil([&] { return CanPress("Right/Ladder"); }, "the start screen", 30);
    // BeforeItsEnd reads this time without asking whether there is one, so it has to be known
    // before a test goes on.
    WaitUntil([] { return ILeaderboardsService::Current()->EndTimestamp().has_value(); }, "its end");
  }
  // The hint may exist while it is faded out, so being there isn't enough: its alpha must be above
  // 0.
  static bool IsEndTold() {
    const auto hint = Scene::FindObject("Right/Ladder/EndingTip/Tip");
    return hint && hint->Get<CanvasGroup>()->alpha > 0;
  }
  /// The clock goes there, by the server's, which is years ahead of the device's here.
  void BeforeItsEnd(double seconds) {
    const DateTime now = Ortavia::UnixTimeProvider::Instance()->DateTime();
    const TimeSpan left = *ILeaderboardsService::Current()->EndTimestamp() - now;
    // Jumps over all but the given seconds. With two days left and 60 wanted, it goes 172,740 s
    // ahead.
    clock.Advance(left.TotalSeconds() - seconds);
    WaitUntil(&IsEndTold, "the hint");
  }
  // The score must be 0 before, as it is compared with just these points. They have to be at the
  // server before its clock moves a week on, so that they belong to the week that ends. The score
  // falling back to 0 shows that the game has noticed the new one.
  void EndTheWeekWith(int points) {
    Earn(points);
    WaitUntilAllIsSent();
    Seconds(2);
    EXPECT_EQ(Account().Score(), uint32_t(points));
    serverIsAhead += 7 * 24 * 3600;
    WaitUntil([] { return Account().Score() == 0; }, "the new week", 60);
  }
  void TakePrize() {
    Press("UILeaderboardResultsPopup/Take");
    Press("UILeaderboardRewardBoxScreen/Continue", 20);
  }
};

}  // namespace

TEST_F(LadderOnlineTest, MoreThanTheServerTakesAtOnceKeepsNoLaterPointsBack) {
  // The server counts 1,000,000 of these at most, yet the game has to regard all of them as
  // settled. Otherwise the rest would stay unsent and hold up the 30, which arrive in full:
  // 1,000,030.
  Earn(2'000'000'000);
  WaitUntilAllIsSent();
  Earn(30);
  WaitUntilAllIsSent();
  EXPECT_EQ(RecordAtTheServer(), 1'000'030);
}

TEST_F(LadderOnlineTest, PointsCountOnceThoughTheGameIsKilledBeforeTheAnswer) {
  Seconds(5);
  Earn(30);
  WaitUntil([] { return Account().OnItsWay().amount == 30; }, "30 points go");
  // The kill is only of use after the server has received the points and before the game has its
  // answer. This waits for the first, and the check after it makes sure of the second.
  WaitUntil([&] { return server.Texts().back().starts_with(R"(42["ladder_score")"); }, "30 points are there");
  ASSERT_EQ(Account().UnsentScore(), 30) << "the answer came too soon for this test";
  Earn(20);
  The::PlayerProfile()->SaveNow();
  // The saved profile has 50 unsent, 30 of which the server knows. They are sent again and must
  // not count twice, which would give 80 instead of 50.
  KillAndRestart();
  WaitForLogin();
  EXPECT_EQ(Account().Score(), 50u);
  WaitUntilAllIsSent();
  Seconds(3);
  EXPECT_EQ(RecordAtTheServer(), 50);
  EXPECT_EQ(Account().Score(), 50u);
}

TEST_F(LadderOnlineTest, TheWeekEndsInTheLobbyAndTheLadderTellsThePlace) {
  GoToTheStartScreen();
  EXPECT_FALSE(Scene::FindObject("Right/Ladder/Sticker"));
  EndTheWeekWith(700);
  WaitUntil([] { return bool(Scene::FindObject("Right/Ladder/Sticker")); }, "the badge");
  // Taken from the service before the ladder opens, to compare it with what the popup says.
  const int place = ILeaderboardsService::Current()->GetCompletedEvents(true).at(0).Place;
  Press("Right/Ladder");
  WaitUntil([&] { return CanPress("UILeaderboardResultsPopup/Take"); }, "the popup");
  EXPECT_EQ(Words("UILeaderboardResultsPopup/Card/Content/Place"), "Place " + std::to_string(place));

  // Going back instead of taking the prize leads on to the ladder and leaves the season unclaimed,
  // so the badge stays and the popup comes again with the next visit.
  PressBack();
  WaitUntil([&] { return CanPress("UILeaderboardScreen/Back"); }, "the ladder");
  Press("UILeaderboardScreen/Back");
  WaitUntil([&] { return CanPress("Right/Ladder"); }, "the start screen");
  EXPECT_TRUE(Scene::FindObject("Right/Ladder/Sticker")) << "the prize waits";
  Press("Right/Ladder");
  TakePrize();
  WaitUntil([&] { return CanPress("UILeaderboardScreen/Back"); }, "the ladder");
  EXPECT_GT(Money(), 0);
  Press("UILeaderboardScreen/Back");
  WaitUntil([&] { return CanPress("Right/Ladder"); }, "the start screen");
  EXPECT_FALSE(Scene::FindObject("Right/Ladder/Sticker"));
}

TEST_F(LadderOnlineTest, EachSeasonHasItsPrizeOnceWhateverHappens) {
  for (LeagueParameters& league : The::LeaderboardsParameters()->data.Leagues.data)
    league.rewards.data = {{.Amount = 40}};
  GoToTheStartScreen();
  EndTheWeekWith(700);
  // The first season is still unclaimed when the second ends, so two prizes wait at once.
  EndTheWeekWith(900);
  int saves = 0, halves = 0;
  Ref<Object> listener = New<Object>();
  Preferences::Saving() += {listener, [&] {
                              ++saves;
                              // Looks at the profile at each save. Money without a claimed season,
                              // or a claimed season without money, counts as a half. This works
                              // because the player starts with no money.
                              if ((Money() > 0) == Account().CompletedLadders().empty()) ++halves;
                            }};
  Press("Right/Ladder");
  WaitUntil([&] { return CanPress("UILeaderboardResultsPopup/Take"); }, "the first popup");
  const auto seasons = ILeaderboardsService::Current()->GetCompletedEvents(true);
  ASSERT_EQ(seasons.size(), 2u);
  // The older season comes first, the one with 700 points.
  EXPECT_EQ(seasons[0].Record, 700);
  Press("UILeaderboardResultsPopup/Take");
  // The offer to double needs an ad that is ready, so it is awaited before the box is opened.
  WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad");
  WaitUntil([&] { return CanPress("UILeaderboardRewardBoxScreen/Double"); }, "the offer", 20);
  Seconds(1);  // until it stands still
  Press("UILeaderboardRewardBoxScreen/Double");
  WaitUntil(
      [] {
        return Scene::FindObject("UILeaderboardRewardBoxScreen/CoinFlight")->transform().ChildCount() > 0;
      },
      "flying coins", 30);
  EXPECT_EQ(Find("UILeaderboardRewardBoxScreen/CoinFlight").transform().ChildCount(), 30);
  // Checked while the coins still fly: 40 doubled is 80, so the money doesn't wait for the
  // animation.
  EXPECT_EQ(Money(), 80) << "what an ad has paid is his at once";
  // The second popup follows by itself. Until its prize is taken, the money stays at 80 and only
  // the first season is claimed.
  WaitUntil([&] { return CanPress("UILeaderboardResultsPopup/Take"); }, "the second popup");
  EXPECT_EQ(Money(), 80);
  EXPECT_EQ(Account().CompletedLadders(), std::vector{seasons[0].Id});
  EXPECT_GT(saves, 0);
  EXPECT_EQ(halves, 0) << "a prize is stored together with its claim";
  // Doubling must work on a copy. Had it changed the parameters, the next prize of that league
  // would be 80 before any ad.
  for (const LeagueParameters& league : The::LeaderboardsParameters()->data.Leagues)
    EXPECT_EQ(league.rewards.data[0].Amount, 40);
  listener = nullptr;
  KillAndRestart();
  WaitForLogin();
  // After the kill the doubled prize is still there, and only the season that wasn't taken is
  // offered again.
  EXPECT_EQ(Money(), 80);
  WaitUntil([] { return ILeaderboardsService::Current()->GetCompletedEvents(true).size() == 1; },
            "one is left");
}

TEST_F(LadderOnlineTest, ANameOfLatinLettersIsSavedAndSent) {
  GoToTheStartScreen();
  // The way from the start screen to the account. The dialog for the name is opened from there by
  // pressing the card once more.
  auto open = [this] {
    Press("StartScreenUI/Settings");
    Press("AccountCard");
    Press("UIPlayerAccountScreen/AccountCard");
  };
  auto type = [this](const char* name) {
    Press("UIEditPlayerAccountScreen/AccountCard");
    WaitUntil([&] { return CanPress("EditNicknameDialog/Close"); }, "the dialog");
    const auto field = Get<InputField>("EditNicknameDialog/Card/Content/Field");
    field->SetValue(name);
    Seconds(0.5);
    // Setting a text must not take the focus from the field, or a player would lose the keyboard
    // after a letter.
    EXPECT_TRUE(field->IsFocused());
  };
  open();
  Press("UIEditPlayerAccountScreen/AccountCard");
  WaitUntil([&] { return CanPress("EditNicknameDialog/Close"); }, "the dialog");
  EXPECT_FALSE(Scene::FindObject("EditNicknameDialog/Card/Content/Hint"))
      << "nobody has typed " << Account().nickname.Value();
  Press("EditNicknameDialog/Close");
  // The digit makes the name unfit, so there is a hint and no way to save. Closing drops it.
  type("A1");
  EXPECT_FALSE(Scene::FindObject("EditNicknameDialog/Save"));
  EXPECT_TRUE(Scene::FindObject("EditNicknameDialog/Card/Content/Hint"));
  Press("EditNicknameDialog/Close");
  type("Ab");
  Press("EditNicknameDialog/Save");
  // Saving in the dialog only hands the name to the edit screen. The account changes when that
  // screen is saved too.
  EXPECT_NE(Account().nickname.Value(), "Ab");
  Press("UIEditPlayerAccountScreen/Save");
  WaitUntil([] { return Account().nickname.IsSynced(); }, "the server has it");
  // A restart shows that the name was stored, and the profile from the new login that the server
  // has it as well.
  Restart();
  WaitForLogin();
  EXPECT_EQ(Account().nickname.Value(), "Ab");
  EXPECT_EQ(ILeaderboardsService::Current()->Bridge()->PlayerProfileModel()->Profile.Name, "Ab");
}

TEST_F(LadderOnlineTest, ItsLastDayIsToldOnceWhileSomebodyLooks) {
  GoToTheStartScreen();
  EXPECT_FALSE(IsEndTold());
  // One second less than five hours is 4:59:59, and the pill leaves out the seconds.
  BeforeItsEnd(5 * 3600 - 1);
  EXPECT_EQ(Words("Right/Ladder/Pill"), "4h 59m");
  Press("Right/Ladder");
  Press("UILeaderboardScreen/Back");
  WaitUntil([&] { return CanPress("Right/Ladder"); }, "the start screen");
  // The hint was shown before the ladder was opened, so coming back to the start screen must not
  // show it again.
  EXPECT_FALSE(IsEndTold());
}

TEST_F(LadderOnlineTest, TheHintOfItsEndGoesWithTheWeek) {
  GoToTheStartScreen();
  BeforeItsEnd(60);
  // From 60 s before the end to 60 s after it, with the start screen open all the time.
  clock.Advance(120);
  WaitUntil([] { return !IsEndTold(); }, "the hint is gone");
}

TEST_F(LadderOnlineTest, WhoLooksAtTheLadderSeesTheNextWeekBegin) {
  GoToTheStartScreen();
  Press("Right/Ladder");
  WaitUntil([&] { return CanPress("UILeaderboardScreen/Back"); }, "the ladder");
  const DateTime next = *ILeaderboardsService::Current()->EndTimestamp() + TimeSpan::FromMinutes(1);
  // Both clocks have to go to the same moment, one minute into the new week. The server's is set
  // by its distance from the machine's real time, the game's is moved by what it lacks.
  serverIsAhead = next.UnixSeconds() - std::time(nullptr);
  clock.Advance((next - Ortavia::UnixTimeProvider::Instance()->DateTime()).TotalSeconds());
  // One minute into a week of seven days leaves 6 days, 23 hours and 59 minutes.
  WaitUntil([&] { return Words("UILeaderboardScreen/Title/Beside/Online/Time").starts_with("6d"); },
            "the next ladder", 30);
}

TEST_F(LadderOnlineTest, WithoutAConnectionTheLastLadderIsSeen) {
  GoToTheStartScreen();
  // New connections are refused before the open ones are cut, so the game can't slip back in
  // between.
  server.Refuse(true);
  server.CutSockets();
  WaitUntil([] { return !ILeaderboardsService::Current()->Online(); }, "the end of the connection");
  Press("Right/Ladder");
  WaitUntil([&] { return CanPress("UILeaderboardScreen/Offline/Retry"); }, "the way back");
  EXPECT_TRUE(Scene::FindObject("UILeaderboardScreen/Card/Content"));
  server.Refuse(false);
  // The login has to be back first, as the retry is meant to find a connection and bring the
  // screen out of its offline state.
  WaitForLogin();
  Press("UILeaderboardScreen/Offline/Retry");
  WaitUntil([] { return !Scene::FindObject("UILeaderboardScreen/Offline"); }, "the ladder");
}

TEST_F(LadderOnlineTest, PointsArriveThoughThePlayerLooksAway) {
  Seconds(5);
  Earn(30);
  WaitUntil([] { return Account().OnItsWay().amount == 30; }, "30 points go");
  // The pause comes while the 30 points are on their way, and an hour passes in it. Afterwards
  // they must be settled and counted once.
  Application::SetPaused(true);
  clock.Advance(3600);
  Application::SetPaused(false);
  WaitUntilAllIsSent();
  Seconds(3);
  EXPECT_EQ(RecordAtTheServer(), 30);
}

TEST_F(LadderOnlineTest, ItIsExplainedOnce) {
  GoToTheStartScreen();
  Restart();
  const Ref<Object> listener = New<Object>();
  std::string popups;
  // Listens only after the restart, so the tutorial of the first start isn't in the list.
  The::WindowEvents()->UIWindowShowing +=
      {listener, [&](const Ref<UIWindowBase>& window) { popups += std::string(TypeOf(*window).name) + " "; }};
  Seconds(20);
  EXPECT_EQ(popups.find("UILeaderboardsTutorialPopup"), popups.npos) << popups;
  // Shows that the list works: without any window in it, the check for the missing tutorial would
  // prove nothing.
  EXPECT_NE(popups.find("StartScreenUI"), popups.npos) << popups;
}

TEST(LadderOpensTest, ItIsExplainedAfterTheRaceThatOpensIt) {
  // Starts with 13 levels behind, so the race played here is the one that opens the ladder.
  // Agreeing to the explanation leads straight to the ladder's screen.
  DailyGame game(13, "UILeaderboardsTutorialPopup");
  game.PlayLevel();
  game.Press("UILeaderboardsTutorialPopup/Yes");
  game.WaitForScreen<UILeaderboardScreen>();
}

TEST(LadderOpensTest, WhoStartsBeforeTheExplanationAppearsSeesItNextTime) {
  DailyGame game(13, "UILeaderboardsTutorialPopup");
  game.WaitForScreen<StartScreenUI>();
  The::PlayerProfile()->SetCompletedLevelsCount(14);
  The::ViewTriggerService()->Trigger(EViewTrigger::RaceFinish);
  // The race starts right after the trigger, before the popup can appear. It must neither come up
  // over the race nor be taken as seen, so the next trigger has to bring it.
  The::LevelSetupUtility()->StartupLevel();
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race");
  game.Seconds(2);
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup());
  game.WaitForNextLevel();
  The::ViewTriggerService()->Trigger(EViewTrigger::RaceFinish);
  game.Press("UILeaderboardsTutorialPopup/Yes");
}

TEST_F(LadderOnlineTest, OthersMayHaveWhatCameWithALaterVersion) {
  GoToTheStartScreen();
  // Each text has 999 in other places, and so do avatar and frame. The screen has to open with
  // them, stand for a second and still let the player go back.
  for (const char* car : {"1;2;0;0;0;999;999;999", "999;1;0;0;0;1;1;1"}) {
    const auto parameters = New<UIPlayerAccountScreen::Parameters>();
    parameters->PlayerAccount = New<DisplayablePlayerInfo>(
        VQ::Remote::PlayerInfoModel{.Name = "Zoe", .Avatar = "999", .Frame = "999", .Car = car});
    The::UIController()->ChangeScreenUITo<UIPlayerAccountScreen>(parameters);
    WaitUntil([&] { return CanPress("UIPlayerAccountScreen/Back"); }, "her account");
    Seconds(1);
    Press("UIPlayerAccountScreen/Back");
    WaitUntil([&] { return CanPress("Right/Ladder"); }, "the start screen");
  }
}
