// What the player sees of a race, and how it leads on.
#include <gtest/gtest.h>

#include "Sources/Common/Localization/Localizer.h"
#include "Sources/game/Actors/Car/AI/AICarBehaviour.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Boosters/UI/NitroBoosterActivateButton.h"
#include "Sources/game/Data/ItemEnumerations.h"
#include "Sources/game/Level/Level.h"
#include "Sources/game/Level/LevelsConfig.h"
#include "Sources/game/Level/RaceModeLevel.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/GameplayScreen/CarHUD.h"
#include "Sources/game/Screens/GameplayScreen/PlayerPlaceIndicator.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUILiveOps.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/The.h"
#include "Sources/game/Time/GamePause.h"
#include "Sources/game/UI/Utils/Buttons.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "engine/ui/Image.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

// The game waits at the start of level 0, with no race begun. Tests either show the race screen by
// hand and feed it events, or call StartRace and drive.
class RaceScreenTest : public testing::Test {
 protected:
  explicit RaceScreenTest(RaceGame::Options options = {.bots = false, .obstacles = false}) : game(options) {}

  // Opens the race screen with numbers of its own and without a race, so what it shows comes from
  // these parameters and from events that the test sends.
  void ShowScreen(int laps) {
    auto parameters = New<RaceModeScreenUI::Parameters>();
    parameters->totalCarsNumber = 8;
    parameters->totalLapsNumber = laps;
    The::UIController()->ChangeScreenUITo(RaceModeScreenUI::TypeNow(), parameters, true);
    game.Seconds(1);
  }
  static bool IsSeen(const char* name) { return bool(Scene::FindObject(name)); }
  /// With a second finger: the first one drives.
  void Tap(const char* name) {
    // The middle of the rectangle is local to it, so it is turned into a world point, which then
    // serves as the point on the screen to press.
    auto& rect = static_cast<RectTransform&>(game.Find(name).transform());
    Input::Press(Vec2(rect.PointToWorld(Vec3(rect.Rect().Center(), 0))), 1);
    // Frames pass between press and release so that the game sees both. Released in the same
    // frame, the tap could go unnoticed.
    game.Frames(2);
    Input::Release(1);
    game.Frames(2);
  }

  RaceGame game;
  // Owns the event subscriptions that tests make. It is declared after the game and so goes before
  // it.
  Ref<Object> listener = New<Object>();
};

/// Takes two charges at a time.
class StrongNitro final : public NitroBoosterDefinition {
 public:
  int NumberOfChargesAllowedToUsePerLevel() const override { return 2; }
};

class NitroButtonTest : public RaceScreenTest {
 protected:
  BoostersChargesGameData& Charges() { return The::PlayerProfile()->BoostersChargesData(); }
  int Left() { return Charges().GetBoosterChargesAmount(EBoosterType::Nitro); }
  void StartWith(int charges, bool offersAds = false) {
    // The loop variable must be a reference: the Nitro entry in the list itself is replaced, and a
    // copy would leave the game with the old one.
    for (auto& definition : The::BoostersParameters()->m_BoosterDefinitions) {
      if (definition->BoosterType() != EBoosterType::Nitro) continue;
      auto strong = New<StrongNitro>();
      // The data is carried over first, so that the stronger definition differs from the game's
      // own in its charges per use and the flag for ads, and in nothing else.
      strong->internalData = As<NitroBoosterDefinition>(definition)->internalData;
      strong->internalData.isRewardedEnabledToGainChargesDuringRace = offersAds;
      definition = strong;
    }
    // Definition and charges are both set before the race starts, so that the button finds them
    // when it first appears.
    Charges().SetBoosterCharges(EBoosterType::Nitro, charges, EBoosterUnlockCurrencySource::Ads);
    game.StartRace();
    game.Seconds(1);
  }
};

}  // namespace

