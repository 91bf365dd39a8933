// How a race ends, in each of its looks.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Leaderboards/LeaderboardsParameters.h"
#include "Sources/game/Level/RaceRewardHandler.h"
#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/PlayerAccount.h"
#include "Sources/game/Screens/LevelCompleteScreen/BonusMeterAnimation.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedBonusMeterUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUI.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Format.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "engine/ui/Text.h"
#include "tests/Sources/game/Race/Ladder.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

/// Remembers what the results add to a race's reward.
struct Rewards final : Object, IRaceRewardHandler {
  // Both are sums over all calls, so a reward that is granted twice shows as too large a number.
  int currency = 0, stars = 0;
  void AddCurrency(int amount, int) override { currency += amount; }
  void AddStars(int amount, int) override { stars += amount; }
};

class ResultsTest : public testing::Test {
 protected:
  // The results need a race behind them, so one is started and driven for three seconds. The input
  // is released at the end so that no held touch reaches the windows. Rendering is asked for only
  // when PICTURES is set.
  ResultsTest() : game({.obstacles = false, .bosses = true, .picture = std::getenv("PICTURES") != nullptr}) {
    game.StartRace();
    game.Seconds(3);
    Input::Release();
  }

  // Returns a reference into the parameters themselves, so a test changes the rules in place and
  // must do so before it shows the window that reads them.
  static RewardsAndProgressionData& Rules() {
    return ParametersOf<RewardsAndProgressionGameParameters>()->data;
  }
  // Tells whether an object of that name is found in the scene, not whether it is in view.
  static bool IsSeen(const char* name) { return bool(Scene::FindObject(name)); }

  /// 100 for the place and 7 from the track, of 500 in all.
  Ref<LevelCompletedUIA::Parameters> Race(int place) {
    auto race = New<LevelCompletedUIA::Parameters>();
    race->placeInRace = place;
    // The total already holds the 107 of this race. A window that counts up therefore starts at
    // 500 - 107 = 393 coins and ends at 500.
    race->rewardBlockData = {.totalCurrencyWithReward = 500,
                             .currencyReward = 100,
                             .collectedCurrency = 7,
                             .rewardHandler = rewards};
    // Calls are counted instead of flagged, so that a race that ends twice is noticed.
    race->onFinish = {rewards, [&] { ++finished; }};
    return race;
  }
  template <class Window>
  void Show(const Ref<UIWindowParameters>& race, double seconds = 3) {
    // Waits for the window first and only then lets the seconds run. A test that looks at the
    // start of an animation passes a short time or 0.
    The::UIController()->ChangeScreenUITo<Window>(race);
    game.WaitUntil([] { return The::UIController()->IsOnScreen<Window>(); }, "the results");
    game.Seconds(seconds);
  }
  std::string Column(const char* name) {
    std::string words;
    // Joins the texts of that name in the order of the rows, with a space after each, also after
    // the last.
    for (const Ref<Text>& text : game.Find("Rows").GetAllInChildren<Text>())
      if (text->Name() == name) words += text->PlainText() + " ";
    return words;
  }
  int DifferentNames() {
    // The set drops duplicates: the player and entity_1 to entity_7 make 8 only if no two names
    // are equal.
    std::set<std::string> names{game.Words("Rows/Player/Name")};
    for (int i = 1; i < 8; ++i) names.insert(game.Words(Format("entity_{0}/Name", i)));
    return int(names.size());
  }
  std::string Coins() { return game.Words("Coins"); }
  void Watch(sdk::StandInAds::Outcome outcome) {
    // The button is pressed only once an ad can be had, and the outcome is set before the press so
    // that this ad ends with it.
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    sdk::StandIns::Ads().outcome = outcome;
    game.Press("Double");
  }
  void Picture(const std::string& name) {
    if (!std::getenv("PICTURES")) return;
    // A tutorial would cover the results, so it is cleared and one frame passes before the picture
    // is taken.
    The::UIController()->ClearTutorialUIIfAny();
    game.Frames(1);
    game.Picture(name);
  }

  // Declared first, so the game is built before the other members and outlives them.
  RaceGame game;
  Ref<Rewards> rewards = New<Rewards>();
  int finished = 0;
};

}  // namespace

TEST_F(ResultsTest, TheStoredPlaceCountsAndTheOthersKeepTheirOrder) {
  Show<LevelCompletedUIA>(Race(3));
  Picture("New");
  EXPECT_EQ(game.Words("Place/Stripes/Words"), "3rd place!");
  EXPECT_EQ(Column("Place"), "1 2 3 4 5 6 7 8 ");
  EXPECT_EQ(game.Find("Rows/Player").transform().SiblingIndex(), 3) << "after the template and two bots";
  EXPECT_EQ(game.Words("Rows/Player/Name"), "You");
  EXPECT_EQ(DifferentNames(), 8);
  EXPECT_EQ(game.Words("Money"), "100 +7");
  // The coins still lack the 107 of this race; they are there after Continue.
  EXPECT_EQ(Coins(), "393");
  game.Press("Continue");
  game.Seconds(2);
  EXPECT_EQ(Coins(), "500");
  EXPECT_EQ(finished, 1);
}

