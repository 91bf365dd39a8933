// The offers of the day and their calendar, in the real game.
#include <gtest/gtest.h>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsManager.h"
#include "Sources/game/DailyDiscounts/DailyDiscountsParameters.h"
#include "Sources/game/DailyDiscounts/UI/DailyDiscountsScreenUI.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/DailyDiscountsPlayerData.h"
#include "Sources/game/RewardItems/RewardItemsUIContentConfig.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/DailyEvents.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/DailyGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// These fetch the live objects at each call and return references, so a test that writes through
// Progress() or Rules() changes the state that the game itself works with.
DailyDiscountsPlayerData& Progress() { return The::PlayerProfile()->DailyDiscountsPlayerData(); }
DailyDiscountsManager& Manager() { return *The::DailyDiscountsManager(); }
DailyDiscountsParameters::Data& Rules() { return The::DailyDiscountsParameters()->data; }

void GiveMoney(int amount) {
  The::PlayerProfile()->AddCurrency(amount, ECurrencyIncomeSource::DebugMenu, -1);
}
// The Back button stands for the whole screen: as long as a popup or anything else lies over it,
// Obstacle() names something and the wait goes on. Tests call this before the next touch, which
// would otherwise land on what is in front.
void WaitUntilFree(DailyGame& game) {
  game.WaitUntil([&] { return game.Obstacle(Scene::FindObject("DailyDiscountsScreenUI/Back")).empty(); },
                 "the way back", 30);
}

}  // namespace

// One visit from the first look to the way home: the main prize is shown, an ad is watched, one
// offer is refused for want of money and then bought, and another gives parts. Each step waits for
// the popups of the one before.
TEST(DailyDiscountsTest, AreTakenByTouches) {
  DailyGame game(20);
  game.Press("Right/Discounts");
  game.Seconds(2.7);
  game.Look("DiscountsPrize");
  // On a first visit the main prize is presented before the offers can be touched. Tests that
  // aren't about this set mainPrizeWasPresented beforehand.
  game.Press("MainPrize/CloseInfo");
  game.Seconds(0.5);
  WaitUntilFree(game);
  game.Look("Discounts");

  game.Press("Offer1/Watch");
  // The day is counted some time after the touch, once the ad is over, so the test waits for the
  // number and not for a fixed time.
  game.WaitUntil([] { return Progress().totalDaysPurchased == 1; }, "the first day", 60);
  game.Seconds(0.8);
  game.Look("DiscountsReward");
  WaitUntilFree(game);
  game.Look("DiscountsTaken");
  EXPECT_TRUE(Scene::FindObject("Offer1/Taken"));
  EXPECT_EQ(game.Words("Total"), "1");

  game.Press("Offer3/Buy/Price");
  EXPECT_EQ(Progress().GetActiveOfferData(3)->isCollected, false) << "it costs more than he has";
  game.Look("DiscountsTooDear");
  GiveMoney(1000);
  // Read after the gift, so the difference below is the price alone: 380 goes from an account that
  // holds at least 1000.
  const int before = The::PlayerProfile()->CurrencyAmount();
  game.Press("Offer3/Buy/Price");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before - 380);
  game.WaitUntil([] { return bool(Scene::FindObject("Prizes/Nitro")); }, "its prizes");
  WaitUntilFree(game);
  // The ad has already brought the day of this period, so a second offer gives its prizes but
  // leaves the total at 1.
  EXPECT_EQ(game.Words("Total"), "1") << "a day a period";

  // The part is read from the player's data and its car looked up in the bank, so the test holds
  // for whichever part the offer has. The same car must be named on the offer and again among the
  // prizes.
  const int part = Progress().GetActiveOfferData(4)->rewards[0].ItemID;
  const std::string itsCars = NameOf(The::CarDetailsBank()->GetItemT(part)->data.carType);
  EXPECT_NE(game.Words("Offer4/Items").find(itsCars), std::string::npos);
  game.Press("Offer4/Buy/Price");
  game.WaitUntil([] { return bool(Scene::FindObject("Prizes/Part")); }, "the parts");
  game.Seconds(0.8);
  game.Look("DiscountsParts");
  EXPECT_NE(game.Words("Prizes").find(itsCars), std::string::npos);
  WaitUntilFree(game);

  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  // The mark is gone although Offer2 was never taken.
  EXPECT_FALSE(Scene::FindObject("Right/Discounts/News"));
}

// Back is pressed while the main prize is still being presented. On the second visit nothing
// presses CloseInfo, so the screen has to come free without it.
TEST(DailyDiscountsTest, WhoLeavesBeforeHeHasReadOfThePrizeComesBackAsUsual) {
  DailyGame game(20);
  game.Press("Right/Discounts");
  game.Seconds(2.7);
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  game.Press("Right/Discounts");
  WaitUntilFree(game);
  game.Press("Offer1/Watch");
  game.WaitUntil([] { return Progress().totalDaysPurchased == 1; }, "the first day", 60);
  // Back comes as soon as the day is counted, without waiting for the prizes to be shown. The
  // screen must still come free afterwards.
  game.PressBack();
  WaitUntilFree(game);
}

