// A mission from the start screen to its chests, and back.
#include <gtest/gtest.h>

#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Collectables/Core/LevelCollectablesBalance.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/SpecialLevels/GameModeParameters.h"
#include "Sources/game/SpecialLevels/MilitaryBaseModeLevel.h"
#include "Sources/game/SpecialLevels/SpecialLevelUnlockConditions.h"
#include "Sources/game/SpecialLevels/SpecialLevelsAvailabilityController.h"
#include "Sources/game/SpecialLevels/SpecialLevelsConfig.h"
#include "Sources/game/SpecialLevels/SpecialLevelsRewardsConfig.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelChestRewardScreen.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelFailedScreenUI.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelStartScreenUI.h"
#include "Sources/game/SpecialLevels/UI/SpecialLevelsScreenUI.h"
#include "Sources/game/SpecialLevels/ZombieModeLevel.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Levels = SpecialLevelsAvailabilityController;

namespace {

// Each test gets its own RaceGame and steps it by hand: it presses widgets by their path, waits
// for screens, and sends race events itself instead of driving. A wait has to follow whatever
// takes game time, since nothing moves on between two plain statements of a test.
struct MissionsTest : testing::Test {
  static PlayerProfile& Profile() { return *The::PlayerProfile(); }
  static bool IsThere(std::string_view path) { return bool(Scene::FindObject(path)); }
  // Does nothing unless PICTURES is set in the environment. The same variable decides below
  // whether the game is made with pictures at all, so the two have to agree.
  void Picture(const std::string& name) {
    if (std::getenv("PICTURES")) game.Picture("Mission" + name);
  }

  /// As after the fifth race.
  void OpenMissions() {
    // The entry appears from four completed races on, so five is past the border. The count is set
    // before the start screen is shown, and the backend is started before the wait, because
    // without it the server's time doesn't get in sync and the entry reads as offline.
    Profile().SetCompletedLevelsCount(5);
    Ortavia::OwnBackend::Start();
    The::UIController()->ShowStartScreenUI();
    game.WaitUntil(&Levels::IsSpecialLevelsTimeInSync, "the server's time", 300);
    game.WaitUntil([] { return IsThere("Missions/News"); }, "the entry");
    game.Press("Row/Missions");
    game.WaitForScreen<SpecialLevelsScreenUI>();
  }
  /// From the list to the drive. `place`: of the mission in the list.
  void Choose(const std::string& place, const std::string& mission) {
    // Name and picture are read before the press, while the list is still in front, and then
    // compared with what the popup shows.
    const std::string offered = game.Words(place + "/Get/Words");
    const Ref<Sprite> picture = game.Get<Image>(place + "/Get/Picture/Icon")->sprite;
    game.Press(place + "/Get");
    game.Seconds(0.5);
    EXPECT_EQ(offered, game.Words(mission + "/Name"));
    game.Seconds(0.5);
    const auto popup = The::UIController()->Popups().ActivePopup();
    EXPECT_EQ(picture, popup->transform().FindBelow("Roundel/Icon")->Get<Image>()->sprite);
    Picture(mission + "Start");
    game.Press("Start");
    game.WaitForScreen<SpecialLevelStartScreenUI>(30);
    game.WaitForLevel();
  }
  // The mission begins only with this press. Events of the race are sent after it, when there is a
  // level to count them.
  void Drive() {
    game.Press("SpecialLevelStartScreenUI/Start");
    game.WaitUntil([] { return bool(Level::Current()); }, "the mission");
  }
  // Goes past the list and the popup by selecting mission 2 directly, so neither the server's time
  // nor the count of races matters. It ends on the chest screen with no chest opened.
  void WinTheBaseFor777Coins() {
    const RewardItem coins{.RewardItemType = ERewardItemType::Currency, .Amount = 777};
    The::SpecialLevelsRewardsConfig()->data.specialLevelRewardChests[0].Rewards = {{{{coins, 1}}}};
    // Two targets are enough to win, and it has to be set before the level is loaded. Three are
    // destroyed below, so the third target and the finish both come when the mission is already
    // won.
    The::SpecialLevelsConfig()->GetByID(2)->ModeParameters<MilitaryBaseGameModeParameters>()->data = {2};
    The::LevelChanger()->SetSelectedSpecialLevel(The::SpecialLevelsConfig()->GetByID(2));
    game.WaitForNextLevel();
    Drive();
    for (int i = 0; i < 3; ++i) The::RaceEvents()->MilitaryBaseModeTargetDestroyed.Invoke();
    The::RaceEvents()->PlayerFinished.Invoke();
    game.WaitForScreen<SpecialLevelChestRewardScreen>(20);
  }
  // Waits for a loaded ad first, and sets the outcome before the press that shows it. It returns
  // right after the press: the caller waits for what the ad brings.
  void WatchAd(const std::string& button) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    sdk::StandIns::Ads().outcome = sdk::StandInAds::Outcome::Watched;
    game.Press(button);
  }

