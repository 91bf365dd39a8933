// What the player sees and presses in a season.
#include <gtest/gtest.h>

#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/MonthlyEvent/SeasonGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::MonthlyEvent;

TEST(SeasonWindowsTest, DoubleTokensAreOfferedOnceADay) {
  SeasonGame game;
  const auto button = [] { return Scene::FindObject("LeftOffers/DoubleTokensButton"); };
  game.Seconds(1);
  EXPECT_FALSE(button()) << "who doesn't know the season yet";
  game.PickUp(10 + 12 + 14 + 16 + 18);
  game.WaitUntil([&] { return bool(button()); }, "the button");
  game.Look("DoubleTokensButton");

  DeviceProfile device = Device::Profile();
  device.network = Reachability::None;
  Device::SetProfile(device);
  game.WaitUntil([&] { return !button(); }, "it goes without a network", 5.5);
  device.network = Reachability::LocalNetwork;
  Device::SetProfile(device);
  game.WaitUntil([&] { return bool(button()); }, "it comes back", 5.5);

  game.Press(button());
  game.WaitForPopup<MonthlyEventPopupDoubleTokens>();
  game.Seconds(0.5);
  game.Look("DoubleTokens");
  game.Press("MonthlyEventPopupDoubleTokens/Watch");
  game.WaitUntil([&] { return game.Season()->IsDoubleTokensActive(); }, "double tokens", 60);
  game.WaitUntilNoPopupIsThere();
  game.Seconds(6);
  EXPECT_FALSE(button());
}

TEST(SeasonWindowsTest, TokensOfTheSeasonFly) {
  SeasonGame game;
  const Ref<SceneObject> canvas = SceneObject::MakeRect("Sky");
  canvas->Add<Canvas>();
  const Ref<SceneObject> place = SceneObject::MakeRect("Token");
  place->transform().SetParent(&canvas->transform());
  const auto animator = place->Add<MonthlyEventCurrencyAnimator>();
  animator->CurrencyStart = animator->CurrencyFinish = static_cast<RectTransform*>(&canvas->transform());
  animator->spawnScale = 0.5f;
  int delivered = 0;
  const Action<> count = {animator, [&] { ++delivered; }};
  game.Frames(1);
  animator->PlayCurrency(3, count);  // it waits for its picture
  game.Seconds(2);
  EXPECT_EQ(delivered, 3);
  const auto icons = place->transform().Children();
  ASSERT_EQ(icons.size(), 3u);
  EXPECT_EQ(icons[0]->Name(), "December");
  EXPECT_EQ(icons[0]->transform().LocalScale(), Vec3(0.5f));
  animator->PlayCurrency(2, count);
  game.Seconds(2);
  EXPECT_EQ(delivered, 5);
  EXPECT_EQ(place->transform().Children().size(), 3u) << "those that rest fly again";

  animator->slotType = MonthlyEventSeasonSkin::SlotType::Banner;  // which no season has
  The::MonthlyEventService()->OnCurrentEventChanged()();
  animator->PlayCurrency(3, count);
  EXPECT_EQ(delivered, 6) << "whoever waits is released";
  EXPECT_NE(game.TakeLog().find("Icon not loaded"), std::string::npos);
  DestroyNow(canvas);
}