// Holds the order of what is shown: the popup of the offer, its end, the tick on the day, then the
// popup of the day's own prize.
TEST(DailyDiscountsTest, TheDayComesAfterThePrizesOfItsOffer) {
  DailyGame game(20);
  Progress().mainPrizeWasPresented = true;
  GiveMoney(1000);
  const auto isDayTicked = [] { return bool(Scene::FindObject("DaysView/Rewards/Nitro/Taken")); };
  const auto popup = [] { return bool(The::UIController()->Popups().ActivePopup()); };
  game.Press("Right/Discounts");
  game.Press("Offer2/Buy/Price");
  game.WaitUntil(popup, "the prizes of the offer");
  // The wait for the popup has to come first: before it opens, this condition would be true at
  // once and prove nothing.
  game.WaitUntil([&] { return !popup(); }, "their end");
  EXPECT_FALSE(isDayTicked());
  game.WaitUntil(isDayTicked, "the day");
  game.WaitUntil(popup, "its prize");
}

TEST(DailyDiscountsTest, WhatIsPaidCountsWithoutItsScreen) {
  DailyGame game(20);
  GiveMoney(1000);
  // The purchase goes straight to the store while the discounts screen was never opened. The
  // results are checked without any wait, so collecting the offer and counting the day must be
  // done when the call returns.
  The::StoreProductManager()->PurchaseProduct(EProductName::DailyDiscountsOffer_2, {});
  EXPECT_TRUE(Progress().GetActiveOfferData(2)->isCollected);
  EXPECT_EQ(Progress().totalDaysPurchased, 1);
}

TEST(DailyDiscountsTest, TheCalendarGoesOnWithoutItsPictures) {
  DailyGame game(20);
  Progress().mainPrizeWasPresented = true;
  // Without this content the calendar has nothing to draw its rewards with. The test therefore
  // waits a fixed time instead of for a popup, and asks that the screen comes free and the day is
  // counted all the same.
  The::DailyDiscountsParameters()->dayRewardItemsUIContentConfig->rewardItemsUIContentData.clear();
  GiveMoney(1000);
  game.Press("Right/Discounts");
  game.Press("Offer2/Buy/Price");
  game.Seconds(6);
  WaitUntilFree(game);
  EXPECT_EQ(game.Words("Total"), "1");
}