  RaceGame game{{.obstacles = false, .picture = std::getenv("PICTURES") != nullptr}};
};

}  // namespace

// The permission and the one shield charge are both set before the mission is chosen, because the
// bubble is expected on the car as soon as the level is loaded. One frame after the start it has
// to be gone.
TEST_F(MissionsTest, TheWaitingCarShowsABoosterOnlyUntilItDrives) {
  for (const auto& mission : The::SpecialLevelsConfig()->LevelConfigs()) mission->isBoostersAvailable = true;
  Profile().BoostersChargesData().SetBoosterCharges(EBoosterType::Shield, 1, {});
  OpenMissions();
  Choose("First", "DeadTown");
  EXPECT_TRUE(game.Car().transform().Find("Bubble"));
  Drive();
  game.Frames(1);
  EXPECT_FALSE(game.Car().transform().Find("Bubble"));
}

TEST_F(MissionsTest, TheTownIsWonAndPaysInChests) {
  // A new profile has 0 races. OpenMissions() sets the count to 5 and the won mission adds one, so
  // 0 + 6 is expected below. Since 5 is set and not added, the sum only fits a profile that starts
  // at 0.
  const int played = Profile().CompletedLevelsCount();
  OpenMissions();
  game.Seconds(1);
  Picture("List");
  Choose("First", "DeadTown");
  // The mission is driven alone and in car 40, not in the player's own car, which is number 1
  // here.
  EXPECT_EQ(GameUtils::GetAllCarsInRace().size(), 1u);
  EXPECT_EQ(game.Car().GetInChildren<CarVisualConfigurator>()->CurrentCarTier(),
            The::CarBank()->GetCarTier(40, 0));
  EXPECT_EQ(LevelPrefabConfig::Current()->_levelCollectablesBalance->CollectablesCount().size(), 1u)
      << "coins alone: nobody opens boxes here";
  Drive();
  // The cast gives null for another kind of level. The assertion ends the test then, because the
  // lines below use the pointer.
  const Ref<ZombieModeLevel> level = As<ZombieModeLevel>(Level::Current());
  ASSERT_TRUE(level);
  game.Seconds(1.5);
  Picture("Hint");
  EXPECT_TRUE(IsThere("SwipeToMoveTutorialUI")) << "he doesn't hold, and never did";
  int rewards = 0;
  const Ref<Object> listener = New<Object>();
  // Counts how often a reward is announced, not what is in it, so that a chest paid twice would
  // show as 2.
  The::LevelEvents()->SpecialLevelRewardReceived += {listener, [&](int, const auto&) { ++rewards; }};
  // The goal is 80 kills, and the two beyond it must not be counted: 82 events leave the count at
  // 80.
  for (int i = 0; i < 82; ++i) The::RaceEvents()->ZombieKilled.Invoke();
  EXPECT_EQ(level->KilledZombiesCount(), 80);
  EXPECT_TRUE(level->IsCompleted());

  game.WaitForScreen<SpecialLevelChestRewardScreen>(20);
  EXPECT_FALSE(IsThere("SwipeToMoveTutorialUI"));
  EXPECT_EQ(Profile().PlayerSpecialLevelsCount(), 1);
  EXPECT_EQ(Profile().CompletedLevelsCount(), played + 6);
  game.Seconds(1);
  Picture("Chest");
  auto screen = game.Get<SpecialLevelChestRewardScreen>("SpecialLevelChestRewardScreen");
  // Both clicks go straight to the button with no frame between them, so the second arrives before
  // the screen can change. The reward has to be given within the first click, as it is checked
  // without a wait.
  screen->openFreeButton->SimulateOnPointerClicked();
  screen->openFreeButton->SimulateOnPointerClicked();
  EXPECT_EQ(rewards, 1) << "a second finger gets nothing";
  game.Seconds(1.2);
  Picture("ChestOpen");
  game.WaitUntil([] { return IsThere("SpecialLevelChestRewardScreen/OpenForAd"); }, "the second chest");
  game.Seconds(1);
  Picture("ChestForAd");

  // From here there is no way to the store, and who comes back finds the second chest.
  ParametersOf<RewardsAndProgressionGameParameters>()->data.LevelsToOpenStore = 0;
  // The failed purchase is announced by hand, which brings up the popup over the chest screen.
  The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::CarUnlock, ECurrencyType::Premium, 90);
  game.Seconds(1);
  EXPECT_FALSE(IsThere("NotEnoughMoneyPopupUI/Plates/Store"));
  game.Press("NotEnoughMoneyPopupUI/Plates/Later");
  game.Seconds(1);
  // The screen is opened again with the parameters of the one before. They have to carry what was
  // already taken: the free chest's button must be missing, or it could be opened a second time.
  The::UIController()->ChangeScreenUITo<SpecialLevelChestRewardScreen>(screen->WindowParameters(), true);
  game.Seconds(1);
  EXPECT_FALSE(IsThere("SpecialLevelChestRewardScreen/Open"));
  WatchAd("SpecialLevelChestRewardScreen/OpenForAd");
  // The reward comes some time after the press, when the ad has ended, so it is waited for. The
  // count goes from 1 for the free chest to 2.
  game.WaitUntil([&] { return rewards == 2; }, "the ad", 60);
  game.Press("SpecialLevelChestRewardScreen/Later");
  game.WaitForScreen<StartScreenUI>(30);
  // The selection has to be cleared on the way out, because the next level is loaded from it.
  EXPECT_FALSE(The::LevelChanger()->IsSpecialLevelSelected());

  game.WaitForLevel();
  game.Press("Row/Missions");
  game.WaitForScreen<SpecialLevelsScreenUI>();
  EXPECT_FALSE(IsThere("List/First")) << "until the next offer";
  EXPECT_TRUE(IsThere("Second/Get"));
}