TEST_F(RaceScreenTest, ShowsTheLapUntilTheLastOne) {
  ShowScreen(3);
  EXPECT_FALSE(IsSeen("Way/Progress"));
  std::string laps = game.Words("Laps");
  for (int lap : {1, 2, 3}) {
    The::RaceEvents()->LapCompletedByPlayer(lap);
    game.Seconds(1);
    laps += " " + game.Words("Laps");
  }
  // The counter names the lap being driven, so it is one ahead of the laps completed: 1/3 at
  // first, 2/3 after lap one, 3/3 after lap two. After lap three it stays at 3/3 and doesn't go to
  // 4/3.
  EXPECT_EQ(laps, "1/3 2/3 3/3 3/3");
  EXPECT_EQ(game.Words("Place/Cars"), "/8");

  // With a single lap there is nothing to count, and the progress bar takes the place of the
  // counter.
  ShowScreen(1);
  EXPECT_TRUE(IsSeen("Way/Progress"));
  EXPECT_FALSE(IsSeen("Laps"));
}

TEST_F(RaceScreenTest, MoneyIsCountedAnewInEachRace) {
  ShowScreen(1);
  auto coins = [&] { return game.Words("RaceModeScreenUILiveOps/Coins"); };
  The::RaceEvents()->CurrencyCollected(5.25);
  game.Seconds(0.2);
  The::RaceEvents()->CurrencyCollected(10);
  // Leaves the label time to reach the new sum. 5.25 and 10 make 15.25, which is shown without its
  // fraction.
  game.Seconds(0.7);
  EXPECT_EQ(coins(), "15");
  // Opening the screen again must forget the old sum, as nothing else is reset between the two
  // races.
  ShowScreen(1);
  EXPECT_EQ(coins(), "0");
}

TEST_F(RaceScreenTest, NamesOfBoostersRiseASecondApart) {
  ShowScreen(1);
  for (EBoosterType type :
       {EBoosterType::CollectableMagnet, EBoosterType::Shield, EBoosterType::CollectableCurrencyX2}) {
    // All three come in the same frame, so the screen has to queue them.
    The::RaceEvents()->PlayerBoosterCollected(type);
  }
  auto alpha = [&](const char* hint) { return game.Get<CanvasGroup>(hint)->alpha; };
  // At 0.6 seconds the first name is fully visible and the second not at all. At 1.6 the second is
  // there, and by 7.6 both are gone.
  game.Seconds(0.6);
  EXPECT_EQ(game.Words("BoosterHint_0"), "Magnet");
  EXPECT_EQ(alpha("BoosterHint_0"), 1);
  EXPECT_EQ(alpha("BoosterHint_1"), 0);
  game.Seconds(1);
  EXPECT_EQ(alpha("BoosterHint_1"), 1);
  game.Seconds(6);
  EXPECT_FALSE(IsSeen("BoosterHint_0") || IsSeen("BoosterHint_1"));
}

TEST_F(RaceScreenTest, AFlashTellsOfACrashOnce) {
  game.StartRace();
  game.Seconds(1);
  auto crash = [] { The::RaceEvents()->CarCollidedWithObstacle(The::PlayerCar(), true); };
  crash();
  game.Seconds(0.2);
  // Taken just before the second crash. No frame runs between that crash and the next reading, so
  // the two must be exactly equal unless a new flash has begun.
  const float faded = game.Get<Image>("Damage")->color.a;
  crash();
  EXPECT_EQ(game.Get<Image>("Damage")->color.a, faded) << "too soon for another";
  // Now 0.35 seconds after the first crash: 0.2 was too soon for another flash, this is late
  // enough.
  game.Seconds(0.15);
  crash();
  EXPECT_GT(game.Get<Image>("Damage")->color.a, faded);
  game.Seconds(0.6);
  EXPECT_FALSE(IsSeen("Damage"));
}

TEST_F(RaceScreenTest, StartRoadAndCrashAreHeard) {
  auto isHeard = [](std::string_view event) {
    // Searches the recorded calls for a posted event of this name. The record keeps growing until
    // ForgetCalls, so "heard" means at any time since then.
    return std::ranges::any_of(
        audio::Calls(), [=](const audio::Call& call) { return call.what == "post" && call.name == event; });
  };
  EXPECT_TRUE(isHeard("Road"));
  EXPECT_FALSE(isHeard("Go"));
  game.StartRace();
  game.Seconds(1);
  EXPECT_TRUE(isHeard("Go"));
  // Twice, to show that a crash after a respawn is heard like the first one. The old calls are
  // forgotten each time, or the first crash would answer for the second.
  for (int time = 0; time < 2; ++time) {
    // A car that is still on its way back is not ready for a new crash, so each turn waits for it.
    game.WaitUntil([&] { return !game.Car().IsRespawning(); }, "the car is back");
    audio::ForgetCalls();
    game.Car().OnCollidedWithObstacle(true, nullptr);
    EXPECT_TRUE(isHeard("Crash"));
  }
}

