// A player makes his car better, in the garage and between two races.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/CarVisualConfigurator.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Data/Car/CarBank.h"
#include "Sources/game/Data/Details/CarDetailsBank.h"
#include "Sources/game/Level/CompletedLevelCarUpgradeUIScreenFlow.h"
#include "Sources/game/Parameters/RewardsAndProgressionGameParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/CarUpgrade/UpgradeCarHelper.h"
#include "Sources/game/RenderScene/PitStopRenderScene.h"
#include "Sources/game/Screens/CarsOfferScreenUI.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradePrizePanel.h"
#include "Sources/game/Screens/UpgradeScreen/UpgradeScreenUI.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Utils/ProgressStickItem.h"
#include "Sources/game/UI/Utils/SelectableButton.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "Sources/game/UI/Windows/Base/WindowHelpers.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "engine/storage/Preferences.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using Helper = UpgradeCarHelper;

namespace {

// The ID of the car that these tests upgrade.
constexpr int pebble = 1;

// Runs the upgrade screen in a whole RaceGame and works it by pressing its buttons. What a press
// has done is read from the profile through Helper, from the words on the screen and from the
// events that the fixture listens to.
class UpgradeScreenTest : public testing::Test {
 protected:
  UpgradeScreenTest() {
    // With upgrades by ad off, a lack of money ends in PurchaseFailed. The test of the tickets
    // turns them on again.
    ParametersOf<RewardsAndProgressionGameParameters>()->data.EnableUpgradeByAdWhenNoMoney = false;
    The::CurrencyEvents()->PurchaseFailed +=
        {listener, [this](ECurrencyOutcomeSource source, ECurrencyType type, int amount) {
           // Kept as source, currency and amount in one string, such as "CarUpgrade Money" and the
           // price. It stays empty as long as nothing is refused.
           refused =
               std::string(NameOf(source)) + " " + std::string(NameOf(type)) + " " + std::to_string(amount);
         }};
  }
  static PlayerProfile& profile() { return *The::PlayerProfile(); }
  static void SetMoney(int amount) {
    profile().TrySetCurrency(amount, ECurrencyIncomeSource::DebugMenu, ECurrencyOutcomeSource::DebugMenu);
  }
  static void SetLevels(int speed, int boost, int grip) {
    Helper::SetSpecLevelCurrent(pebble, ESpec::TopSpeed, speed);
    Helper::SetSpecLevelCurrent(pebble, ESpec::Acceleration, boost);
    Helper::SetSpecLevelCurrent(pebble, ESpec::Handling, grip);
  }
  static int Level(ESpec spec) { return Helper::GetSpecLevelCurrent(pebble, spec); }
  // Looked up anew at each call, and null until the screen has been loaded, so wait for the screen
  // before using the result.
  static Ref<UpgradeScreenUI> Screen() { return The::UIController()->GetLoadedScreen<UpgradeScreenUI>(); }
  void Open() {
    auto parameters = New<UpgradeScreenUI::Parameters>();
    parameters->CarID = pebble;
    The::UIController()->ChangeScreenUITo<UpgradeScreenUI>(parameters);
    WaitForScreen();
  }
  void WaitForScreen() {
    // The order counts: the screen has to exist before it can be asked whether it is shown, and
    // its render scene may follow later.
    game.WaitUntil([] { return Screen() && Screen()->IsShown() && Screen()->RendScene(); }, "the screen");
  }
  bool IsSeen(const std::string& path) {
    const Transform* found = Screen()->transform().FindBelow(path);
    // The parents count too: an active object below a hidden one is not seen. Nor is a path that
    // leads nowhere, so a check for false also passes when the path is misspelt.
    return found && found->sceneObject().ActiveInTree();
  }
  int Bubbles() { return int(Screen()->prizePanel->sceneObject().GetAllInChildren<PrizeBuble>().size()); }

  RaceGame game{{}};
  Ref<Object> listener = New<Object>();
  std::string refused;
};

}  // namespace

