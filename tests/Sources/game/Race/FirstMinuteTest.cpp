// A stranger starts the game for the first time, and taps where he should hold.
#include <gtest/gtest.h>

#include "engine/host/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Each test gets a new game with offers, so a gift comes before the start screen and has to be
// taken first.
struct FirstMinuteTest : testing::Test {
  static bool IsTold() { return bool(Scene::FindObject("SwipeToMoveTutorialUI")); }
  float Speed() { return game.Car().SpeedInKmPerHour(); }

  RaceGame game{{.offers = true}};
};

}  // namespace

TEST_F(FirstMinuteTest, AStrangerIsToldAndFinishes) {
  game.Press("BoosterScreenUI/Gift/Take");
  // A press lets go again, so the race starts without a finger that holds.
  game.Press("StartScreenUI/Start");
  game.Seconds(4);
  EXPECT_LT(Speed(), 30) << "who doesn't hold stands, whatever pushes him";
  ASSERT_TRUE(IsTold());
  EXPECT_EQ(game.Words("SwipeToMoveTutorialUI"), "Hold and drag to steer");

  game.Hold();
  game.Seconds(3);
  EXPECT_GT(Speed(), 60);
  EXPECT_TRUE(IsTold()) << "he holds, but hasn't steered yet";
  const float before = game.Car().LateralOffset();
  // One step of 10 for each frame makes a drag out to 150, and the next loop leads it all the way
  // back. The hint may go only when he has steered.
  for (float aside = 0; aside <= 150; aside += 10, game.Frames(1)) game.MoveFinger(aside);
  game.Seconds(0.5);
  EXPECT_GT(game.Car().LateralOffset(), before + 1);
  for (float aside = 150; aside >= 0; aside -= 10, game.Frames(1)) game.MoveFinger(aside);
  game.Seconds(0.5);
  EXPECT_FALSE(IsTold());

  // Obstacles are on here, so the car may just have crashed. Its speed is comparable only once it
  // is back.
  game.WaitUntil([&] { return !game.Car().IsRespawning() && Speed() > 100; }, "it has speed", 30);
  const float slow = Speed();
  Input::PressKey(Key::Space);
  game.Seconds(2);
  // Within two seconds an obstacle may have ended the nitro, so a return counts as well.
  EXPECT_TRUE(game.Car().IsNitroActive() || game.Car().IsRespawning());
  EXPECT_GT(Speed(), slow);

  game.WaitUntil([] { return bool(Scene::FindObject("LevelCompletedUIA")); }, "the race is over", 150);
  Input::Release();
  EXPECT_EQ(game.Words("Rows/Player/Name"), "You");
  game.GoOn();
  game.WaitForLevel();

  // Ends the game and starts it again, so what the player has learned must have been stored.
  game.End();
  game.Start();
  game.WaitForLevel();
  game.StartRace();
  Input::Release();
  game.Seconds(3);
  EXPECT_FALSE(IsTold()) << "he knows it";
  game.Seconds(6);
  EXPECT_TRUE(IsTold()) << "he stands";
  game.Hold();
  game.Seconds(1);
  EXPECT_FALSE(IsTold());
}

TEST_F(FirstMinuteTest, HoldingTheRoadStartsAsWell) {
  game.Press("BoosterScreenUI/Gift/Take");
  game.Seconds(2);
  // The viewport runs from 0 to 1 and a finger needs pixels, hence the factors below: 0.5 on a
  // width of 1080 is 540.
  const Vec3 car = Camera::Main()->WorldToViewport(game.Car().transform().Position());
  Input::Press({car.x * float(Screen::Width()), car.y * float(Screen::Height())});
  game.Seconds(4);
  EXPECT_GT(Speed(), 60);
}

TEST_F(FirstMinuteTest, TheWholeRoadStartsButNotWhatIsBesideAnEntry) {
  game.Press("BoosterScreenUI/Gift/Take");
  game.Seconds(2);
  const Transform& entries = game.Find("StartScreenUI/Right").transform();
  // A new player has neither entry yet, so they are switched on by hand.
  for (const char* name : {"Season", "Ladder"}) entries.Find(name)->sceneObject().SetActive(true);
  game.Frames(1);
  const Rect last = static_cast<const RectTransform&>(*entries.Find("Ladder")).WorldRect();
  // Five units below the lowest entry, turned from a layout 1080 wide into pixels. On a screen 540
  // wide, all is halved.
  const Vec2 below = Vec2(last.Center().x, last.y - 5) * (float(Screen::Width()) / 1080);
  const auto hasStarted = [] { return Level::Current() && Level::Current()->IsStarted(); };
  game.Tap(below);
  game.Seconds(1);
  EXPECT_FALSE(hasStarted());
  game.Tap({float(Screen::Width()) - below.x, below.y});  // a new player has no entries there
  game.Seconds(1);
  EXPECT_TRUE(hasStarted());
}
