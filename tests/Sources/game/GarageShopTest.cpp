// The garage as the player buys in it: each tap either pays and gives, or does neither.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/RewardItems/RewardItemExtensions.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/GarageScreen/VariantBV/GarageScreenUI_BV.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/ItemEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Kind = EUnlockableItemType;

namespace {

// Buys items in the garage by taps and checks that money, ownership and reported events agree
// afterwards. The fixture runs a game and lets its listeners append failed purchases, ad offers
// and received items to one string, in the order in which they come; Heard hands that string over
// and empties it, so a check covers only what came since the last one. Tests change money, prices
// or banks, open the garage, press tiles and plates by their object names, and then read the
// profile and the screen. The last test does without the fixture, since it starts a new game for
// each screen size.
class GarageShopTest : public testing::Test {
 protected:
  // The members are built before this body runs, so the game is already there when its event
  // services are asked for.
  GarageShopTest() {
    Listen(The::CurrencyEvents()->PurchaseFailed,
           [this](ECurrencyOutcomeSource source, ECurrencyType type, int cost) {
             heard += Format("failed {0} {1} {2}, ", NameOf(source), NameOf(type), cost);
           });
    Listen(The::AdEvents()->RewardedAdOfferPresented,
           [this](EAdPlacementType placement) { heard += "offer " + NameOf(placement) + ", "; });
    // The two sources are left out of the text, so a received car 3 adds just "Car 3, ".
    Listen(The::ItemEvents()->ItemReceived,
           [this](int id, Kind type, EUnlockSource, EItemUnlockCurrencySource) {
             heard += Format("{0} {1}, ", NameOf(type), id);
           });
  }
  // The argument types are deduced from the event, because a bare lambda gives no signature from
  // which an Action could be made.
  template <class... Args, class Call>
  void Listen(Ortavia::Events::GameEvent<Args...>& event, Call call) {
    event += Action<Args...>(owner, call);
  }
  void OpenGarage() {
    The::UIController()->ChangeScreenUIToGarage(nullptr);
    WaitForGarage();
  }
  // The cast in garage() gives null while another screen is the active one, so that is asked
  // before the input. The wait is also needed after a popup has been closed.
  void WaitForGarage() {
    game.WaitUntil([&] { return garage() && garage()->IsInputEnabled(); }, "the garage");
    game.Seconds(1.5);  // it has scrolled to the player's car
  }
  static Ref<GarageScreenUI_BV> garage() {
    return As<GarageScreenUI_BV>(The::UIController()->CurrentActiveScreenUI());
  }
  /// In pixels of the screen.
  Vec2 MiddleOf(const char* control) {
    // The rectangle counts 1080 units across the screen, while taps are given in pixels. On a
    // screen 2160 pixels wide the factor is 2, and a centre at 540 becomes 1080.
    const auto& place = static_cast<RectTransform&>(game.Find(control).transform());
    return place.WorldRect().Center() * (Screen::Size().x / 1080);
  }
  // The number of the kind is the index of its button, so the tabs have to stand in the order of
  // the enum.
  void OpenTab(Kind kind) { game.Press(&garage()->tabGroup->buttons[size_t(kind)]->sceneObject()); }
  // Money becomes exactly this amount, whatever it was before, so a test can expect a fixed rest
  // such as 6000 - 2500 = 3500.
  static void SetMoney(int amount) {
    The::PlayerProfile()->TrySetCurrency(amount, ECurrencyIncomeSource::DebugMenu,
                                         ECurrencyOutcomeSource::DebugMenu);
  }
  // Changes only the amount in the bank of the running game; the currency of the price stays as it
  // is.
  static void SetPrice(int carId, int price) { The::CarBank()->GetItemT(carId)->data.cost.Value = price; }
  std::string Heard() { return std::exchange(heard, ""); }

  void Picture(const std::string& name) {
    if (std::getenv("PICTURES")) game.Picture("Garage" + name);
  }

  RaceGame game{{.picture = std::getenv("PICTURES") != nullptr}};
  Ref<Object> owner = New<Object>();
  std::string heard;
};

}  // namespace

