// The offers of the day and their calendar, in the real game.
#include <gtest/gtest.h>

#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/Screens/DailyDiscounts/DailyDiscountsScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// Plays one day's offers by touch, from the start screen through the prize's info to the first
// offer. The touches only set things going; the player's record tells whether the purchase went
// through, and the fixture gives the short way to it. The pictures along the way are for people
// and check nothing.
class DailyDiscountsTest : public testing::Test {
 protected:
  static DailyDiscountsPlayerData& Progress() { return The::PlayerProfile()->DailyDiscountsPlayerData(); }
};

}  // namespace

TEST_F(DailyDiscountsTest, AreTakenByTouches) {
  DailyGame game(20);
  game.WaitForScreen<StartScreenUI>();
  The::PlayerProfile()->AddCurrency(1000, ECurrencyIncomeSource::DebugMenu, -1);
  game.Press("Right/Discounts");
  game.WaitForScreen<DailyDiscountsScreenUI>();
  game.Seconds(1);
  game.Look("DiscountsFirst");
  game.Seconds(1.7);
  game.Look("DiscountsPrize");
  game.Press("MainPrize/CloseInfo");
  game.Seconds(1.7);
  game.Look("Discounts");
  game.Press("Offer1/Watch");
  // The reward is not there at once after the press, so the count of days is polled until it
  // reaches 1.
  game.WaitUntil([] { return Progress().totalDaysPurchased == 1; }, "the first day", 60);
  game.Seconds(0.8);
  game.Look("DiscountsReward");
  for (int i = 0; i < 6; ++i) {
    game.Seconds(0.6);
    game.Look("DiscountsDay" + std::to_string(i));
  }
  game.Seconds(3);
  game.Look("DiscountsTaken");
}