struct LoopScreenTest : RaceScreenTest {
  LoopScreenTest() : RaceScreenTest({.level = 1, .bots = false, .obstacles = false}) {}
};

TEST_F(LoopScreenTest, ASingleLapHasItsProgress) {
  // Entry 1 belongs to the level that the fixture has loaded. It is changed before the race
  // starts, which turns the loop into a race of one lap.
  The::LevelsConfig()->m_LevelConfigs.at(1)->lapsNumber = 1;
  // Below any real progress, so the variable shows whether an event has come at all.
  float progress = -1;
  The::RaceEvents()->LevelProgressChanged += {listener, [&](float now) { progress = now; }};
  game.StartRace();
  game.Seconds(4);
  const float before = progress;
  game.Seconds(4);
  EXPECT_GT(progress, before);
  // Eight seconds cover less than half of the loop. The bound catches a car near the start line
  // being taken for one that has almost finished.
  EXPECT_LT(progress, 0.5f);
}

TEST_F(RaceScreenTest, APlaceGoesOnAfterItWasSwitchedOff) {
  game.StartRace();
  Ref<SceneObject> object = Instantiate(Assets::Get<SceneObject>("UI/CarHUD/Place"));
  auto hud = object->Get<CarPlaceHUD>();
  hud->BindToCar(The::PlayerCar());
  // Off and on again without a new BindToCar: the label must keep its car and go on updating.
  object->SetActive(false);
  object->SetActive(true);
  game.Frames(2);
  // The player is alone on the track, so his place is the first.
  EXPECT_EQ(hud->placeLabel->text, PlaceLabelText(1));
  DestroyNow(object);
}

TEST_F(NitroButtonTest, BurnsChargesAndIsReadyAgain) {
  StartWith(5);
  EXPECT_EQ(game.Words("Nitro/Charges"), "×5");
  Tap("Nitro");
  EXPECT_EQ(game.Words("Nitro/Charges"), "×3");
  // Read right after the tap, when the ring has hardly begun to empty, to compare with the ring a
  // second later.
  const float full = game.Get<Image>("Nitro/Ring")->fillAmount;
  game.Seconds(1);
  EXPECT_LT(game.Get<Image>("Nitro/Ring")->fillAmount, full);
  Tap("Nitro");
  // A tap while one nitro burns must cost nothing. Charges go from 5 to 3, stay at 3 here, and
  // then fall to 1.
  EXPECT_EQ(Left(), 3) << "one burns already";
  game.WaitUntil([] { return IsSeen("Nitro/Ready"); }, "it has burnt");
  Tap("Nitro");
  game.WaitUntil([] { return IsSeen("Nitro/Ready"); }, "it has burnt");
  EXPECT_EQ(game.Words("Nitro/Charges"), "×1");
  Tap("Nitro");
  game.WaitUntil([] { return !IsSeen("RaceModeScreenUILiveOps/Nitro"); }, "the empty button goes");
  // With one charge left, a tap that would take two spends just that one and leaves 0, not -1.
  EXPECT_EQ(Left(), 0);
}

TEST_F(NitroButtonTest, CanBeFiredWithoutASecondFinger) {
  StartWith(5);
  Input::PressKey(Key::Space);
  game.Frames(2);
  EXPECT_EQ(Left(), 3);
  // The key must not count as lifting the finger that StartRace put down.
  EXPECT_TRUE(Input::IsHeld()) << "the car rides on";
}