TEST(DailyDiscountsTest, TheLastDayBringsTheCar) {
  DailyGame game(20);
  Progress().mainPrizeWasPresented = true;
  // One day short of the full calendar, so the single purchase of Offer2 below completes it.
  Progress().totalDaysPurchased = DailyDiscountsManager::NumberOfDailyPurchaseRewardDays() - 1;
  GiveMoney(1000);
  game.Press("Right/Discounts");
  game.Press("Offer2/Buy/Price");
  game.WaitUntil(
      [] {
        // As gives null for a popup of another type, so the prizes of the offer may come and go
        // first while the wait goes on until the car's screen is the active one.
        return The::UIController()->Popups().ActivePopup() &&
               As<CarUnlockScreenUI>(The::UIController()->Popups().ActivePopup());
      },
      "the car", 20);
  game.Seconds(0.5);
  game.Look("DiscountsCar");
  EXPECT_TRUE(The::PlayerProfile()->CarDatas().IsReceived(9));
  game.Press("CarUnlockScreenUI_B/Drive");
  WaitUntilFree(game);
  game.Look("DiscountsComplete");
  EXPECT_EQ(game.Words("Days/Group/Words"), "Nice haul!");

  // CompleteOffer answers whether the offer brought a day. With the calendar full it must say no,
  // even after the clock has moved on by more than 22 hours.
  game.clock.Advance(80'000);
  game.Seconds(0.5);
  EXPECT_FALSE(Manager().CompleteOffer(2)) << "there are no more days";
}

TEST(DailyDiscountsTest, APeriodBringsOneDayAndBeginsWhenThePlayerIsBack) {
  DailyGame game(20);
  // With this rule off, Offer1, the one for an ad, brings no day and doesn't use up the period
  // either: Offer2 still gets its day right after. Offer3 then comes too late in the same period.
  Rules().takeIntoAccountWatchingAdForDailyPurchaseReward = false;
  EXPECT_FALSE(Manager().CompleteOffer(1)) << "an ad doesn't count now";
  EXPECT_TRUE(Manager().CompleteOffer(2));
  EXPECT_FALSE(Manager().CompleteOffer(3));
  EXPECT_EQ(Progress().totalDaysPurchased, 1);

  const Ref<Object> listener = New<Object>();
  int resets = 0;
  The::DailyEvents()->DailyDiscountsOffersWereReset += {listener, [&] { ++resets; }};
  // Three whole periods pass unseen, yet one reset is expected and not three.
  game.clock.Advance(3 * Rules().offersRefreshInterval);
  // Taken before the game runs on, as the moment of return. The new period must begin here, give
  // or take a second, and not at a multiple of the interval counted from the last reset.
  const int64_t back = Ortavia::UnixTimeProvider::Instance()->UnixTime();
  game.Seconds(1);
  EXPECT_EQ(resets, 1);
  EXPECT_NEAR(double(Progress().lastTimeOffersWereReset), double(back), 1);
  EXPECT_FALSE(Progress().GetActiveOfferData(2)->isCollected);
  Rules().takeIntoAccountWatchingAdForDailyPurchaseReward = true;
  EXPECT_TRUE(Manager().CompleteOffer(1));
  // The total goes from 1 to 2: the periods spent away neither add days nor take any.
  EXPECT_EQ(Progress().totalDaysPurchased, 2) << "no day is lost by staying away";
}

TEST(DailyDiscountsTest, ChangesOfTheConfigLeaveNoHoles) {
  DailyGame game(20);
  Progress().mainPrizeWasPresented = true;
  // A copy, so it keeps the rewards as they were before the config grows. The list must then be
  // longer by one, with the new reward at its end and the fourth one unchanged.
  const std::vector<RewardItem> own = Manager().DailyPurchaseRewards();
  Rules().dailyPurchaseRewards.push_back({.RewardItemType = ERewardItemType::Currency, .Amount = 77});
  EXPECT_EQ(Manager().DailyPurchaseRewards().size(), own.size() + 1);
  EXPECT_EQ(Manager().DailyPurchaseRewards()[3], own[3]) << "what was drawn stays";
  EXPECT_EQ(Manager().DailyPurchaseRewards().back().Amount, 77);

  The::DailyDiscountsParameters()->GetDailyDiscountOfferConfigByID(2)->isEnabled = false;
  // A full interval passes so that the offers are reset after Offer2 was switched off and before
  // the screen opens.
  game.clock.Advance(Rules().offersRefreshInterval);
  game.Seconds(0.5);
  game.Press("Right/Discounts");
  game.Seconds(0.5);
  EXPECT_TRUE(Scene::FindObject("Offer1") && Scene::FindObject("Offer3"));
  EXPECT_FALSE(Scene::FindObject("Offer2"));
}

TEST(DailyDiscountsTest, AnImportChangesOffersByTheirIds) {
  DailyGame game(20);
  DailyDiscountsParameters& config = *The::DailyDiscountsParameters();
  const json::Settings settings;
  const std::string text = config.ExportToJson(false, settings, EJsonType::General);
  // The third text is the telling one: its interval and Offer2 are good, but the JSON inside the
  // string for Offer3 breaks off. The import must throw and leave even the good parts unapplied,
  // which the comparison with the earlier export shows.
  for (const char* bad : {"{}", "null", R"({"dailyDiscountsParametersData": {"offersRefreshInterval": 5},
      "dailyDiscountOfferConfigDataJsonWrappers": [
        {"dailyDiscountOfferID": 2, "dailyDiscountOfferDataJson": "{\"Benefit\": 0.5}"},
        {"dailyDiscountOfferID": 3, "dailyDiscountOfferDataJson": "{"}]})"}) {
    EXPECT_THROW(config.ImportFromJson(bad, settings, EJsonType::General), json::Error);
    EXPECT_EQ(config.ExportToJson(false, settings, EJsonType::General), text) << "nothing has changed";
  }
  config.ImportFromJson(text, settings, EJsonType::General);
  EXPECT_EQ(config.ExportToJson(false, settings, EJsonType::General), text);
  config.ImportFromJson(R"({"dailyDiscountsParametersData": {"offersRefreshInterval": 5},
      "dailyDiscountOfferConfigDataJsonWrappers": [
        {"dailyDiscountOfferID": 99, "dailyDiscountOfferDataJson": "{}"},
        {"dailyDiscountOfferID": 2, "dailyDiscountOfferDataJson": "{\"Benefit\": 0.5}"}]})",
                        settings, EJsonType::General);
  // An unknown id is logged and passed over, while the rest of the import still counts. The
  // comparison is exact, so nothing else may stand in the log.
  EXPECT_EQ(game.TakeLog(), "Can't find DailyDiscountOfferConfig with ID: 99\n");
  EXPECT_EQ(config.data.offersRefreshInterval, 5);
  EXPECT_EQ(config.GetDailyDiscountOfferConfigByID(2)->benefit, 0.5f);
  // Offer3 isn't named in this import and keeps the benefit it had.
  EXPECT_EQ(config.GetDailyDiscountOfferConfigByID(3)->benefit, 0.35f);
}
