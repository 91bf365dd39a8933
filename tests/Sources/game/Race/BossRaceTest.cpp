// A race against a boss, from his arrival to what follows.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Camera/CameraAnimator.h"
#include "Sources/game/Level/BossBank.h"
#include "Sources/game/Level/BossCutScene.h"
#include "Sources/game/Level/BossFightHelper.h"
#include "Sources/game/Parameters/CameraParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BossGameData.h"
#include "Sources/game/Race/GameUtils.h"
#include "Sources/game/Screens/BossLevelCompletedUI.h"
#include "Sources/game/Screens/BossLevelFailedUI.h"
#include "Sources/game/Screens/BossMapScreenUI.h"
#include "Sources/game/Screens/BossUnlockScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/audio/Audio.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays boss races through the windows of a running game and checks what each outcome does to the
// profile. GoTo writes the boss record and loads his level, RaceTo goes from the start window to a
// finish in a chosen place, and GoOn leaves the results for the next level; the longer tests call
// them in that order. The tests at the end open a window directly, with parameters of their own.
// Profile and Rules hand out references into shared state, so a rule has to be set before the step
// that reads it.
class BossRaceTest : public testing::Test {
 protected:
  BossRaceTest() : game({.obstacles = false, .bosses = true, .picture = true}) {}

  static RewardsAndProgressionData& Rules() {
    return ParametersOf<RewardsAndProgressionGameParameters>()->data;
  }
  static PlayerProfile& Profile() { return *The::PlayerProfile(); }
  template <class Window>
  void WaitFor(double limit = 10) {
    game.WaitUntil([] { return The::UIController()->IsOnScreen<Window>(); }, TypeOf<Window>().name, limit);
  }

  void GoTo(int boss) {
    // The whole record is replaced, so fields not named here go back to their defaults. GoTo(2)
    // means two bosses passed and index 2 waiting; this has to be written before the next level
    // loads.
    Profile().BossData() = {
        .IsBossLevel = true, .CupsAmount = 3, .TotalBossPassedCount = boss, .CurrentBossIndex = boss};
    game.WaitForNextLevel();
  }
  /// Through the countdown and to the results.
  void RaceTo(int place) {
    WaitFor<StartScreenUI>();
    Picture("Start");
    game.Press("StartScreenUI/Start");
    // The number expected in the countdown below hangs on this wait: change one and the other has
    // to follow.
    game.Seconds(1.5);
    Picture("Countdown");
    EXPECT_EQ(game.Words("CountdownScreenUI"), "2");
    // There is no current level until the countdown is over, and both the finish listener and the
    // end condition below dereference it.
    game.WaitUntil([] { return bool(Level::Current()); }, "the end of the countdown");
    Input::Release();
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    const Ref<Object> listener = New<Object>();
    // The place is overwritten at the finish, so the outcome follows from the argument and not
    // from how well the AI drove the player's car.
    The::RaceEvents()->PlayerFinished +=
        {listener, [place] { Level::Current()->SetPlayerCarPlaceInRace(place); }};
    game.Seconds(4);
    Picture("Race");
    EXPECT_TRUE(IsOverHisCar());
    float nearest = INFINITY;  // metres from the camera to his face
    // The condition measures as well: whenever it is asked, it takes the depth of the face in
    // camera space and keeps the smallest. A negative depth lies behind the camera and is left
    // out; otherwise a boss 5 metres behind would count as -5 and fail the check for more than 3.
    game.WaitUntil(
        [&nearest] {
          if (const Ref<SceneObject> face = Scene::FindObject("Boss/Face")) {
            const float ahead = Camera::Main()->transform().PointToLocal(face->transform().Position()).z;
            if (ahead > 0) nearest = std::min(nearest, ahead);
          }
          return Level::Current()->IsCompleted();
        },
        "the end of the race", 170);
    EXPECT_GT(nearest, 3) << "he fills the picture";
  }
  /// From there to the next start.
  void GoOn() {
    game.Press("Foot/Race");
    // The old level has to go first; while it is still current, a wait for a level could end with
    // the one just raced.
    game.WaitUntil([] { return !Level::Current(); }, "the way to the next level");
    game.WaitForLevel();
  }
  static bool IsOverHisCar() { return bool(Scene::FindObject("Boss/Face")); }
  void Picture(const std::string& name) {
    // Pictures are taken when the variable PICTURES exists, whatever its value; without it the
    // tests run the same steps and save nothing here.
    if (std::getenv("PICTURES")) game.Picture("Boss" + name);
  }