TEST_F(ResultsTest, ACarBonusAndAnAdMultiplyEachOther) {
  The::SetLeaderboardsServiceProvider(New<Ladder>());
  // The list starts with the winner, so first place is worth 50 points before any bonus.
  ParametersOf<LiveOpsEvents::LiveOpsEventConfigRecordOfTheDay>()->data.raceScoreByPlace.data = {50};
  auto race = Race(1);
  race->isDailyChalengeActive = race->isCarBonusActive = true;
  race->carBonusCurrencyMultiplier = 3;
  race->carBonusScoreMultiplier = 2;
  Show<LevelCompletedUIA>(race);
  Picture("NewBonus");
  // The handler gets only what the bonus adds to the plain reward, and gets it without a press:
  // 100 × (3 - 1) = 200 coins and 50 × (2 - 1) = 50 points.
  EXPECT_EQ(std::pair(rewards->currency, rewards->stars), std::pair(200, 50));
  EXPECT_EQ(game.Words("Money") + ", " + game.Words("Score"), "300 +7, 100");

  // An ad that is closed early grants nothing and leaves the button usable for the second try
  // below.
  Watch(sdk::StandInAds::Outcome::ClosedEarly);
  game.WaitUntil([] { return !The::GamePause()->IsEnabled(); }, "the ad is over");
  EXPECT_EQ(rewards->currency, 200);
  Watch(sdk::StandInAds::Outcome::Watched);
  game.WaitUntil([&] { return finished > 0; }, "the way on");
  // The ad doubles what the car bonus has already multiplied: 300 more coins make 200 + 300 = 500,
  // and 100 more points make 50 + 100 = 150.
  EXPECT_EQ(std::pair(rewards->currency, rewards->stars), std::pair(500, 150));
  // The 500 of the race's total plus the 500 that the handler was given.
  EXPECT_EQ(Coins(), "1000");
  EXPECT_EQ(finished, 1);
}

TEST_F(ResultsTest, OnALadderTheOthersAreDressedAsPlayers) {
  auto ladder = New<Ladder>();
  The::SetLeaderboardsServiceProvider(ladder);
  // With a minimum of 0 the player's level can't keep the ladder switched off.
  The::LeaderboardsParameters()->data.MinLevelToEnable = 0;
  The::PlayerProfile()->PlayerAccount().nickname.SetValue("Zoe");
  Show<LevelCompletedUIA>(Race(2));
  Picture("NewLadder");
  EXPECT_TRUE(IsSeen("entity_1/Avatar"));
  EXPECT_EQ(game.Words("Rows/Player/Name"), "Zoe");

  ladder->online = false;
  // Another window comes in between, so that the wait inside the next Show can't be met by the
  // window that was built while the ladder was online.
  Show<LevelCompletedBonusMeterUI>(Race(2));
  Show<LevelCompletedUIA>(Race(2));
  EXPECT_FALSE(IsSeen("entity_1/Avatar"));
  EXPECT_TRUE(IsSeen("entity_1/Offline"));
}

TEST_F(ResultsTest, TheWonCupFliesToTheBoss) {
  auto race = Race(1);
  race->bossActive = race->wonBossCup = true;
  race->bossCupCount = 2;
  // Counts the parts called Fill anywhere below Boss, one for each full cup.
  auto cups = [&] {
    int full = 0;
    for (const auto& part : game.Find("Boss").GetAllInChildren<Transform>()) full += part->Name() == "Fill";
    return full;
  };
  // After 0.3 seconds the new cup is still on its way, so only the earlier one of the two is full.
  Show<LevelCompletedUIA>(race, 0.3);
  EXPECT_EQ(cups(), 1);
  game.Seconds(2.5);
  EXPECT_EQ(cups(), 2);
}

// ---- With a meter ----

