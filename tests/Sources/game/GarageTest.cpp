// The garage whose pages only list, and the one that is a tree of cars. What both share is tested with the
// first.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/GarageScreen/CarUnlockPanel.h"
#include "Sources/game/Screens/GarageScreen/GarageGrid.h"
#include "Sources/game/Screens/GarageScreen/GarageScreenUI.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/Values/EAdPlacementType.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Kind = EUnlockableItemType;

namespace {

// Runs a game with a chosen garage layout, drives the garage by taps or through its screen object,
// and checks the preview, the lists, the profile and the car in the race. The layout is set as
// soon as the game has started and before a garage is opened. Open has to come before Garage,
// ListOf, Listed and Pick, since these read the screen that is current and would follow a null
// pointer on another one. One test runs both layouts on three screen sizes; the others pick the
// layout whose behaviour they check.
struct GarageGame : RaceGame {
  // The base class starts the game first; only then are there parameters in which the layout can
  // be set.
  explicit GarageGame(EGarageType layout, Options options = {}) : RaceGame(std::move(options)) {
    Parameters().GarageTypeSelector().SetDebugType(layout);
  }

  // Returns a reference, so a change made through it holds for the running game.
  static RewardsAndProgressionData& Parameters() {
    return ParametersOf<RewardsAndProgressionGameParameters>()->data;
  }
  static PlayerProfile& Profile() { return *The::PlayerProfile(); }
  // Hands the item over without a price or an ad.
  static void Give(Kind kind, int id) { Profile().GetUnlockedItemData(kind).UnlockAndReceive(id); }
  static GarageScreenUI& Garage() {
    return *As<GarageScreenUI>(The::UIController()->CurrentActiveScreenUI());
  }
  /// The car that is seen in the garage.
  static Ref<CarTier> Previewed() {
    for (const auto& car : Scene::FindAll<CarVisualConfigurator>()) {
      // Other cars may carry the same component, so the one in the garage is told by the beginning
      // of its name.
      if (car->sceneObject().Name().starts_with("PlayerCar_Garage")) return car->CurrentCarTier();
    }
    return nullptr;
  }
  // Both conditions are needed: during a load the preview does not count yet, and afterwards the
  // body has to be that of the tier which the player has for this car.
  bool Shows(int carId) {
    return !Garage().carPreview->IsCarBeingLoaded() &&
           Previewed() == UnlockCommonHelper::GetCurrentCarTierOf(carId);
  }
  // Kinds number the pages in the same order. This works only for pages that are a GridGaragePage,
  // for the result of the cast is not checked.
  static const GarageGrid& ListOf(Kind kind) {
    return *As<GridGaragePage>(Garage().pages.at(size_t(kind)))->gridList;
  }
  // Keeps the order of the cells on the page, which several tests compare.
  static std::vector<int> Listed(Kind kind) {
    std::vector<int> ids;
    for (const auto& cell : ListOf(kind).SpawnedItems()) ids.push_back(cell->ItemID());
    return ids;
  }
  // The item must be on the list already, and its page should be the open one for the press to
  // reach it.
  void Pick(Kind kind, int id) { Press(&ListOf(kind).Find(id)->sceneObject()); }

  void Open() {
    Press("Row/Garage");
    // The screen has to be the current one before Garage() may be called, hence two waits in this
    // order.
    WaitUntil([] { return bool(As<GarageScreenUI>(The::UIController()->CurrentActiveScreenUI())); },
              "the garage");
    WaitUntil([] { return Garage().IsInputEnabled(); }, "it takes touches");
  }
  void GoBack() {
    Press("Back");
    // Being on screen is not enough: the start screen must also be fully shown before the next
    // press.
    WaitUntil(
        [] {
          return The::UIController()->IsOnScreen<StartScreenUI>() &&
                 The::UIController()->CurrentActiveScreenUI()->IsShown();
        },
        "the start screen");
  }
};

struct TestedScreen {
  const char* name;
  int width, height;
};
struct GarageOnScreensTest : testing::TestWithParam<std::tuple<EGarageType, TestedScreen>> {};

}  // namespace

