// What who works on the game does with the menu in it.
#include <gtest/gtest.h>

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Level/LevelConfig.h"
#include "Sources/game/Time/TimeScaleUtility.h"
#include "tests/Sources/game/DeveloperGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::DebugUI;

namespace {
bool IsCommonLayerPaused() { return Ortavia::GetUpdater(Ortavia::EUpdateLayer::Common)->IsPaused(); }
}  // namespace

TEST(DebugMenuTest, APlayerHasNone) {
  RaceGame game({});
  EXPECT_FALSE(Scene::FindObject("DebugMenuUI"));
}

TEST(DebugMenuTest, TheOpenMenuHoldsTheGame) {
  DeveloperGame game;
  game.Look("debug-closed");
  TimeScaleUtility::SetTimeScale(0.5f);
  game.OpenMenu();
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_TRUE(IsCommonLayerPaused());
  EXPECT_EQ(game.Words("Main/Title"),
            "Level [1] " + std::string(The::LevelChanger()->GetCurrentLevelConfig()->Name()));
  game.Look("debug-main");
  game.Press("Main/Back");
  game.Frames(2);
  EXPECT_EQ(Time::Scale(), 1);
  EXPECT_FALSE(IsCommonLayerPaused());
}

TEST(DebugMenuTest, FourFingersOpenItAndTheBackKeyLeavesIt) {
  DeveloperGame game;
  const auto touch = [&](int fingers) {
    for (int finger = 0; finger < fingers; ++finger) Input::Press({300 + 100 * finger, 1200}, finger);
    game.Frames(2);
    for (int finger = 0; finger < fingers; ++finger) Input::Release(finger);
    game.Frames(2);
  };
  touch(3);
  EXPECT_FALSE(game.Menu().IsOpen());
  touch(4);
  EXPECT_TRUE(game.Menu().IsOpen());
  touch(4);
  EXPECT_TRUE(game.Menu().IsOpen());
  game.PressBack();
  EXPECT_FALSE(game.Menu().IsOpen());
  game.PressBack();
  EXPECT_FALSE(game.Menu().IsOpen());
}