  RaceGame game;
};

}  // namespace

TEST_F(BossRaceTest, HeArrivesAndIsBeaten) {
  const int money = Profile().CurrencyAmount(), gems = Profile().PremiumCurrencyAmount();
  // Set before the boss arrives, so that the camera is compared with a known angle.
  CameraParameters::Instance()->data.m_BossScreenFov = 40;
  // Calls made so far are dropped, so the count of "Rival" below covers the arrival alone.
  audio::ForgetCalls();
  GoTo(0);
  EXPECT_EQ(std::ranges::count(audio::Calls(), "Rival", &audio::Call::name), 1);
  EXPECT_NEAR(The::CameraAnimator()->Camera()->FieldOfView(), The::CameraParameters().BossScreenFov(), 0.01);
  // The player and the boss; a boss level brings no other cars.
  EXPECT_EQ(GameUtils::GetAllCarsInRace().size(), 2u);
  EXPECT_FALSE(The::UIController()->IsOnScreen<StartScreenUI>()) << "he comes first";
  game.Seconds(1.2);
  Picture("Arrival");
  EXPECT_EQ(game.Words("Introduction/Name"), "Rusty Ray");
  EXPECT_FALSE(IsOverHisCar()) << "he stands on the road";

  RaceTo(1);
  EXPECT_FALSE(BossCutScene::Instance()->IsShown());
  WaitFor<BossLevelCompletedUI>();
  game.Seconds(1);
  Picture("Beaten");
  EXPECT_EQ(game.Words("Prizes/Money/Amount"), "500");
  EXPECT_GE(Profile().CurrencyAmount(), money + 500);
  // Gems are compared exactly, while the money above may exceed the prize of 500.
  EXPECT_EQ(Profile().PremiumCurrencyAmount(), gems + 2);
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 1);
  // Money is noted again after the first prize, so doubling adds 500 to this amount. The gems are
  // still counted from the start of the test: 2 for the victory and 2 for the ad make 4.
  const int before = Profile().CurrencyAmount();

  // The button needs a loaded ad, and the outcome has to be chosen before the press that shows it.
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  sdk::StandIns::Ads().outcome = sdk::StandInAds::Outcome::Watched;
  game.Press("BossLevelCompletedUI/Double");
  WaitFor<BossMapScreenUI>(60);
  EXPECT_EQ(Profile().CurrencyAmount(), before + 500);
  EXPECT_EQ(Profile().PremiumCurrencyAmount(), gems + 4);
  game.Seconds(0.4);
  Picture("Map");
  game.Seconds(1.9);
  Picture("MapNext");
  GoOn();
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
  EXPECT_GT(GameUtils::GetAllCarsInRace().size(), 2u) << "he has gone";
}

TEST_F(BossRaceTest, SecondPlaceIsOnlyAnAttempt) {
  GoTo(2);
  // Both are noted before the race, since a lost one may change neither: only the attempt count
  // goes up.
  const int gems = Profile().PremiumCurrencyAmount(), levels = Profile().CompletedLevelsCount();
  RaceTo(2);
  WaitFor<BossLevelFailedUI>();
  game.Seconds(1);
  Picture("Lost");
  EXPECT_EQ(Profile().PremiumCurrencyAmount(), gems);
  EXPECT_EQ(BossFightHelper::CurrentAttemptCount(), 1);
  EXPECT_EQ(Profile().CompletedLevelsCount(), levels);
  game.Press("BossLevelFailedUI/Retry");
  // After a retry the same boss waits at the same index, which is why the second race needs no
  // GoTo.
  GoOn();
  EXPECT_TRUE(BossFightHelper::IsBossLevel());
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 2);

  // An unknown way to lose is the usual one; an ad passes him over.
  Rules().BossFailMode = EBossFailMode(7);
  RaceTo(2);
  WaitFor<BossLevelFailedUI>();
  // The odd value has to leave a trace in the log that names the setting, besides falling back to
  // the usual window.
  EXPECT_NE(game.TakeLog().find("BossFailMode"), std::string::npos);
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  sdk::StandIns::Ads().outcome = sdk::StandInAds::Outcome::Watched;
  game.Press("BossLevelFailedUI/Skip");
  GoOn();
  // The skipped boss counts as passed: the index goes from 2 to 3 and one more level is completed,
  // but no gems are paid.
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 3);
  EXPECT_EQ(Profile().CompletedLevelsCount(), levels + 1);
  EXPECT_EQ(Profile().PremiumCurrencyAmount(), gems);
}

