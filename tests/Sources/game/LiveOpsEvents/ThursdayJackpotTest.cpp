// Boxes on the road, and the wheel that they turn.
#include <gtest/gtest.h>

#include "Sources/game/Actors/Car/AICarActor.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/UI/UILiveOpsScreenThursdayJackpot.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "engine/ui/Image.h"
#include "tests/Sources/game/LiveOpsEvents/LiveGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::LiveOpsEvents;
using Wheel = UILiveOpsScreenThursdayJackpot;

namespace {

// Starts at noon on Thursday, 5 March 2026, with the jackpot's popup already closed and an ad
// loaded, so that no test has to wait for either.
class ThursdayJackpotTest : public testing::Test {
 protected:
  ThursdayJackpotTest() {
    EXPECT_EQ(game.ClosePopups(), "UILiveOpsPopupThursdayJackpot ");
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  }

  static Ref<LiveOpsEventThursdayJackpot> jackpot() {
    return ActiveLiveOpsEvent<LiveOpsEventThursdayJackpot>("thursday_jackpot");
  }
  static Ref<Wheel> wheel() { return The::UIController()->GetLoadedScreen<Wheel>(); }
  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  void DropBoxOn(const CarActor& car) {
    Ref<SceneObject> box = Instantiate(Assets::Get<SceneObject>("Collectables/JackpotBox"));
    box->transform().SetPosition(car.transform().Position());
    // Gives the car time to touch the box. Then the box goes, taken or not, so that no car coming
    // later picks it up.
    game.Seconds(0.3);
    DestroyNow(box);
  }
  /// Only this lot comes.
  void Fix(size_t lot) {
    // The comparison gives 1 for the wanted lot and 0 for the others. It is written into the
    // shared config, so it holds until the next call; a place past the list would leave every
    // chance at 0.
    for (size_t i = 0; i < config->data.lotConfig.lotItems.size(); ++i)
      config->data.lotConfig.lotItems[i].chance = i == lot;
  }
  /// Until the wheel stands still.
  void Spin() {
    game.Press("UILiveOpsScreenThursdayJackpot/Spin");
    const Ref<Image> streak = game.Get<Image>("Wheel/Speed");
    // Without this wait the wheel would count as stopped before it had begun to turn.
    game.WaitUntil([&] { return streak->color.a == 1; }, "the wheel is fast");
    float angle = -1;
    int still = 0;  // frames; at the end of an overshoot it rests for one or two
    game.WaitUntil(
        [&] {
          const float now = wheel()->wheelTransform->LocalEuler().z;
          // exchange stores the new angle and hands back the old one. An equal frame adds one and
          // a moved one starts again at zero, so 10 means ten in a row.
          still = std::exchange(angle, now) == now ? still + 1 : 0;
          return still == 10;
        },
        "the wheel stops", 20);
  }
  // Declared before config and so made before it: the parameters are looked up when the game
  // already runs.
  LiveGame game{5, "ThursdayJackpot"};
  Ref<LiveOpsEventConfigThursdayJackpot> config = ParametersOf<LiveOpsEventConfigThursdayJackpot>();
};

}  // namespace