TEST_P(GarageOnScreensTest, ThePlayerPicksACarAndRacesInIt) {
  const auto& [layout, screen] = GetParam();
  DeviceProfile device;
  device.screenWidth = screen.width;
  device.screenHeight = screen.height;
  GarageGame game(layout, {.device = device});
  // Car 1 is the player's at the start, so picking car 3 makes a change that can be seen in the
  // race.
  for (int car : {2, 3}) game.Give(Kind::Car, car);
  game.Give(Kind::Neon, 2);
  game.Open();
  game.Pick(Kind::Car, 3);
  game.Press("NeonTab");
  game.Pick(Kind::Neon, 2);
  game.GoBack();
  game.Press("StartScreenUI/Start");
  game.WaitUntil([] { return Level::Current() && Level::Current()->IsStarted(); }, "the race");
  const auto car = game.Car().Get<CarVisualConfigurator>();
  // A car that was just given has no upgrades, so the race uses its tier 0.
  EXPECT_EQ(car->CurrentCarTier(), The::CarBank()->GetCarTier(3, 0));
  EXPECT_EQ(car->CurrentCarNeon()->ID(), 2);
}
// Two layouts on three screens make six tests. The suite has no prefix, hence the empty first
// argument.
INSTANTIATE_TEST_SUITE_P(, GarageOnScreensTest,
                         testing::Combine(testing::Values(EGarageType::Standart, EGarageType::VariantC),
                                          testing::Values(TestedScreen{"Phone", 1080, 1920},
                                                          TestedScreen{"Tablet", 1440, 1920},
                                                          TestedScreen{"TallPhone", 1080, 2520})),
                         [](const auto& info) {
                           // Joins the screen and the layout to a name such as PhoneStandart.
                           // Names must differ, and googletest takes no blanks or dashes in them.
                           return std::string(std::get<1>(info.param).name) +
                                  std::string(NameOf(std::get<0>(info.param)));
                         });

// ---- What all layouts share ----

TEST(GarageTest, TheCarThatWasTappedLastEndsInThePreview) {
  GarageGame game(EGarageType::Standart);
  for (int car : {2, 3, 4}) game.Give(Kind::Car, car);
  game.Open();
  // The first car must be loaded completely, or the check for a running load below could be met by
  // that one.
  game.WaitUntil([&] { return game.Shows(1); }, "the player's car");
  GarageScreenUI& garage = game.Garage();
  garage.SetSelectedId(Kind::Car, 2);
  EXPECT_TRUE(garage.carPreview->IsCarBeingLoaded());
  // No frame passes between these choices, so cars 3 and 4 are asked for while 2 is still loading.
  // Only the last one may remain.
  garage.SetSelectedId(Kind::Car, 3);
  garage.SetSelectedId(Kind::Car, 4);
  game.WaitUntil([&] { return game.Shows(4); }, "the last one");

  // One that can't be loaded ends nothing.
  Ref<CarTier> broken = The::CarBank()->GetCarTier(2, 0);
  // Car 2 now points to a model that does not exist; its real reference is kept to be put back
  // later.
  const auto body = std::exchange(broken->carAssetReference, AssetRef<SceneObject>("Models/Nowhere"));
  garage.SetSelectedId(Kind::Car, 2);
  garage.SetSelectedId(Kind::Car, 3);
  game.WaitUntil([&] { return game.Shows(3); }, "the one after it");
  broken->carAssetReference = body;
  // The earlier failure must not be remembered: with its model back, the same car has to load.
  garage.SetSelectedId(Kind::Car, 2);
  game.WaitUntil([&] { return game.Shows(2); }, "the mended one");
  game.TakeLog();
}

TEST(GarageTest, ItOpensWhereSomethingIsNew) {
  GarageGame game(EGarageType::Standart);
  game.Give(Kind::Skin, 3);
  game.Give(Kind::Tire, 2);
  // A paint and a tire are both new, and the tires are opened first although the paint was given
  // first. Picking the tire settles it, so the next visit opens the paints, and the one after that
  // the cars.
  game.Open();
  EXPECT_EQ(game.Garage().GetSelectedTabName(), "TireGaragePageA");
  game.Pick(Kind::Tire, 2);
  game.GoBack();
  game.Open();
  EXPECT_EQ(game.Garage().GetSelectedTabName(), "SkinGaragePageA");
  game.Pick(Kind::Skin, 3);
  game.GoBack();
  game.Open();
  EXPECT_EQ(game.Garage().GetSelectedTabName(), "CarGaragePageA") << "nothing is new";
}

TEST(GarageTest, TwoTabsInOneFrameAreReportedOnce) {
  GarageGame game(EGarageType::Standart);
  game.Open();
  game.Seconds(1);
  std::string told;
  Ref<Object> listener = New<Object>();
  // The listener is added after the garage has opened, so the tab of the opening is not in the
  // text.
  The::WindowEvents()->UIWindowTabSelected +=
      {listener, [&](const Ref<UIWindowBase>& window) { told += window->GetSelectedTabName() + " "; }};
  game.Garage().tabGroup->SetSelectionIndex(1);
  // The second change in the same frame is not reported, so the text still holds the tires alone.
  game.Garage().tabGroup->SetSelectionIndex(2);
  EXPECT_EQ(told, "TireGaragePageA ");
  // Once frames have passed, a tab is reported again.
  game.Frames(3);
  game.Press("NeonTab");
  EXPECT_EQ(told, "TireGaragePageA NeonGaragePageA ");
}