// Car 2 brings paint 20 with it, which is why that paint is owned and in use although nobody
// picked it.
TEST_F(GarageShopTest, ThePaintOfANewCarIsMarkedAndCanBeTakenAgain) {
  UnlockCommonHelper::ReceiveItem(Kind::Car, 2, EUnlockSource::Shop, {});
  OpenGarage();
  OpenTab(Kind::Skin);
  game.Seconds(1);
  Picture("Paints");
  EXPECT_TRUE(Scene::FindObject("Owned  Skin 20/Used"));
  EXPECT_FALSE(Scene::FindObject("GarageScreenUI_BV/Soon")) << "he has all that he sees";
  // Paint 20 is in use already, so paint 1 goes first; otherwise the press on 20 would change
  // nothing and prove nothing.
  for (int paint : {1, 20}) {
    game.Press(Format("Owned  Skin {0}", paint));
    EXPECT_EQ(The::PlayerProfile()->CarSkinDatas().SelectedId(), paint);
  }
}

TEST_F(GarageShopTest, WhatThePlayerHasLookedAtIsNotNewAnyMore) {
  PlayerProfile& profile = *The::PlayerProfile();
  const auto givePart = [] {
    RewardItemExtensions::TryGiveReward(
        {.RewardItemType = ERewardItemType::CarDetail, .ItemID = 19, .Amount = 1},
        ERewardItemSource::DailyQuest, 1);
  };
  // Two kinds are made new, so that seeing the one can be told from seeing the other.
  for (Kind kind : {Kind::Skin, Kind::Tire}) {
    for (int id : {2, 3}) UnlockCommonHelper::UnlockItem(kind, id);
  }
  givePart();
  OpenGarage();
  OpenTab(Kind::Skin);
  // The paints are on view, but something else in the garage is still unseen.
  EXPECT_TRUE(profile.IsAnyNotViewedItemInGarage());
  OpenTab(Kind::Tire);
  EXPECT_FALSE(profile.CarSkinDatas().HasAnyNew());
  game.Press("Back");
  game.WaitUntil([] { return The::UIController()->IsOnScreen<StartScreenUI>(); }, "the start");
  EXPECT_FALSE(profile.IsAnyNotViewedItemInGarage());
  EXPECT_FALSE(Scene::FindObject("Row/Garage/Sticker"));
  // It is the same part, 19, as before: having seen it once must not hide that another one came.
  givePart();
  EXPECT_TRUE(profile.IsAnyNotViewedItemInGarage()) << "another part has come";
}