TEST_F(ThursdayJackpotTest, TheBoxesOfARaceAreSpinsAndAnAdPaysThem) {
  game.StartRace();
  DropBoxOn(game.Car());
  DropBoxOn(*Scene::FindFirst<AICarActor>());
  EXPECT_EQ(jackpot()->SpinsCount(), 1);
  config->data.duration = "00:01";  // the day may end before the race
  // With the event off, the race still counts its boxes, so the counter goes from 1 to 2.
  config->SetEnabled(false);
  EXPECT_FALSE(jackpot());
  DropBoxOn(game.Car());
  game.Seconds(1);
  EXPECT_EQ(game.Words("JackpotCounter"), "2");
  game.Look("JackpotRace");
  Input::Release();
  The::RaceEvents()->PlayerFinished();
  game.Press("LevelCompletedUIA/Continue", 30);
  game.WaitForScreen<Wheel>();

  const int before = Money();
  Fix(3);
  Spin();
  game.Look("JackpotWon");
  game.Seconds(2.1);
  EXPECT_EQ(game.Words("UILiveOpsScreenThursdayJackpot/Bank"), "Your bank 300");
  // Lot 7 adds 1500 to the 300 of lot 3, hence 1800 when the bank is taken. Lot 0 later adds 50.
  Fix(7);
  Spin();
  game.Look("JackpotBig");
  game.Seconds(2.1);
  EXPECT_EQ(Money(), before) << "it is in the bank";
  game.Press("UILiveOpsScreenThursdayJackpot/TakeBank");
  game.WaitUntil([&] { return Money() == before + 1800; }, "the bank is paid", 20);
  EXPECT_EQ(game.Words("UILiveOpsScreenThursdayJackpot/SpinsLeft"), "Last free spin");
  Fix(0);
  Spin();
  game.Seconds(2.1);
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "another ad");
  game.Press("UILiveOpsScreenThursdayJackpot/TakeBank");
  game.WaitUntil([&] { return Money() == before + 1850; }, "the bank is paid", 20);
  game.WaitUntil([] { return !The::UIController()->IsOnScreen<Wheel>(); }, "it closes by itself");
  game.GoOn();
  game.WaitForLevel();
}

TEST_F(ThursdayJackpotTest, TheDrawnSectorStandsOnTop) {
  auto parameters = New<Wheel::Parameters>();
  parameters->Event = jackpot();
  // Nine spins are eight for the lots of the loop and one for the broken lot, which must still be
  // there afterwards.
  for (int i = 0; i < 9; ++i) jackpot()->OnCollected();
  The::UIController()->ChangeScreenUITo<Wheel>(parameters);
  game.WaitForScreen<Wheel>();
  Time::SetScale(0);  // as while an ad lies over it: no time passes in these frames
  game.Frames(3);
  Time::SetScale(1);
  for (size_t lot = 0; lot < 8; ++lot) {
    Fix(lot);
    Spin();
    // This is the sector's up direction in the world; atan2 of x and y is its lean from the
    // vertical, 0 when it stands on top.
    const Vec3 top = wheel()->sectors[lot]->transform().Up();
    EXPECT_LT(std::abs(std::atan2(top.x, top.y)) * 180 / pi, 0.01f) << lot;
    game.Seconds(2.1);
  }
  // Whatever is wrong with the lots costs no spin, and the way out stays open.
  config->data.lotConfig.lotItems[7].lotId = 99;
  // Lot 7 is still the one that Fix left, so this press draws it. Spin isn't used, as it would
  // wait for the wheel to get fast.
  game.Press("UILiveOpsScreenThursdayJackpot/Spin");
  game.Frames(3);
  EXPECT_NE(game.TakeLog().find("no sector for lot 99"), std::string::npos);
  EXPECT_EQ(jackpot()->SpinsCount(), 1);
  game.Press("UILiveOpsScreenThursdayJackpot/Close");
  game.WaitUntil([] { return !The::UIController()->IsOnScreen<Wheel>(); }, "it closes");
}

TEST(WeeklyWindowTest, BeforeTheServerTellsTheTimeNothingRuns) {
  // Second 0 is a Thursday at 00:00, inside the window of 0 to 23 hours, so the day and hour alone
  // would let the event run.
  struct NoTime : Object, Ortavia::ITimeProvider {
    Event<> received;
    int64_t UnixTime() const override { return 0; }  // a Thursday
    engine::DateTime DateTime() const override { return engine::DateTime::FromUnixSeconds(0); }
    bool IsTimeReceived() const override { return false; }
    Event<>& OnTimeReceived() override { return received; }
  };
  EXPECT_FALSE(New<WeeklyWindowActivationStateProvider>(New<NoTime>(), DayOfWeek::Thursday, TimeSpan(),
                                                        TimeSpan(23, 0, 0))
                   ->IsEventActive());
}
