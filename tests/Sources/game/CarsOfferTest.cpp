// New cars: what is offered, how it is paid for or refused, and the popup that presents what was bought.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/CarsOfferScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/core/Subscriptions.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

constexpr int marlin = 2, bramble = 3;

// Opens the offer in a running game and writes events and callbacks into one line of news, in the
// order they came. Comparing that line checks both what happened and in which order.
class CarsOfferTest : public testing::Test {
 protected:
  CarsOfferTest() {
    listens_.To(The::CurrencyEvents()->PurchaseFailed,
                {listener_, [this](ECurrencyOutcomeSource source, ECurrencyType currency, int cost) {
                   Note(Format("{0}: {1} {2}", NameOf(source), cost, NameOf(currency)));
                 }});
    // Shown and hidden are told through the shared events, while the callbacks set in Offer belong
    // to that one offer.
    listens_.To(The::WindowEvents()->CarOfferScreenShown,
                {listener_, [this](const std::vector<int>& cars, const std::string& trigger) {
                   Note(Format("{0} for {1}", cars.size(), trigger));
                 }});
    listens_.To(The::WindowEvents()->CarOfferScreenHidden,
                {listener_, [this](bool purchased) { Note(purchased ? "purchased" : "refused"); }});
  }

  // Returns the parameters that the screen itself uses, so a test can still change a callback or a
  // flag while the offer is open.
  Ref<CarsOfferScreenUI::Parameters> Offer(std::vector<int> cars, const std::string& trigger = "garage") {
    auto offer = New<CarsOfferScreenUI::Parameters>();
    offer->OfferedCars = std::move(cars);
    offer->Trigger = trigger;
    offer->_onPurchased = {listener_, [this](int id) { Note(Format("car {0}", id)); }};
    offer->_onSkip = {listener_, [this] { Note("skipped"); }};
    offer->_onUnlockPurchasedPopupShown = {listener_, [this] { Note("presented"); }};
    The::UIController()->ChangeScreenUITo<CarsOfferScreenUI>(offer);
    game.WaitUntil([] { return The::UIController()->IsOnScreen<CarsOfferScreenUI>(); }, "the offer");
    return offer;
  }
  void WaitUntilTheOfferIsGone() {
    // Waits until the screen is unloaded and not merely covered, so that the next offer starts
    // afresh.
    game.WaitUntil([] { return !The::UIController()->GetLoadedScreen<CarsOfferScreenUI>(); }, "it is gone");
    game.Seconds(0.5);
  }
  void GoOn(const char* why) {
    Note(why);
    // The note comes before the change of screen, so the news shows what led to it.
    The::UIController()->ShowStartScreenUI();
  }
  void WaitForStartScreen() {
    game.WaitUntil([] { return The::UIController()->IsOnScreen<StartScreenUI>(); }, "the start screen");
    game.Seconds(0.5);
  }
  static void SetMoney(int amount) {
    The::PlayerProfile()->TrySetCurrency(amount, ECurrencyIncomeSource::DebugMenu,
                                         ECurrencyOutcomeSource::DebugMenu);
  }
  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  static bool Owns(int car) { return UnlockCommonHelper::IsReceived(EUnlockableItemType::Car, car); }
  /// What was reported since the last call.
  std::string News() { return std::exchange(news_, ""); }

  // Declared before the subscriptions, so it is there when the constructor listens and is
  // destroyed after they are.
  RaceGame game{{.bots = false}};

 private:
  void Note(const std::string& what) { news_ += (news_.empty() ? "" : ", ") + what; }
  std::string news_;
  Ref<Object> listener_ = New<Object>();
  Subscriptions listens_;
};

}  // namespace

TEST_F(CarsOfferTest, ACarIsSoldToWhoCanPayAndThenPresented) {
  const int price = The::CarBank()->GetItemT(marlin)->CostCurrency().Value;
  // One short of the price, the closest case that must still be refused.
  SetMoney(price - 1);
  const auto offer = Offer(UnlockCommonHelper::GetLockedCarIdsForShop(), "race_end");
  EXPECT_EQ(News(), "2 for race_end");
  game.Press("Price");
  // The refusal names the full price and not the one coin that is lacking. Neither the car nor the
  // money changes hands.
  EXPECT_EQ(News(), Format("CarUnlock: {0} Money", price));
  EXPECT_FALSE(Owns(marlin));
  EXPECT_EQ(Money(), price - 1);
  game.WaitUntil([] { return bool(The::UIController()->Popups().ActivePopup()); }, "a way to more money");
  game.Seconds(1);
  game.PressBack();
  game.Seconds(1);
  // Plenty of money, so the second refusal can only come from the other currency.
  SetMoney(8000);
  game.Press("PremiumShopItem/Price");
  EXPECT_EQ(News(), "CarUnlock: 60 Premium") << "the money is there, the gems aren't";
  game.Press("Plates/Later");

  SetMoney(price + 100);
  game.Press("ShopItem/Price");
  // The purchase is announced through the shared event first, and the offer's own callback with
  // the car's id follows.
  EXPECT_EQ(News(), "purchased, car 2");
  game.Frames(2);
  // Find throws when there is no such object, so not throwing means that the veil is there.
  EXPECT_NO_THROW(game.Find("Veil")) << "nothing more is sold";
  EXPECT_TRUE(Owns(marlin));
  EXPECT_EQ(The::PlayerProfile()->SelectedCarID(), marlin);
  // Price + 100 less the price leaves 100, so the car was paid for exactly once.
  EXPECT_EQ(Money(), 100);
  EXPECT_FALSE(offer->CanShowWindow());

  // As a race does it, which goes on when the offer closes.
  auto closing = New<ScreenStateEventTracker>(
      EUIWindowState::Hiding, ScreenStateEventTracker::Types{&TypeOf<CarsOfferScreenUI>()},
      EWindowHidingContext::None, Action<>(The::UIController(), [this] { GoOn("closed"); }));
  // The tracker calls GoOn when the offer begins to hide, and it has to be enabled for that.
  closing->Enable(true);
  game.Press("Drive");
  WaitForStartScreen();
  // The start screen is asked for as the offer closes, and the popup for the new car is still
  // presented after it.
  EXPECT_EQ(News(), "closed, presented");

  // As the pit stop does it, which comes back when all is over.
  SetMoney(10000);
  const auto second = Offer({bramble});
  // Replaced while the offer is open, so here the start screen is asked for from the popup's
  // callback.
  second->_onUnlockPurchasedPopupShown = {The::UIController(), [this] { GoOn("presented"); }};
  game.Press("Price");
  // Drops the news of the purchase, so that the last comparison holds just what follows Drive.
  News();
  game.Press("Drive");
  WaitForStartScreen();
  EXPECT_EQ(News(), "presented");
}