// Three rounds are lost: the first is repeated for an ad, the second for a ticket, and the third
// is given up.
TEST_F(MissionsTest, TheBaseIsLostTriedAgainAndGivenUp) {
  // With five targets to destroy and three destroyed in each round, two are left, which is the
  // number the failed screen has to show.
  The::SpecialLevelsConfig()->GetByID(2)->ModeParameters<MilitaryBaseGameModeParameters>()->data = {5};
  OpenMissions();
  Choose("Second", "DustBase");
  Drive();
  // Read after OpenMissions() has set the count, so a lost mission must leave it exactly as it is.
  const int played = Profile().CompletedLevelsCount();
  // Each end of a level adds a word, so one comparison checks the result and that it was told only
  // once.
  std::string told;
  const Ref<Object> listener = New<Object>();
  The::LevelEvents()->LevelCompleted += {listener, [&](bool won) { told += won ? "won " : "lost "; }};
  const auto lose = [&] {
    for (int i = 0; i < 3; ++i) The::RaceEvents()->MilitaryBaseModeTargetDestroyed.Invoke();
    // Reaching the finish with targets left is what loses the mission; the three destroyed ones
    // alone decide nothing.
    The::RaceEvents()->PlayerFinished.Invoke();
    game.WaitForScreen<MilitaryBaseModeLevelFailedScreenUI>(20);
    game.WaitUntil([&] { return game.Words("Content/Targets") == "2"; }, "the count");
  };
  game.Seconds(1.5);
  Picture("BaseHint");
  lose();
  Picture("Lost");
  EXPECT_EQ(game.Words("MilitaryBaseModeLevelFailedScreenUI/Card/Words"), "Not this time!");
  EXPECT_EQ(told, "lost ");
  EXPECT_EQ(Profile().CompletedLevelsCount(), played);
  // A retry loads the same mission anew and stops at its start screen. So the selection is still
  // mission 2, there is no current level yet, and Drive() is needed again.
  const auto tryAgain = [&] {
    WatchAd("MilitaryBaseModeLevelFailedScreenUI/Retry");
    game.WaitForScreen<SpecialLevelStartScreenUI>(60);
    game.WaitForLevel();
    EXPECT_FALSE(Level::Current());
    EXPECT_EQ(The::LevelChanger()->SelectedSpecialLevelConfig()->ID(), 2);
    Drive();
  };
  tryAgain();
  lose();
  // Given only now, so that the first retry had to be paid with an ad. The second uses one of the
  // three tickets, which leaves 2. WatchAd() still waits for a loaded ad first, though none is
  // spent.
  Profile().AddAdsSkipTicket(3, {});
  tryAgain();
  EXPECT_EQ(Profile().AdsSkipTicketAmount(), 2) << "a ticket in place of an ad";
  lose();
  game.Press("MilitaryBaseModeLevelFailedScreenUI/Continue");
  game.WaitForScreen<StartScreenUI>(30);
  EXPECT_FALSE(The::LevelChanger()->IsSpecialLevelSelected());
  // Giving up finishes the mission for this offer just as winning does, although it was lost.
  EXPECT_TRUE(The::SpecialLevelsAvailabilityController()->IsLevelFinished(2));
}