TEST_F(UpgradeScreenTest, MoneyBecomesStages) {
  const int cost = Helper::GetSpecUpgradeCost(pebble, ESpec::TopSpeed);
  // Just enough for one stage, so the first purchase leaves 0 and the second must fail.
  SetMoney(cost);
  // Grip is at its maximum, so its row has to show that it is full and promise no gain.
  SetLevels(0, 0, Helper::GetSpecLevelMax(pebble, ESpec::Handling));
  Open();
  EXPECT_EQ(game.Words("Stages/Speed/Price"), std::to_string(cost));
  EXPECT_TRUE(IsSeen("Column/Panel/Rows/Stages/Grip/Full"));
  EXPECT_FALSE(IsSeen("Column/Panel/Rows/Values/Grip/Value/Gain")) << "nothing to gain";
  const std::string before = game.Words("Values/Speed/Value/Amount");

  game.Press("Stages/Speed/Price");
  EXPECT_EQ(Level(ESpec::TopSpeed), 1);
  EXPECT_EQ(profile().CurrencyAmount(), 0);
  EXPECT_NE(game.Words("Values/Speed/Value/Amount"), before);
  EXPECT_EQ(refused, "");

  // Without enough money the row offers Short in the place of Price. Pressing it reports the
  // refused purchase and leaves the level at 1.
  game.Press("Stages/Speed/Short");
  EXPECT_EQ(refused,
            "CarUpgrade Money " + std::to_string(Helper::GetSpecUpgradeCost(pebble, ESpec::TopSpeed)));
  EXPECT_EQ(Level(ESpec::TopSpeed), 1);
}

TEST_F(UpgradeScreenTest, ForANewTierTheScreenHidesUntilTheCarHasChanged) {
  const int speed = Helper::GetSpecLevelMax(pebble, ESpec::TopSpeed);
  // Grip lacks one stage and the others none, so a single purchase completes the tier.
  SetLevels(speed, Helper::GetSpecLevelMax(pebble, ESpec::Acceleration),
            Helper::GetSpecLevelMax(pebble, ESpec::Handling) - 1);
  SetMoney(1'000'000);
  Open();
  EXPECT_EQ(Bubbles(), 1);
  int closed = 0, hidden = 0;
  // The hiding is counted in two ways: the tracker listens for a hiding with the context None, and
  // UIWindowHidden reports any window. The change of tier must reach the second and not the first,
  // or a flow that waits for the screen to close would go on too early.
  auto tracker = New<ScreenStateEventTracker>(
      EUIWindowState::Hiding, ScreenStateEventTracker::Types{&TypeOf<UpgradeScreenUI>()},
      EWindowHidingContext::None, Action<>(listener, [&] { ++closed; }));
  tracker->Enable(false);
  The::WindowEvents()->UIWindowHidden += {listener, [&](const Ref<UIWindowBase>&) { ++hidden; }};
  // Held by a reference of its own, so that the car can be watched while the screen is away.
  const Ref<CarVisualConfigurator> oldCar = Screen()->RendScene()->CurrentCar();

  game.Press("Stages/Grip/Price");
  EXPECT_TRUE(Screen()->IsHiding());
  // The profile has the new tier at once; the screen and the car catch up with it afterwards.
  EXPECT_EQ(Helper::GetCarTierLevelCurrent(pebble), 1);
  game.Seconds(0.5);
  EXPECT_FALSE(Screen()->IsActive());
  EXPECT_TRUE(The::UIController()->CurrentActiveScreenUI() == Screen()) << "nobody goes on";
  const Transform& car = oldCar->transform();
  // This wait has to come first, since the car stands below 8 from the beginning and the next
  // condition would hold at once.
  game.WaitUntil([&] { return car.LocalPosition().z > 8; }, "it drives out of sight");
  game.WaitUntil([&] { return car.LocalPosition().z < 8; }, "it comes back");
  // It doesn't drive back through the scene: from beyond 8 it is next found below -15 and comes in
  // from there.
  EXPECT_LT(car.LocalPosition().z, -15) << "from behind";
  WaitForScreen();
  EXPECT_EQ(hidden, 1);
  EXPECT_EQ(closed, 0) << "whoever waits for its end, goes on waiting";
  // A new tier starts all three specs from zero again.
  EXPECT_EQ(Level(ESpec::TopSpeed) + Level(ESpec::Acceleration) + Level(ESpec::Handling), 0);
  EXPECT_TRUE(IsSeen("Column/Panel/Rows/Stages"));
  EXPECT_EQ(Screen()->carProgress->SpawnedItems().size(), size_t(Helper::GetAllSpecLevelSumMax(pebble)));

  // Leaving by the back button hides the screen for the second time, and now it stays away.
  game.PressBack();
  game.Seconds(1);
  EXPECT_EQ(hidden, 2);
  EXPECT_FALSE(Screen()->IsActive());
}