TEST_F(NitroButtonTest, OffersMoreForAnAdWhenItIsEmpty) {
  int offers = 0, pauses = 0;
  The::AdEvents()->RewardedAdOfferPresented += {listener, [&](EAdPlacementType) { ++offers; }};
  // Adds 1 for `true` and 0 for `false`, so it counts how often a pause begins and not how often
  // it ends.
  The::ApplicationEvents()->GamePauseStateChanged += {listener, [&](bool paused) { pauses += paused; }};
  StartWith(0, true);
  EXPECT_EQ(game.Words("MoreNitro/Charges"), "+1");
  auto watch = [&](sdk::StandInAds::Outcome outcome) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    // The outcome is set before the tap, since the tap starts the ad.
    sdk::StandIns::Ads().outcome = outcome;
    Tap("MoreNitro");
    // Ends at once if no pause is on, so the ad must have paused the game within the frames that
    // Tap runs.
    game.WaitUntil([] { return !The::GamePause()->IsEnabled(); }, "the ad is over");
  };
  // An ad closed early gives no charge and leaves the offer in place. The one watched to its end
  // replaces the offer with a nitro button holding one charge.
  watch(sdk::StandInAds::Outcome::ClosedEarly);
  EXPECT_TRUE(IsSeen("MoreNitro"));
  EXPECT_EQ(offers, 1);
  watch(sdk::StandInAds::Outcome::Watched);
  EXPECT_EQ(pauses, 2);
  EXPECT_FALSE(IsSeen("MoreNitro"));
  EXPECT_EQ(game.Words("Nitro/Charges"), "×1");
  Tap("Nitro");
  EXPECT_EQ(Left(), 0);
}

TEST_F(NitroButtonTest, IsntThereForBeginnersWithoutCharges) {
  // Set before StartWith, which begins the race. The new player has completed fewer than three
  // levels, so boosters are still locked for him.
  The::BoostersParameters()->internalData.NumberOfLevelRequiredToCompleteToUnlockBoosters = 3;
  StartWith(0);
  EXPECT_FALSE(IsSeen("RaceModeScreenUILiveOps/Nitro"));
}

struct PrizeTest : RaceScreenTest {
  // Bots are left on, so that the player finishes in a real order of cars and his place decides
  // the prize.
  PrizeTest() : RaceScreenTest({.obstacles = false}) {}
};

TEST_F(PrizeTest, MoneyFromTheTrackIsPaidWithThePrize) {
  game.StartRace();
  game.Seconds(1);
  // Three coins of 1.25 make 3.75, of which 3 are paid, as the last check of the profile shows.
  for (int i = 0; i < 3; ++i) The::RaceEvents()->CurrencyCollected(1.25);
  The::RaceEvents()->PlayerFinished();
  game.WaitUntil([] { return IsSeen("LevelCompletedUIA"); }, "the results");
  const int prize =
      RaceModeLevel::GetCurrencyRewardAmountInCommonRace(Level::Current()->PlayerCarPlaceInRace());
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), prize + 3);
  EXPECT_EQ(game.Words("LevelCompletedUIA/Coins"), "0") << "it is counted up from there";
}

TEST(OrdinalTest, FollowsTheNumber) {
  // 11 and 12 end like 1 and 2 but take "th", while 21 goes back to "st".
  for (auto [number, suffix] :
       {std::pair(1, "st"), {2, "nd"}, {3, "rd"}, {4, "th"}, {11, "th"}, {12, "th"}, {21, "st"}})
    EXPECT_EQ(OrdinalSuffix(number), suffix) << number;
}

TEST_F(RaceScreenTest, PlacesSpeakThePlayersLanguage) {
  using Ortavia::Localization::ELocaleLanguage;
  // The size tag opens before the suffix and stays, even for Chinese, where the suffix is empty.
  for (auto [language, place, words] : {std::tuple(ELocaleLanguage::English, 3, "3<size=70%>rd"),
                                        {ELocaleLanguage::Ukrainian, 3, "3<size=70%>-тє"},
                                        {ELocaleLanguage::Chinese, 2, "2<size=70%>"},
                                        {ELocaleLanguage::Japanese, 8, "8<size=70%>位"}}) {
    The::LocalizationProvider()->ChangeLanguage(language);
    EXPECT_EQ(PlaceLabelText(place), words);
  }
}