TEST_F(BossRaceTest, OnlyANearLossIsCalledOne) {
  struct Case {
    float metresBehind;
    const char *headline, *picture;
  };
  // Called once for both cases, because the retry at the end of the first leads back to a start
  // window with the same boss.
  GoTo(1);
  for (const Case& c : {Case{65, "So close!", "NearLoss"}, Case{400, "Not this time!", "FarLoss"}}) {
    WaitFor<StartScreenUI>();
    game.Press("StartScreenUI/Start");
    game.WaitUntil([] { return bool(Level::Current()); }, "the end of the countdown");
    AIIndependentCarBehaviour::TakeOverPlayerCar();
    game.Seconds(2);
    const float finish = LevelPrefabConfig::Current()->TrackFinishPointDistanceFromStart();
    const Ref<CarActor> boss = BotCarsLoader::Instance()->BotCarsInUse()[0];
    // Both cars go to the middle of the track first and then close to the finish. In the last step
    // the boss is sent to 60 metres before it and the player 65 or 400 metres behind him, so the
    // boss wins and the gap decides the headline.
    for (const float place : {finish / 2, finish - 60}) {  // a jump over most of a lap is one backwards
      boss->TriggerRespawn(place, 0);
      game.Car().TriggerRespawn(place - c.metresBehind, 0);
      // Gives the race data time to take in this place before the next jump is measured from it.
      game.Frames(2);
    }
    WaitFor<BossLevelFailedUI>(40);
    game.Seconds(1);
    Picture(c.picture);
    EXPECT_EQ(game.Words("BossLevelFailedUI/Headline"), c.headline);
    game.Press("BossLevelFailedUI/Retry");
    GoOn();
  }
}

TEST_F(BossRaceTest, HeCanBeGivenUpWithoutAnAd) {
  Rules().BossFailMode = EBossFailMode::NoReward;
  GoTo(BossFightHelper::MaxBossIndex());
  RaceTo(2);
  WaitFor<BossLevelFailedUINoReward>();
  game.Press("BossLevelFailedUINoReward/GiveUp");
  GoOn();
  // Giving up the last boss wraps round to the first, index 0.
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 0);
}

// ---- Single windows ----

TEST_F(BossRaceTest, AVictoryWithoutARewardHasAWayOn) {
  // Only the boss is filled in; the reward stays at its default, and the window must then show no
  // gem.
  auto race = New<BossLevelCompletedUI::Parameters>();
  race->boss = BossFightHelper::CurrentBoss();
  The::UIController()->ChangeScreenUITo<BossLevelCompletedUI>(race);
  WaitFor<BossLevelCompletedUI>();
  EXPECT_FALSE(Scene::FindObject("Prizes/Gem"));
  game.Press("BossLevelCompletedUI/Continue");
  // Checked right after the press, with no frame between: the window has to be closing already
  // instead of offering an ad.
  EXPECT_FALSE(The::UIController()->CurrentActiveScreenUI()->IsInputEnabled())
      << "an ad would be for nothing";
  game.WaitUntil([] { return !The::UIController()->IsOnScreen<BossLevelCompletedUI>(); }, "it goes");
}