TEST_F(MissionsTest, TheBaseIsWonByItsLastTargetWhateverFollows) {
  WinTheBaseFor777Coins();
  // The coins are in the profile before any chest is opened, and only the counter on the screen
  // lags behind. With 1000 coins before the win, the profile holds 1777 here while the counter
  // still says 1000.
  const int money = Profile().CurrencyAmount();
  EXPECT_EQ(game.Words("SpecialLevelChestRewardScreen/Counters/Coins"), std::to_string(money - 777))
      << "not told yet";
  // The game is ended with the chest unopened. The same amount after the restart shows that the
  // reward was saved when it was won, not when the chest was tapped.
  game.Kill();
  game.Start();
  game.WaitForLevel();
  EXPECT_EQ(Profile().CurrencyAmount(), money) << "the first chest is won, whether it was opened or not";
}

TEST_F(MissionsTest, TheCounterTellsOfTheFirstChestWhetherItIsOpenedOrLeft) {
  const std::string counter = "SpecialLevelChestRewardScreen/Counters/Coins";
  // Both rounds run in one game, so the money grows by 777 each time and is read anew after each
  // win.
  for (const bool opens : {true, false}) {
    WinTheBaseFor777Coins();
    const int money = Profile().CurrencyAmount();
    EXPECT_EQ(game.Words(counter), std::to_string(money - 777));
    if (opens) {
      game.Press("SpecialLevelChestRewardScreen/Open");
      game.WaitUntil([] { return IsThere("SpecialLevelChestRewardScreen/OpenForAd"); }, "the second chest");
      EXPECT_EQ(game.Words(counter), std::to_string(money));
    }
    game.Press("SpecialLevelChestRewardScreen/Leave");
    // Checked at once after the press, before the start screen comes. If the chest was left
    // unopened, it is this press that brings the counter up by 777; if it was opened, the number
    // must not rise a second time.
    EXPECT_EQ(game.Words(counter), std::to_string(money)) << opens;
    // Each round ends on a loaded ordinary race, so the next one can wait for a level of its own.
    game.WaitForScreen<StartScreenUI>(30);
    game.WaitForLevel();
  }
}