TEST_F(ResultsTest, TheMeterOffersWhatTheArrowPointsAt) {
  Rules().BonusMeterMultipliers = {1.5f, 2, 3};
  auto race = Race(4);
  // An odd reward makes the rounding visible: 101 × 1.5 = 151.5 is offered as 152.
  race->rewardBlockData.currencyReward = 101;
  // No extra time passes, so that the loop sees the offers from the start.
  Show<LevelCompletedBonusMeterUI>(race, 0);
  std::string offers;
  for (int frame = 0; frame < 150; ++frame) {
    game.Frames(1);
    const std::string now = IsSeen("Sum/Amount") ? game.Get<Text>("Sum/Amount")->text + " " : "";
    // An amount is added only when it differs from the last one, so many frames on one sector give
    // one entry. While there is no amount the text is empty, and since any string ends with an
    // empty one, nothing is added.
    if (!offers.ends_with(now)) offers += now;
  }
  Picture("Meter");
  EXPECT_EQ(game.Words("Sectors"), "×1.5 ×2 ×3");
  // The plain reward comes first, then the arrow goes up through the three sectors and back down:
  // 152, 202, 303, 202, 152.
  EXPECT_TRUE(offers.starts_with("101 152 202 303 202 152 ")) << offers;
  EXPECT_EQ(game.Words("Continue"), "TAKE 101");
}

TEST_F(ResultsTest, TheArrowStandsStillUnderAnAd) {
  auto race = Race(1);
  Show<LevelCompletedBonusMeterUI>(race);
  // Compares the arrow's place across 0.7 seconds; the call itself lets that time pass.
  auto moves = [&] {
    const float before = game.Find("Arrow").transform().LocalPosition().x;
    game.Seconds(0.7);
    return game.Find("Arrow").transform().LocalPosition().x != before;
  };
  Watch(sdk::StandInAds::Outcome::ClosedEarly);
  game.WaitUntil([] { return !The::GamePause()->IsEnabled(); }, "the ad is over");
  EXPECT_TRUE(moves());
  // The arrow runs again after an ad that was closed early, and nothing has been granted.
  EXPECT_EQ(rewards->currency, 0);

  Watch(sdk::StandInAds::Outcome::Watched);
  game.Seconds(0.1);
  // After a watched ad the arrow stays where it was stopped, which is why the sum can still be
  // read further down.
  EXPECT_FALSE(moves());
  game.WaitUntil([&] { return finished > 0; }, "the way on");
  const int reward = std::stoi(game.Words("Sum/Amount"));
  EXPECT_GT(reward, 100);
  // The plain 100 is already in the race's reward, so only the rest is added. An offer of 200
  // would add 100 and bring the coins to 500 + 100 = 600.
  EXPECT_EQ(rewards->currency, reward - 100);
  EXPECT_EQ(Coins(), std::to_string(400 + reward));
}

TEST_F(ResultsTest, AnAdThatAnswersLateEndsNothingTwice) {
  Show<LevelCompletedBonusMeterUI>(Race(1));
  Watch(sdk::StandInAds::Outcome::Watched);
  // Continue is pressed straight after the ad was asked for, so its answer comes when the player
  // has already chosen to go on. The eight seconds leave it time to arrive.
  game.Press("Continue");
  game.Seconds(8);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(rewards->currency, 0);
}

TEST_F(ResultsTest, WithoutMultipliersThereIsNoAdAndAWayOn) {
  Rules().BonusMeterMultipliers.clear();
  Show<LevelCompletedBonusMeterUI>(Race(8));
  // An empty list is reported in the log by its name, and the window still opens with Continue as
  // the way on.
  EXPECT_NE(game.TakeLog().find("BonusMeterMultipliers"), std::string::npos);
  EXPECT_FALSE(IsSeen("LevelCompletedBonusMeterUI/Double"));
  game.Press("Continue");
  game.Seconds(2);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Coins(), "500");
}

// ---- The plain one ----

TEST_F(ResultsTest, ThePlainOneGoesOnByItselfUnlessTheRaceMayBeRunAgain) {
  int again = 0;
  auto race = New<LevelCompletedUI::Parameters>();
  race->placeInRace = 1;
  race->totalCurrencyWithReward = 500;
  race->currencyReward = 100;
  race->bossActive = race->wonBossCup = true;
  race->bossCupCount = 2;
  race->onFinish = {rewards, [&] { ++finished; }};
  race->onRetry = {rewards, [&] { ++again; }};
  Show<LevelCompletedUI>(race, 1);
  Picture("Base");
  // Nothing is pressed here: the window has to finish by itself within these four seconds.
  game.Seconds(3);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(Coins(), "500");

  // The first window must be gone, or the next Show would find it still on screen.
  The::UIController()->ShowStartScreenUI();
  game.Seconds(1);
  Rules().UseRetryButtonForCommonLevel = true;
  Show<LevelCompletedUI>(race);
  Picture("BaseRetry");
  // The count is still 1 after three seconds, so with the retry button the window waits for the
  // player.
  EXPECT_EQ(finished, 1);
  game.Press("Retry");
  game.Seconds(0.5);
  EXPECT_EQ(again, 1);
}
