// The season by touches alone: its first prize, its list, and what it sells.
#include <gtest/gtest.h>

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassManager.h"
#include "Sources/game/ProgressionMechanics/BattlePass/BattlePassSeason.h"
#include "Sources/game/Screens/BattlePass/BattlePassScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

// Leads a new player from the lobby through the first prize to the premium pass. The steps build
// on each other: a level brings up the entry, the entry opens the screen, and only the claimed
// prize leads on to points and purchases.
TEST(BattlePassScreenTest, TheFirstPrizeIsShownAndThenPointsCount) {
  DailyGame game(7, "BattlePassTutorial");
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(Scene::FindObject("StartScreenUI/Right/Season"));
  game.PlayLevel();
  // The arrow shows up some time after the level, so it is waited for and not looked up at once.
  game.WaitUntil([&] { return bool(Scene::FindObject("Season/TutorialArrow")); }, "the arrow");
  game.Seconds(1);
  game.Look("pass-entry");
  // The start button must be covered while the arrow is shown, so that the tutorial can't be
  // passed by with another race.
  EXPECT_NE(game.Obstacle(Scene::FindObject("StartScreenUI/Start")), "");
  game.Press("StartScreenUI/Right/Season");
  game.WaitForScreen<BattlePassScreenUI>();
  game.Seconds(2);
  game.Look("pass-first-prize");
  game.Press("WayRow/Free");
  game.Seconds(0.6);
  game.Look("pass-claimed");
  game.Press("BattlePassGetPrizePopup/Ok");
  game.Seconds(1);
  game.Look("pass-screen");
  // The points go straight into the profile in place of many races. They come after the first
  // claim, since points are refused before the tutorial.
  The::PlayerProfile()->BattlePassData().AddBattlePassExperience(1200,
                                                                 EBattlePassExpIncomeSource::LevelComplete);
  game.Press("BattlePassScreenUI/Back");
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  game.Look("pass-lobby");
  game.Press("StartScreenUI/Right/Season");
  game.WaitForScreen<BattlePassScreenUI>();
  game.Seconds(3);
  game.Look("pass-stages");
  game.Press("BuyStage");
  game.Seconds(1);
  game.Look("pass-stage-popup");
  // Closed without buying, so the stages stay as the points left them.
  game.Press("BattlePassUnlockNextStagePopup/Close");
  game.Press("BattlePassScreenUI/Get");
  game.Seconds(1);
  game.Look("pass-premium");
  // Added while the popup is already open, just before Buy is pressed.
  The::PlayerProfile()->AddPremiumCurrency(500, EPremiumCurrencyIncomeSource::DebugMenu);
  game.Press("BattlePassPurchasePremiumPopup/Buy");
  game.Seconds(1);
  game.Look("pass-owned");
}