TEST_F(GarageShopTest, ACarIsBoughtOnceOrNotAtAll) {
  SetPrice(3, 5000);
  SetMoney(4000);
  OpenGarage();
  // A press on the tile only selects the car; the price then stands on the large plate, which does
  // the buying.
  game.Press("Priced  Car 3");
  EXPECT_EQ(game.Words("Plates/Buy"), "5000");
  game.Press("Plates/Buy");
  game.Seconds(1);
  // The refusal is reported before the offer of money, and neither the 4000 coins nor the selected
  // car may change.
  EXPECT_EQ(Heard(), "failed CarUnlock Money 5000, offer NotEnoughMoneyRewarded, ");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 4000);
  EXPECT_EQ(The::PlayerProfile()->SelectedCarID(), 1);
  game.WaitUntil([] { return bool(The::UIController()->Popups().ActivePopup()); }, "a way to more money");
  game.Seconds(1);
  game.PressBack();
  WaitForGarage();

  // This car costs premium currency, so 9000 coins must not pay for it. Here the purchase is tried
  // on the tile's own price instead of the plate.
  game.Press("PremiumPriced  Car 4");
  SetMoney(9000);
  game.Press("PremiumPriced  Car 4/Price");
  game.Seconds(1);
  EXPECT_EQ(Heard(), "failed CarUnlock Premium 60, ") << "coins alone don't do";
  game.PressBack();
  WaitForGarage();

  game.Press("Priced  Car 3");
  SetMoney(6000);
  // The reference is kept because the button is hidden after the purchase and is still needed for
  // the late callback below.
  Ref<Ortavia::UI::AnimatedButton> buy = garage()->selectItemPurchaseButton;
  // Two clicks three frames apart must pay once: 6000 - 5000 leaves 1000.
  for (int i = 0; i < 2; ++i) {
    buy->SimulateOnPointerClicked();
    game.Frames(3);
  }
  for (int i = 0; i < 60; ++i) {  // killed now, the game comes back with this
    // Reads the stored profile after each frame. It may hold 6000 without the car or 1000 with it,
    // but no mixture, so the payment and the car have to be saved together.
    const auto saved = PlayerProfile::FromJson(Preferences::Text("PlayerProfile"));
    EXPECT_EQ(saved->CurrencyAmount(), saved->CarDatas().IsReceived(3) ? 1000 : 6000);
    game.Frames(1);
  }
  // The end of the click animation is signalled once more, after the car has been bought. A second
  // purchase would show in the events or the money below.
  buy->OnClickAnimationCompletedCallbeck();
  // The paint and the tire that belong to the car are reported before the car itself.
  EXPECT_EQ(Heard(), "Skin 21, Tire 20, Car 3, ");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 1000);
  EXPECT_EQ(The::PlayerProfile()->SelectedCarID(), 3);
  EXPECT_TRUE(garage()->pitstopButton->sceneObject().ActiveSelf());
  EXPECT_FALSE(buy->sceneObject().ActiveSelf());
  const auto presented = As<CarUnlockScreenUI>(The::UIController()->Popups().ActivePopup());
  // Stops the test here if another popup or none is open, since the next line reads through the
  // pointer.
  ASSERT_TRUE(presented);
  EXPECT_TRUE(As<SingleObjectRenderScene>(presented->renderLoader->CurrentRenderScene())->SpawnedObject);
}

TEST_F(GarageShopTest, WhoPressesOnAfterBuyingStillSeesHisNewCar) {
  SetMoney(6000);
  OpenGarage();
  game.Press("Priced  Car 2");
  game.Press("Plates/Buy");
  const Vec2 plate = MiddleOf("Plates/Buy");  // where the way to the pit stop stands next
  // Taps on the same spot up to 40 times, as an impatient player does, and stops as soon as a
  // popup is open. A tap that reached the pit stop button would lead away from the garage.
  for (int i = 0; i < 40 && !The::UIController()->Popups().ActivePopup(); ++i) {
    game.Tap(plate);
    game.Seconds(0.05);
  }
  game.Seconds(1);
  EXPECT_TRUE(As<CarUnlockScreenUI>(The::UIController()->Popups().ActivePopup()));
  EXPECT_TRUE(garage());
}

// No money is set here: the test relies on a new profile having less than 5000.
TEST_F(GarageShopTest, WhoIsShortOfMoneyFindsTheCarAgainOnce) {
  SetPrice(3, 5000);
  OpenGarage();
  game.Press("Priced  Car 3");
  game.Press("Plates/Buy");
  game.WaitUntil([] { return bool(The::UIController()->Popups().ActivePopup()); }, "a way to more money");
  game.Seconds(1);
  game.PressBack();
  WaitForGarage();
  EXPECT_EQ(game.Words("Plates/Buy"), "5000");
  // The first return shows the car that was too expensive, with its price plate; the second shows
  // the player's own car, with the way to the pit stop. The wish is thus used up by one visit.
  for (const char* highlighted : {"Plates/Buy", "Plates/Pitstop"}) {
    game.PressBack();
    game.WaitForScreen<StartScreenUI>();
    OpenGarage();
    EXPECT_TRUE(Scene::FindObject(highlighted)) << highlighted;
  }
}