TEST_F(UpgradeScreenTest, PrizesAreToldApartAsObjects) {
  // A reference to the bank's own tier, so the prizes set below are those that the screen finds.
  // They have to be in place before Open.
  const Ref<CarTier>& tier = The::CarBank()->GetItemT(pebble)->GetTier(0);
  auto prize = [](int stage) {
    auto made = New<CarUpgradePrize>();
    made->Type = CarUpgradePrize::PrizeType::Car;
    made->StageIndex = stage;
    return made;
  };
  auto money = prize(3);
  money->Type = CarUpgradePrize::PrizeType::XP;
  // first and twin agree in type and stage, and only their identity tells them apart. Stage 1000
  // doesn't exist, so that prize is logged and gets no bubble.
  const auto first = prize(2), twin = prize(2), beyond = prize(1000);
  tier->data.upgradePrizes = {first, twin, money, beyond};
  Open();
  EXPECT_EQ(Bubbles(), 2) << "of cars only";
  EXPECT_NE(game.TakeLog().find("a prize stands at stage 1000"), std::string::npos);
  UpgradePrizePanel& panel = *Screen()->prizePanel;
  // The bubble returned must belong to twin itself; if the prizes were compared by their fields,
  // it could be that of first.
  EXPECT_EQ(panel.PlayPrizeRecieveFor(twin)->Prize(), twin);
  // Each bubble can be played once. A second request returns nothing and logs it, and the panel
  // goes on working for the other prize.
  EXPECT_FALSE(panel.PlayPrizeRecieveFor(twin));
  EXPECT_NE(game.TakeLog().find("no bubble"), std::string::npos) << "which stops nothing";
  EXPECT_TRUE(panel.PlayPrizeRecieveFor(first));
  game.Seconds(1.5);
  EXPECT_EQ(Bubbles(), 0);
}

TEST_F(UpgradeScreenTest, OneTicketPaysForOneStage) {
  ParametersOf<RewardsAndProgressionGameParameters>()->data.EnableUpgradeByAdWhenNoMoney = true;
  // Waiting for an ad first makes sure that a missing ad can't be what decides the outcome.
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad");
  SetMoney(0);
  profile().AddAdsSkipTicket(1, EAdsSkipTicketIncomeSource::DebugMenu);
  profile().SetCompletedLevelsCount(12);
  int shortages = 0;
  The::CurrencyEvents()->PurchaseFailedWithoutNotEnoughMoneyPopup +=
      {listener, [&](auto&&...) { ++shortages; }};
  Open();
  // There is no money, but a ticket: it is used up and the stage is granted without an ad being
  // watched.
  game.Press("Stages/Boost/Ad");
  EXPECT_EQ(Level(ESpec::Acceleration), 1);
  EXPECT_EQ(shortages, 1) << "money may be offered";
  EXPECT_EQ(profile().AdsSkipTicketAmount(), 0);
  // Set before the press, as the ticket is gone and this time an ad does run. Closed early, it
  // must not raise the level above 1.
  sdk::StandIns::Ads().outcome = sdk::StandInAds::Outcome::ClosedEarly;
  game.Press("Stages/Boost/Ad");
  game.Seconds(6);
  EXPECT_EQ(Level(ESpec::Acceleration), 1) << "that was an ad, and he didn't watch it";
}

TEST_F(UpgradeScreenTest, DetailsAddToTheSpecs) {
  SetMoney(1000);
  const auto& details = The::CarDetailsBank()->ItemsT();
  auto fits = [](const Ref<CarDetail>& detail) {
    return detail->data.carType == Helper::GetCarType(pebble) && detail->data.spec == ESpec::Handling;
  };
  // Any detail for the handling of this type of car will do, but the bank has to contain one,
  // since the result is dereferenced unchecked.
  const CarDetail& detail = **std::ranges::find_if(details, fits);
  profile().ReceivedCarDetailsData().AddDetails(detail.ID(), 1);
  Open();
  // The second tab holds the details.
  Screen()->tabGroup->SetSelectionIndex(1);
  game.Frames(2);
  game.Press("Details/Grip/Price");
  EXPECT_EQ(refused, "");
  EXPECT_EQ(profile().CurrencyAmount(), 1000 - detail.CostCurrency().Value);
  EXPECT_EQ(Helper::GetDetailsCurrentValue(pebble, ESpec::Handling), detail.data.value);
  // The only detail in stock was used up by applying it.
  EXPECT_TRUE(IsSeen("Column/Panel/Rows/Details/Grip/None")) << "he had one";

  // Now there is a detail and no money, so the refusal can only be about the price.
  profile().ReceivedCarDetailsData().AddDetails(detail.ID(), 1);
  SetMoney(0);
  game.Press("Details/Grip/Short");
  EXPECT_EQ(refused, "CarDetailApply Money " + std::to_string(detail.CostCurrency().Value));
}