TEST(GarageTest, ThePitStopIsForTheCarThatIsDriven) {
  GarageGame game(EGarageType::Standart);
  // This allows the pit stop button to be pressed while a locked car is on view.
  game.Parameters().CanUnlockInGarage = true;
  game.Open();
  EXPECT_FALSE(std::ranges::count(game.Listed(Kind::Car), 40)) << "a mission's car, which nobody can get";
  game.Pick(Kind::Car, 2);
  game.WaitUntil([&] { return game.Shows(2); }, "the locked car");
  EXPECT_TRUE(game.Find("CarLocked").ActiveInTree());
  game.Press("Pitstop");
  game.WaitUntil([] { return The::UIController()->IsOnScreen<UpgradeScreenUI>(); }, "the pit stop");
  // Car 2 is only looked at; the pit stop has to open for car 1, which the player drives.
  EXPECT_EQ(As<UpgradeScreenUI::Parameters>(The::UIController()->CurrentActiveScreenUI()->WindowParameters())
                ->CarID,
            1);
}

TEST(GarageTest, AFingerTurnsTheCar) {
  GarageGame game(EGarageType::Standart);
  game.Open();
  game.WaitUntil([&] { return game.Shows(1); }, "the car");
  const auto yaw = [&] { return EulerOf(Scene::FindObject("Garage/Turntable")->transform().Rotation()).y; };
  const float before = yaw();
  game.Drag({300, 1400}, {500, 1400});
  // A drag of 200 pixels at 0.3 degrees each makes 60, give or take 5. DeltaAngle copes with the
  // step from 360 to 0, and the absolute value leaves the direction open.
  EXPECT_NEAR(std::abs(DeltaAngle(yaw(), before)), 200 * 0.3f, 5);
}

// ---- The layout that only lists ----

TEST(GarageTest, OwnedCarsAreListedByTheirRank) {
  GarageGame game(EGarageType::Standart);
  // Given in falling order, so that the order of receiving can't pass for the order of rank. With
  // car 1 there are five.
  for (int car : {12, 5, 3, 2}) game.Give(Kind::Car, car);
  game.Open();
  const std::vector<int> cars = game.Listed(Kind::Car);
  EXPECT_EQ(cars.size(), 5u) << "none that is locked";
  EXPECT_TRUE(std::ranges::is_sorted(cars, {}, &UpgradeCarHelper::GetRankMax));
  EXPECT_FALSE(std::ranges::is_sorted(cars)) << "or this shows nothing";
  // A type has its heading in the list exactly when a car of that type is owned.
  for (const char* type : {"Sport", "Classic", "Street", "Muscle"}) {
    const bool isOwned =
        std::ranges::any_of(cars, [&](int id) { return NameOf(UpgradeCarHelper::GetCarType(id)) == type; });
    EXPECT_EQ(bool(Scene::FindObject("Cars/Content/" + std::string(type))), isOwned) << type;
  }
}

// ---- The tree of cars ----

TEST(GarageTest, TheTreeSellsTheCarsNextToOwnedOnes) {
  GarageGame game(EGarageType::VariantC);
  std::string refused;
  Ref<Object> listener = New<Object>();
  The::CurrencyEvents()->PurchaseFailed +=
      {listener, [&](ECurrencyOutcomeSource source, ECurrencyType type, int cost) {
         refused += Format("{0} {1} {2};", NameOf(source), NameOf(type), cost);
       }};
  game.Open();
  const auto isSold = [](int car) { return UnlockCommonHelper::IsUnlocked(Kind::Car, car); };
  // Cars 2 and 3 are on sale from the start, while 12 and 13 wait until a car before them is
  // bought.
  EXPECT_TRUE(isSold(2) && isSold(3));
  EXPECT_FALSE(isSold(12) || isSold(13)) << "they come later";

  game.Pick(Kind::Car, 2);
  game.WaitUntil([&] { return game.Shows(2); }, "it can be looked at");
  EXPECT_FALSE(Scene::FindObject("GarageScreenUI_C/Pitstop"));
  game.Press("Receive/Price");
  // The money of a new profile does not reach the price of 2500, so the attempt is only reported.
  EXPECT_EQ(refused, "CarUnlock Money 2500;");
  game.Seconds(2);
  game.PressBack();  // an offer of coins
  game.Seconds(1);

  // Adds the full price to whatever is there, so the second attempt can't fail for want of money.
  game.Profile().AddCurrency(2500, ECurrencyIncomeSource::DebugMenu, -1);
  game.Press("Receive/Price");
  EXPECT_TRUE(UnlockCommonHelper::IsReceived(Kind::Car, 2));
  EXPECT_EQ(game.Profile().SelectedCarID(), 2);
  EXPECT_TRUE(isSold(12)) << "the next one";
}