TEST_F(CarsOfferTest, WhoeverLeavesRefusesItAndIsNotAskedAgainOnTheWayBack) {
  const auto first = Offer({marlin});
  News();
  game.Press("Later");
  WaitUntilTheOfferIsGone();
  // The shared event comes before the offer's own callback, as it does for a purchase.
  EXPECT_EQ(News(), "refused, skipped");
  EXPECT_FALSE(first->CanShowWindow());

  Offer({marlin}, "");
  game.Seconds(1);
  // The back button must count as a refusal just as the Later button does.
  game.PressBack();
  WaitUntilTheOfferIsGone();
  EXPECT_EQ(News(), "skipped") << "without a trigger nobody is told";

  GoOn("");
  WaitForStartScreen();
  // Set once the screen is open, and read when it is left: the start screen then comes without
  // GoOn.
  Offer({marlin})->IsOfferFromGarage = true;
  game.Press("Later");
  WaitForStartScreen();
}

TEST_F(CarsOfferTest, ItComesByItselfAgainOnceTheMoneyIsThere) {
  const int price = The::CarBank()->GetItemT(marlin)->CostCurrency().Value;
  const std::vector<int> cars = {marlin, 4};
  SetMoney(0);
  // An offer not yet refused is due even without money.
  EXPECT_TRUE(CarsOfferScreenUI::IsDue(cars));
  Offer(cars);
  game.Press("Later");
  WaitUntilTheOfferIsGone();
  SetMoney(price - 1);
  // After the refusal the same cars aren't due while one coin is lacking. The memory belongs to
  // the list, so marlin alone is still due.
  EXPECT_FALSE(CarsOfferScreenUI::IsDue(cars));
  EXPECT_TRUE(CarsOfferScreenUI::IsDue({marlin})) << "another offer";
  // The exact price is enough to make the offer due again.
  SetMoney(price);
  EXPECT_TRUE(CarsOfferScreenUI::IsDue(cars));
  Offer(cars);
  game.Press("Later");
  WaitUntilTheOfferIsGone();
  EXPECT_FALSE(CarsOfferScreenUI::IsDue(cars)) << "he could have had it";
}

TEST_F(CarsOfferTest, TwoAdsEarnMoneyAndNoMore) {
  SetMoney(0);
  Offer({marlin});
  for (int ads = 1; ads <= 2; ++ads) {
    // The next ad has to load before Watch can be pressed again.
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    game.Press("Watch");
    // Each ad pays 200, so the second wait ends at 2 * 200 = 400.
    game.WaitUntil([=] { return Money() == 200 * ads; }, "it is paid");
  }
  // After the second ad the button is gone, and Find throws for it.
  EXPECT_THROW(game.Find("Watch"), KeyError);
  // The money is booked at once but the counter on the screen runs after it, so its text is waited
  // for.
  game.WaitUntil([&] { return game.Words("Coins") == "400"; }, "the counter has followed");
}

TEST_F(CarsOfferTest, ACarForThreeAdsArrivesWithTheThird) {
  // Gives the car a price of three ads before the offer reads it.
  The::CarBank()->GetItemT(marlin)->data.cost = {3, ECurrencyType::AdsWatches};
  Offer({marlin});
  for (const char* watched : {"0/3", "1/3", "2/3"}) {
    EXPECT_FALSE(Owns(marlin));
    game.WaitUntil([&] { return game.Words("Ads") == watched; }, "an ad is loaded");
    // Taken before the press, so the wait ends when this ad has been counted and not on an earlier
    // one.
    const int before = The::PlayerProfile()->CarDatas().GetAdWatches(marlin);
    game.Press("Ads");
    game.WaitUntil([=] { return The::PlayerProfile()->CarDatas().GetAdWatches(marlin) > before; },
                   "it counts");
  }
  // The third ad completes the purchase by itself, with no further press.
  EXPECT_TRUE(Owns(marlin));
}