TEST_F(UpgradeScreenTest, ThePitStopStandsBetweenTwoRaces) {
  std::string told;
  // Both events write into one string, which checks their order and that each comes once.
  The::LevelEvents()->PitStopStarted += {listener, [&] { told += "in "; }};
  The::LevelEvents()->PitStopFinished += {listener, [&] { told += "out "; }};
  int completed = 0;
  auto flow = New<CompletedLevelCarUpgradeUIScreenFlow>(New<CompletedLevelCarUpgradeUIScreenFlow::Data>());
  flow->Start({listener, [&] { ++completed; }});
  WaitForScreen();
  // From zero, so that the balance consists of nothing but the rewards of the ads.
  SetMoney(0);
  const int reward = ParametersOf<RewardsAndProgressionGameParameters>()->data.UpgradeRewardedCurrency;
  for (int ads = 1; ads <= 2; ++ads) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad");
    EXPECT_TRUE(IsSeen("Watch"));
    game.Press("UpgradeScreenUI/Watch");
    game.WaitUntil([&] { return profile().CurrencyAmount() == reward * ads; }, "the money");
    // The profile has the money first; the balance on the screen gets three seconds to count up to
    // it.
    game.Seconds(3);
    EXPECT_EQ(game.Words("UpgradeScreenUI/Balance/Coins"), std::to_string(reward * ads));
  }
  EXPECT_FALSE(IsSeen("Watch")) << "twice is enough";
  // Between two races the back button must not close the screen. Foot/Race is the way out and
  // completes the flow.
  game.PressBack();
  game.Seconds(1);
  EXPECT_TRUE(Screen()->IsShown()) << "there is no way back to the race";
  game.Press("Foot/Race");
  game.Seconds(1);
  EXPECT_EQ(told, "in out ");
  EXPECT_EQ(completed, 1);
}

TEST_F(UpgradeScreenTest, AFlowThatWasStoppedShowsNothingMore) {
  int completed = 0;
  auto flow = New<CompletedLevelCarUpgradeUIScreenFlow>(New<CompletedLevelCarUpgradeUIScreenFlow::Data>());
  flow->Start({listener, [&] { ++completed; }});
  WaitForScreen();
  game.Press("Foot/Race");
  // The flow has to be stopped between the press and the end of the hiding. Any later, and it
  // would have completed already.
  game.WaitUntil([] { return Screen()->IsHiding(); }, "it closes");
  flow->Stop();
  game.Seconds(1);
  EXPECT_EQ(completed, 0);
}

TEST_F(UpgradeScreenTest, WhoHasNothingToUpgradeIsOfferedCarsAfterEachRace) {
  // The tier is set before the levels, so that the maxima below are asked for with the car in its
  // last tier.
  profile().CarUpgradeData().GetCarUpgradeState(pebble).SetCarTier(Helper::GetCarTierLevelMax(pebble));
  SetLevels(Helper::GetSpecLevelMax(pebble, ESpec::TopSpeed),
            Helper::GetSpecLevelMax(pebble, ESpec::Acceleration),
            Helper::GetSpecLevelMax(pebble, ESpec::Handling));
  int completed = 0;
  for (int race = 1; race <= 2; ++race) {
    auto flow = New<CompletedLevelCarUpgradeUIScreenFlow>(New<CompletedLevelCarUpgradeUIScreenFlow::Data>());
    flow->Start({listener, [&] { ++completed; }});
    game.WaitUntil([] { return The::UIController()->IsOnScreen<CarsOfferScreenUI>(); }, "the offer");
    // While the offer is on the screen the flow of this race is still open; Later completes it.
    // The second round shows that the offer isn't made just once.
    EXPECT_EQ(completed, race - 1);
    game.Press("CarsOfferScreenUI/Later");
    game.Seconds(1);
    EXPECT_EQ(completed, race);
  }
}