TEST(GarageTest, EachCarThatCanBeWonHasItsPlaceInTheTree) {
  constexpr int tinsel = 62;  // of the last season
  GarageGame game(EGarageType::VariantC);
  game.Give(Kind::Car, tinsel);
  game.Open();
  const std::vector<int> places = game.Listed(Kind::Car);
  for (const auto& car : The::CarBank()->ItemsT()) {
    // The comparison gives 1 or 0: a car that can be got stands in the tree exactly once, and an
    // unavailable one not at all.
    EXPECT_EQ(std::ranges::count(places, car->ID()), car->UnlockSource() != EUnlockSource::Unavailable)
        << car->Address();
  }
  game.Pick(Kind::Car, tinsel);
  game.WaitUntil([&] { return game.Shows(tinsel); }, "the car");
  // The picked car is checked in the profile after the garage has been left.
  game.GoBack();
  EXPECT_EQ(game.Profile().SelectedCarID(), tinsel);
}

TEST(GarageTest, WhatIsUnlockedInTheTreeCostsAnAd) {
  GarageGame game(EGarageType::VariantC);
  // Unlocks the tire without giving it, so it still has to be received through an ad.
  game.Profile().CarTireDatas().Unlock(3);
  game.Open();
  game.Press("TiresTab");
  // Tire 3 comes second although tire 2 has the lower number, because 2 is still locked.
  EXPECT_EQ(game.Listed(Kind::Tire)[1], 3) << "after what is owned, before what is locked";
  game.Pick(Kind::Tire, 3);
  game.Press("Receive/Watch");
  game.WaitUntil([] { return UnlockCommonHelper::IsReceived(Kind::Tire, 3); }, "the tire");
  EXPECT_EQ(game.Profile().CarTireDatas().SelectedId(), 3);
}

// ---- Offers of single cars ----

TEST(GarageTest, APanelOffersACarAsItsOwnerSays) {
  GarageGame game(EGarageType::Standart);
  Transform& parent = The::UIController()->transform();
  const auto make = [&](const char* part) {
    return Instantiate(Assets::Get<SceneObject>(std::string("UI/Parts/") + part), &parent);
  };
  Ref<SceneObject> object = SceneObject::MakeRect("Panel", &parent);
  // The panel stays inactive until its parts and callbacks are in place, and is switched on only
  // after that.
  object->SetActive(false);
  const auto panel = object->Add<CarUnlockPanel>();
  panel->keepPlayLabel = make("Pill");
  panel->unlockBySoftButton = make("PricePlate")->Get<Ortavia::UI::AnimatedButton>();
  panel->unlockByAdsButton = make("AnimatedPlate")->Get<Ortavia::UI::AnimatedButton>();
  panel->currencyUnlockCost = {make("Pill")->GetInChildren<Text>()};
  bool isAvailable = true;
  EShopUnlockMode mode = EShopUnlockMode::Currency;
  int requests = 0, offers = 0;
  // The callbacks read local variables by reference, so the test changes what the owner says and
  // calls RefreshAll to have the panel ask again.
  panel->UnlockAvailable = {panel, [&] { return isAvailable; }};
  panel->GetCurrentCost = {panel, [] { return 500; }};
  panel->GetCurrentMode = {panel, [&] { return mode; }};
  panel->UnlockRequest = {panel, [&] { ++requests; }};
  Ref<Object> listener = New<Object>();
  The::AdEvents()->RewardedAdOfferPresented += {listener, [&](EAdPlacementType) { ++offers; }};
  object->SetActive(true);

  // Relies on a new profile without coins: 499 is one short of the cost of 500, and the single
  // coin added later makes the button usable.
  game.Profile().AddCurrency(499, ECurrencyIncomeSource::DebugMenu, -1);
  panel->RefreshAll();
  EXPECT_TRUE(panel->unlockBySoftButton->sceneObject().ActiveSelf());
  EXPECT_FALSE(panel->unlockBySoftButton->Interactable()) << "a coin is missing";
  EXPECT_EQ(panel->currencyUnlockCost[0]->Value(), "500");
  game.Profile().AddCurrency(1, ECurrencyIncomeSource::DebugMenu, -1);
  panel->RefreshAll();
  panel->unlockBySoftButton->SimulateOnPointerClicked();
  EXPECT_EQ(requests, 1);

  mode = EShopUnlockMode::Ads;
  // The first refresh brings up the ad button and reports the offer; the second finds it there
  // already and must not report it again.
  panel->RefreshAll();
  panel->RefreshAll();
  EXPECT_EQ(offers, 1) << "once each time that it is there";
  // The mode is still Ads, so the missing availability alone has to hide the button and the label.
  isAvailable = false;
  panel->RefreshAll();
  EXPECT_FALSE(panel->unlockByAdsButton->sceneObject().ActiveSelf() || panel->keepPlayLabel->ActiveSelf());
}
