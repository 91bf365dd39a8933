/*
 * Runs the game on a disk without room and follows the card that says so. It must show once per
 * spell of trouble, go away by itself when there is room again, and lose nothing that was earned
 * meanwhile. The disk is filled before the game starts, so the very first save already fails.
 */
#include "Sources/game/Screens/Popups/NotSavedPopupUI.h"

#include <gtest/gtest.h>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/scene/Scene.h"
#include "tests/driver/Driver.h"
#include "tests/support/FullDisk.h"

using namespace engine;
using namespace Ortavia::Velodash;

TEST(NotSavedTest, AGameThatCantSaveStartsSaysSoAndGoesOnTrying) {
  std::optional<FullDisk> disk(0);
  Driver game({.firstScene = "Startup"});
  game.Press("BoosterScreenUI/Gift/Take");
  auto card = [] { return Scene::FindFirst<NotSavedPopupUI>(); };
  game.WaitUntil([&] { return card() && card()->IsShown(); }, "the card", 30);
  EXPECT_NE(game.Words("NotSavedPopupUI").find("Nothing can be saved right now."), std::string::npos);
  game.Press("GotIt");
  game.WaitUntil([&] { return !card(); }, "it is closed");
  auto earn = [](int amount) {
    The::PlayerProfile()->AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1);
  };
  earn(70);
  game.Seconds(10);
  EXPECT_FALSE(card()) << "once is enough";

  // Room for a few seconds ends the first spell, so the next failure counts as new and may show
  // the card again.
  disk.reset();
  game.Seconds(4);
  disk.emplace(0);
  earn(5);
  game.WaitUntil([&] { return card() && card()->IsShown(); }, "the card", 30);
  disk.reset();
  game.WaitUntil([&] { return !card(); }, "it goes by itself");
  EXPECT_NE(game.TakeLog().find("nothing can be saved in "), std::string::npos);
  game.End();
  game.Start();
  game.WaitUntil([] { return PlayerProfile::IsLoaded(); }, "the profile");
  // Both sums, 70 + 5, were earned while the disk was full and have outlived a restart.
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 75);
}