TEST_F(MissionsTest, NothingComesBackBehindTheSheetsThatClose) {
  OpenMissions();
  // The steps of Choose() are done by hand here, because it returns only when the start screen of
  // the mission is there, and by then the sheets have done their work.
  game.Press("First/Get");
  game.Seconds(1);
  game.Press("Start");
  game.WaitUntil([] { return !LevelTransitionWindowUI::Current()->IsHidingOrHidden(); }, "the sheets");
  // Checked after each single press, as one press that gets through would be enough to show the
  // start screen behind the closing sheets.
  for (int i = 0; i < 20; ++i) {
    game.PressBack();
    EXPECT_FALSE(The::UIController()->IsOnScreen<StartScreenUI>()) << i;
  }
  game.WaitForScreen<SpecialLevelStartScreenUI>(30);
}

// The mission is left before it begins. The car is the player's own again, and more than one car
// is in the race, where a mission has just one.
TEST_F(MissionsTest, WhoTurnsBackGetsHisOwnCarAndTheNextRace) {
  The::LevelChanger()->SetSelectedSpecialLevel(The::SpecialLevelsConfig()->GetByID(1));
  game.WaitForNextLevel();
  game.Press("SpecialLevelStartScreenUI/Leave");
  game.WaitForScreen<StartScreenUI>(30);
  game.WaitForLevel();
  EXPECT_EQ(game.Car().GetInChildren<CarVisualConfigurator>()->CurrentCarTier(),
            The::CarBank()->GetCarTier(1, 0));
  EXPECT_GT(GameUtils::GetAllCarsInRace().size(), 1u);
}

TEST_F(MissionsTest, TheyComeAfterFourRacesAndWithoutTheServersTimeSayWhyTheyAreClosed) {
  // Three and four are the two sides of the border. The start screen is shown again after each
  // change, so that it reflects the new count.
  Profile().SetCompletedLevelsCount(3);
  The::UIController()->ShowStartScreenUI();
  game.Seconds(1);
  EXPECT_FALSE(IsThere("Row/Missions"));
  Profile().SetCompletedLevelsCount(4);
  The::UIController()->ShowStartScreenUI();
  game.Seconds(1);
  // The backend isn't started in this test, so the time stays out of sync. The entry is there but
  // marked as offline, and pressing it shows a tip and leaves the player on the start screen.
  EXPECT_TRUE(IsThere("Missions/Offline"));
  EXPECT_FALSE(IsThere("Missions/News"));
  game.Press("Row/Missions");
  game.Seconds(0.5);
  Picture("Offline");
  EXPECT_EQ(game.Words("Missions/OfflineTip"), "This needs a connection.");
  EXPECT_TRUE(The::UIController()->IsOnScreen<StartScreenUI>());
}