TEST_F(GarageShopTest, WhoGoesBackWhileBuyingRacesWhatHeOwns) {
  // Set once for all twelve rounds, because no round may spend anything.
  SetMoney(6000);
  for (double step : {0.02, 0.05, 0.1, 0.2}) {  // on slow devices, the button and the window end as one
    for (int frames = 0; frames < 3; ++frames) {
      OpenGarage();
      game.Press("Priced  Car 2");
      // Back is pressed 0, 1 or 2 frames after the click, while the purchase is still under way.
      // The second that follows is run in steps of the given length.
      garage()->selectItemPurchaseButton->SimulateOnPointerClicked();
      game.Frames(frames);
      game.PressBack();
      game.Seconds(1, step);
      ASSERT_FALSE(garage());
      // These are assertions because a purchase would spoil the rounds after it, which count on
      // car 1 and 6000 coins.
      ASSERT_EQ(The::PlayerProfile()->SelectedCarID(), 1) << frames << " frames, then of " << step;
      ASSERT_EQ(The::PlayerProfile()->CurrencyAmount(), 6000);
    }
  }
}

TEST_F(GarageShopTest, TheTileSellsAsWellAndADragDoesNot) {
  SetMoney(6000);
  OpenGarage();
  game.Press("Priced  Car 2");
  // Both points are taken before the first drag and stay fixed on the screen, while the tiles move
  // beneath them.
  const Vec2 price = MiddleOf("Priced  Car 2/Price"), plate = MiddleOf("Plates/Buy");
  struct {
    Vec2 from, to;
  } drags[]{{price, price + Vec2(0, 200)},  // scrolls down
            {price, plate},                 // back, and lets go over the large plate
            {plate, plate + Vec2(0, 40)},   // a thumb that scrolls begins low
            {plate, price}};
  for (const auto& [from, to] : drags) {
    // The list has to move in each drag; without that check, a drag that nobody noticed would pass
    // as one that rightly bought nothing.
    const float before = garage()->pages[0]->scroll->Scrolled().y;
    game.Drag(from, to);
    game.Seconds(1);
    EXPECT_EQ(Heard(), "");
    EXPECT_NE(garage()->pages[0]->scroll->Scrolled().y, before) << from.y << " to " << to.y;
  }
  // The drags have moved the list, so the tile is brought back into view before it is pressed.
  garage()->pages[0]->ScrollToItemInstant(2);
  game.Frames(1);
  game.Press("Priced  Car 2/Price");
  game.Seconds(1);
  EXPECT_EQ(Heard(), "Skin 20, Car 2, ");
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 3500);
}

TEST_F(GarageShopTest, AnItemForThreeAdsComesWithTheThird) {
  The::CarTiresBank()->GetItemT(3)->data.costCurrency = {3, ECurrencyType::AdsWatches};
  OpenGarage();
  OpenTab(Kind::Tire);
  game.Press("ForAds  Tire 3");
  const UnlockedItemData& tires = The::PlayerProfile()->CarTireDatas();
  // The label counts 0/3, 1/3 and 2/3 before the three ads. The second is started from the large
  // plate and the others from the tile, so both must share one count.
  for (int watched = 0; watched < 3; ++watched) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    game.Seconds(0.5);
    EXPECT_FALSE(tires.IsReceived(3));
    EXPECT_EQ(game.Words("ForAds  Tire 3/Watch"), Format("{0}/3", watched));
    game.Press(watched == 1 ? "Plates/Watch" : "ForAds  Tire 3/Watch");
    game.Seconds(6);
  }
  EXPECT_TRUE(tires.IsReceived(3));
  EXPECT_EQ(tires.SelectedId(), 3);
  EXPECT_EQ(Heard(), "offer GarageCustomization, Tire 3, ") << "one report a visit";
}

// Car 2 is selected and previewed without being bought; changing the tab has to bring both back to
// car 1.
TEST_F(GarageShopTest, WhatWasOnlyLookedAtIsLetGoWithTheTab) {
  OpenGarage();
  game.Press("Priced  Car 2");
  game.Seconds(1);
  EXPECT_EQ(garage()->carPreview->LoadedCarID(), 2);
  OpenTab(Kind::Skin);
  game.Seconds(2);
  EXPECT_EQ(garage()->SelectedCarID(), 1);
  EXPECT_EQ(garage()->carPreview->LoadedCarID(), 1);
  EXPECT_FALSE(garage()->pitstopButton->sceneObject().ActiveSelf());
  EXPECT_EQ(garage()->GetSelectedTabName(), "SkinGaragePageBV");
  game.Press("Back");
  game.WaitUntil([] { return The::UIController()->IsOnScreen<StartScreenUI>(); }, "the start");
  game.Seconds(1);

  garage();
  // Sets the car on the loaded screen before it is opened again. The garage then shows car 12,
  // while the profile keeps car 1.
  The::UIController()->GetLoadedScreen<GarageScreenUI_BV>()->SetCarIDToShow(12);
  OpenGarage();
  EXPECT_EQ(garage()->SelectedCarID(), 12);
  EXPECT_EQ(The::PlayerProfile()->SelectedCarID(), 1) << "it isn't the player's";
}