TEST_F(BossRaceTest, TheMapShowsTheEndlessRowAroundTheBeatenOne) {
  int completed = 0;
  auto map = New<BossMapScreenUI::Parameters>();
  // One parameters object serves all three showings, so this counter adds up over them.
  map->UnlockAnimationCompleted = {map, [&] { ++completed; }};
  struct Case {
    int passed, defeated;
    size_t cards;
    const char *lowest, *beaten;
  };
  // In both cases four cards follow the beaten one: with 5 cards he is at index 0, with 9 at index
  // 4, where four more come before him.
  for (const Case& c :
       {Case{1, 0, 5, "Rusty Ray", "Rusty Ray"}, Case{6, -1, 9, "Big Otis", "Queen Cobalt"}}) {
    Profile().BossData().TotalBossPassedCount = c.passed;
    map->defeatedBossIndex = c.defeated;
    // Going back to the start window in between makes the map open anew with the changed
    // parameters.
    The::UIController()->ShowStartScreenUI();
    WaitFor<StartScreenUI>();
    The::UIController()->ChangeScreenUITo<BossMapScreenUI>(map);
    WaitFor<BossMapScreenUI>();
    const auto& cards = game.Get<BossMapList>("Rivals")->SpawnedItems();
    ASSERT_EQ(cards.size(), c.cards);
    auto name = [](const BossMapItem& card) { return card.bossNameLabelUnlockedState->Value(); };
    EXPECT_EQ(name(*cards.front()), c.lowest);
    // The first spawned card is the last sibling, index 4 of 5, so the list and the scene run in
    // opposite orders.
    EXPECT_EQ(cards.front()->transform().SiblingIndex(), int(c.cards) - 1);
    EXPECT_EQ(name(*cards[c.cards - 5]), c.beaten);
    game.Seconds(4);
    Picture("Map" + std::to_string(c.passed));
  }
  EXPECT_EQ(completed, 2);

  Profile().BossData().TotalBossPassedCount = 0;
  The::UIController()->ShowStartScreenUI();
  WaitFor<StartScreenUI>();
  The::UIController()->ChangeScreenUITo<BossMapScreenUI>(map);
  // With no boss passed there is nothing to animate, yet the callback still has to come, or
  // whoever waits for the map would hang.
  game.WaitUntil([&] { return completed == 3; }, "nothing to show");
}

TEST_F(BossRaceTest, AnAdMayLeadToHim) {
  auto him = New<BossUnlockScreenUI::Parameters>();
  int finished = 0;
  him->boss = BossFightHelper::CurrentBoss();
  him->rewardAmount = 500;
  him->onFinish = {him, [&] { ++finished; }};
  auto show = [&] {
    The::UIController()->ChangeScreenUITo<BossUnlockScreenUI>(him);
    WaitFor<BossUnlockScreenUI>();
    game.Seconds(0.5);
  };
  show();
  Picture("New");
  EXPECT_FALSE(Scene::FindObject("Prizes/Gems"));
  game.Press("BossUnlockScreenUI/Race");
  game.Seconds(0.5);
  EXPECT_EQ(finished, 1);

  The::UIController()->ShowStartScreenUI();
  WaitFor<StartScreenUI>();
  // The rule has to be in force before the level is prepared and the window opened; it swaps the
  // plain race button for the start by ad.
  Rules().BossStartByReward = true;
  BossFightHelper::PrepareForBossLevel();
  show();
  Picture("NewForAd");
  EXPECT_FALSE(Scene::FindObject("BossUnlockScreenUI/Race"));
  const int tracks = The::PlayerProfile()->CompletedRegularLevelsOnMainCounter();
  game.Press("BossUnlockScreenUI/StartByReward/Skip");
  game.Seconds(0.5);
  // Skipping ends the window through the same callback as racing does.
  EXPECT_EQ(finished, 2);
  // Passing him over moves the boss index on but must not count as a regular track driven.
  EXPECT_EQ(The::PlayerProfile()->CompletedRegularLevelsOnMainCounter(), tracks);
  EXPECT_FALSE(BossFightHelper::IsBossLevel());
  EXPECT_EQ(BossFightHelper::CurrentBossIndex(), 1);
}