TEST_F(MissionsTest, TheyAreAnnouncedOnceAndThenShown) {
  Profile().SetCompletedLevelsCount(5);
  const auto offer = The::SpecialLevelsAvailabilityController();
  // Has to come before the backend is started: with no offer known, the task is done at once and
  // no popup appears.
  ASSERT_TRUE(offer->ExecuteView().Done()) << "offline, there are none to show";
  Ortavia::OwnBackend::Start();
  The::UIController()->ShowStartScreenUI();
  game.WaitUntil(&Levels::IsSpecialLevelsTimeInSync, "the server's time", 300);
  // Asked only when the time is in sync, or it would end at once as above. The task stays open
  // through the popup and the visit to the missions, and is done when the player is back on the
  // start screen.
  const Task<bool> news = offer->ExecuteView();
  game.WaitUntil([] { return IsThere("SpecialLevelsAnnouncePopupUI"); }, "the popup");
  game.Seconds(1);
  Picture("News");
  game.Press("SpecialLevelsAnnouncePopupUI/Go");
  game.WaitForScreen<SpecialLevelsScreenUI>();
  EXPECT_FALSE(news.Done());
  game.Press("SpecialLevelsScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
  EXPECT_TRUE(news.Done());
  // A second call for the same offer ends at once, without the popup.
  EXPECT_TRUE(offer->ExecuteView().Done()) << "they are known";
}

TEST_F(MissionsTest, AMissionThatCantBeLoadedLeadsToTheNextRace) {
  // A mission made by hand whose level refers to an asset that can't be found. It also asks for
  // car 40, so the check for car 1 below shows that nothing of the failed mission stays behind.
  const auto mission = New<SpecialLevelConfig>();
  mission->levelConfig = New<LevelConfig>();
  mission->levelConfig->levelPrefabAssetReference = AssetRef<SceneObject>("Missing");
  mission->carIDForSpecialMode = 40;
  The::LevelChanger()->SetSelectedSpecialLevel(mission);
  game.WaitForNextLevel();
  game.WaitForScreen<StartScreenUI>();
  EXPECT_EQ(game.Car().GetInChildren<CarVisualConfigurator>()->CurrentCarTier(),
            The::CarBank()->GetCarTier(1, 0));
  // The player is just led on to a race, so the log is where the name of the asset has to turn up.
  EXPECT_NE(game.TakeLog().find("Missing"), std::string::npos);
}

TEST_F(MissionsTest, ALockedOneTellsWhatItTakes) {
  // Set before the list is opened. OpenMissions() gives 5 completed races and the condition asks
  // for 9, so the mission can be looked at but has no button to play it.
  const auto condition = New<SpecialLevelUnlockByCompletedLevelsCountCondition>();
  condition->needCompletedLevelsCount = 9;
  The::SpecialLevelsConfig()->GetByID(1)->unlockCondition = condition;
  OpenMissions();
  game.Press("First/Get");
  game.Seconds(0.5);
  EXPECT_EQ(game.Words("DeadTown/Locked"), "From level 9");
  EXPECT_FALSE(IsThere("DeadTown/Play"));
}

TEST_F(MissionsTest, OneThatOutlastsItsOfferIsInTheNextOneAgain) {
  OpenMissions();
  Choose("First", "DeadTown");
  Drive();
  const auto offer = The::SpecialLevelsAvailabilityController();
  // Each call takes away half of the offer's time, so two of them end it while the mission is
  // still being driven.
  for (int half = 0; half < 2; ++half) offer->ReduceTimer();
  game.Seconds(1);
  for (int i = 0; i < 80; ++i) The::RaceEvents()->ZombieKilled.Invoke();
  game.WaitForScreen<SpecialLevelChestRewardScreen>(20);
  // The win belongs to the offer that has run out. Marking mission 1 as finished now would take it
  // out of the new offer.
  EXPECT_FALSE(offer->IsLevelFinished(1));
}

TEST_F(MissionsTest, WhoLacksPartsIsLedThere) {
  OpenMissions();
  game.Press("SpecialLevelsScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
  // This popup depends on missions being available, which is why OpenMissions() comes first
  // although the list is left again at once.
  The::UIController()->ShowNoDetailsPopupIfSpecialLevelsAvailable();
  game.Press("Plates/Missions");
  game.WaitForScreen<SpecialLevelsScreenUI>();
}

TEST_F(MissionsTest, WithNothingToPlayAnAdBringsTheNextOnesSooner) {
  OpenMissions();
  EXPECT_FALSE(IsThere("SpecialLevelsScreenUI/Sooner"));
  const auto offer = The::SpecialLevelsAvailabilityController();
  // Finishes both missions without driving them. The screen is then closed and opened again,
  // because the button for the ad is only there when nothing is left to play.
  for (int id : {1, 2}) offer->OnSpecialLevelIsFinished(id);
  game.Press("SpecialLevelsScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
  game.Press("Row/Missions");
  game.WaitForScreen<SpecialLevelsScreenUI>();
  const int64_t left = offer->TimeLeftToAvailableLevelsReset();
  WatchAd("SpecialLevelsScreenUI/Sooner");
  // A drop of more than 7000 can't come from waiting alone, which is limited to 60, so it has to
  // be the ad's doing.
  game.WaitUntil([&] { return offer->TimeLeftToAvailableLevelsReset() < left - 7000; }, "half of the time",
                 60);
  Picture("Sooner");
  // The second ad takes the rest of the time. The offer is renewed, and the first mission can be
  // chosen again.
  WatchAd("SpecialLevelsScreenUI/Sooner");
  game.WaitUntil([] { return IsThere("First/Get"); }, "the next ones", 60);
}