TEST_F(GarageShopTest, EachWayToGetAnItemHasItsTile) {
  // Tires 2 and 5 differ only in currency, and 3 and 6 only in source, so neither alone decides
  // the tile.
  struct {
    int tire;
    EUnlockSource source;
    ECurrencyType currency;
    const char* tile;
  } cases[]{{1, EUnlockSource::UnlockedFromStart, ECurrencyType::Money, "Owned"},
            {2, EUnlockSource::Shop, ECurrencyType::Money, "Priced"},
            {3, EUnlockSource::Progress, ECurrencyType::AdsWatches, "ForAds"},
            {4, EUnlockSource::Chest, ECurrencyType::MonthlyEventCurrency, "ForTokens"},
            {5, EUnlockSource::Shop, ECurrencyType::Premium, "Any"},
            {6, EUnlockSource::DailyQuestReward, ECurrencyType::AdsWatches, "Given"}};
  // Takes the other tires out of the shop first, so that just the six cases below can be got.
  for (const auto& tire : The::CarTiresBank()->ItemsT()) tire->data.unlockSource = EUnlockSource::Unavailable;
  for (const auto& c : cases) {
    CarTireData& data = The::CarTiresBank()->GetItemT(c.tire)->data;
    data.unlockSource = c.source;
    data.costCurrency = {3, c.currency};
  }
  OpenGarage();
  OpenTab(Kind::Tire);
  game.Seconds(1);
  for (const auto& c : cases) {
    EXPECT_TRUE(game.Find(Format("{0}  Tire {1}", c.tile, c.tire)).ActiveInTree());
  }
  // A shop tire for premium currency has no tile of its own: it gets the general one, and the log
  // has to say so.
  EXPECT_NE(
      game.TakeLog().find("[GarageElementTireFactoryBV] Unhandled unlock type for tire ID=5, falling back to "
                          "deprecated GarageElementTireBV."),
      std::string::npos);
}

TEST_F(GarageShopTest, ItemsStandInTheOrderOfTheirMerits) {
  The::PlayerProfile()->CarDatas().UnlockAndReceive(4);
  OpenGarage();
  std::vector<int> cars;
  for (const auto& item : static_cast<GaragePageBV&>(*garage()->pages[0]).SpawnedItems())
    cars.push_back(item->ItemId());
  // The owned cars 1 and 4 lead. The rest is not sorted by number, as 12 and 13 stand before 5.
  EXPECT_EQ(cars, (std::vector{1, 4, 2, 3, 12, 13, 5, 6, 7, 8, 9, 30, 31}));
}

TEST(GarageShopOnScreensTest, ThePlayerPicksACarAndRacesInIt) {
  for (const auto& [width, height] : {std::pair{1080, 1920}, {1440, 1920}, {1080, 2520}}) {
    DeviceProfile device;
    device.screenWidth = width;
    device.screenHeight = height;
    RaceGame game({.device = device});
    The::PlayerProfile()->CarDatas().UnlockAndReceive(13);
    game.Press("Row/Garage");
    game.Press("OwnedCar  Car 13");
    game.Press("NeonTab");
    game.Press("Owned  Neon 1");
    game.Press("Back");
    game.Press("StartScreenUI/Start");
    // There is no current level until the race is loaded, so that is asked first.
    game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race");
    EXPECT_EQ(game.Car().Get<CarVisualConfigurator>()->CurrentCarTier(), The::CarBank()->GetCarTier(13, 0));
  }
}
