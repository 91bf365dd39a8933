// The booster that is offered before a race.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Boosters/UI/BoosterScreenUI.h"
#include "Sources/game/Level/BoosterOfferViewController.h"
#include "Sources/game/Parameters/Boosters/BoosterDefinitions.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/Parameters/Boosters/BoostersParameters.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using AdOutcome = sdk::StandInAds::Outcome;

namespace {

// Drives the real screens by pressing named objects, then checks the charges and the level noted
// in the profile. The game starts with offers on, so the first thing to appear is a booster screen
// with a gift. The other tests call TakeTheGift to get past it with no Nitro left, and then ask
// for further offers through a controller of their own. ExecuteView returns a task that stays open
// until the player has answered, so a test either keeps the task or forgets it and watches the
// screen.
class BoosterOfferTest : public testing::Test {
 protected:
  static BoostersChargesGameData& Charges() { return The::PlayerProfile()->BoostersChargesData(); }
  static int Nitros() { return Charges().GetBoosterChargesAmount(EBoosterType::Nitro); }
  template <class Window>
  void WaitFor() {
    // The type is checked first, because IsShown is asked of whatever screen is active. Both must
    // hold in the same check.
    game.WaitUntil(
        [] {
          return The::UIController()->IsOnScreen<Window>() &&
                 The::UIController()->CurrentActiveScreenUI()->IsShown();
        },
        TypeOf<Window>().name);
  }
  void Picture(const std::string& name) {
    if (std::getenv("PICTURES")) game.Picture(name);
  }

  /// And uses it up.
  void TakeTheGift() {
    game.Press("BoosterScreenUI/Gift/Take");
    WaitFor<StartScreenUI>();
    // The gift holds exactly 5, so the count is back at 0 and Nitro can be offered again.
    Charges().SpendBoosterCharges(EBoosterType::Nitro, 5);
  }
  /// Asks for an offer after so many levels, and refuses it. Empty when there is none.
  std::string OfferAt(int completedLevels) {
    The::PlayerProfile()->SetCompletedLevelsCount(completedLevels);
    const Task<bool> offer = controller->ExecuteView();
    // With nothing to offer the task is done at once. Otherwise it waits for an answer, and a
    // screen must appear.
    if (offer.Done()) return "";
    WaitFor<BoosterScreenUI>();
    // Taken before the refusal, since another screen is the active one afterwards.
    const Ref<UIWindowParameters> parameters =
        The::UIController()->CurrentActiveScreenUI()->WindowParameters();
    game.Press("BoosterScreenUI/Refuse");
    game.WaitUntil([&] { return offer.Done(); }, "the answer");
    WaitFor<StartScreenUI>();
    return NameOf(As<BoosterScreenUI::Parameters>(parameters)->BoosterDefinition->BoosterType());
  }

  // Declared before the controller, so the game is running when that is made and goes after it.
  RaceGame game{{.offers = true, .picture = std::getenv("PICTURES") != nullptr}};
  Ref<Object> listener = New<Object>();
  Ref<BoosterOfferViewController> controller = New<BoosterOfferViewController>();
};

}  // namespace

TEST_F(BoosterOfferTest, TheFirstNitrosAreAGiftBeforeTheFirstRace) {
  EXPECT_EQ(Nitros(), 0);
  WaitFor<BoosterScreenUI>();
  game.Seconds(0.6);
  Picture("FreeNitro");
  EXPECT_FALSE(Scene::FindObject("BoosterScreenUI/Refuse"));
  // A gift has no refuse button, and the back key must not close it either: the screen has to be
  // there for the next press.
  game.PressBack();
  game.Seconds(1);
  game.Press("BoosterScreenUI/Gift/Take");
  WaitFor<StartScreenUI>();
  EXPECT_EQ(Nitros(), 5);
  EXPECT_EQ(The::PlayerProfile()->LastLevelIndexWhereBoostersScreenWasShown(), -1);
  game.Press("StartScreenUI/Start");
  game.Seconds(0.5);
  EXPECT_TRUE(Level::Current() && Level::Current()->IsStarted()) << "the first press begins the race";
}

TEST_F(BoosterOfferTest, LaterOnesCostAnAd) {
  TakeTheGift();
  controller->ExecuteView().Forget();
  WaitFor<BoosterScreenUI>();
  game.Seconds(0.6);
  Picture("BoosterOffer");
  EXPECT_EQ(game.Words("BoosterScreenUI/Offer/About"), "Nitro: faster for a moment, past everybody.");
  for (AdOutcome outcome : {AdOutcome::ClosedEarly, AdOutcome::Watched}) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    // Still 0 on the second turn, which shows that an ad closed early pays nothing and leaves the
    // offer open.
    EXPECT_EQ(Nitros(), 0);
    sdk::StandIns::Ads().outcome = outcome;
    game.Press("BoosterScreenUI/Offer/Watch");
    game.Seconds(7);
  }
  WaitFor<StartScreenUI>();
  EXPECT_EQ(Nitros(), 1);
  EXPECT_EQ(The::PlayerProfile()->LastLevelIndexWhereBoostersScreenWasShown(), -1) << "he didn't refuse";
}

TEST_F(BoosterOfferTest, WhoCannotPayIsToldSo) {
  TakeTheGift();
  controller->ExecuteView().Forget();
  WaitFor<BoosterScreenUI>();
  game.Press("BoosterScreenUI/Offer/Buy");
  game.Seconds(0.3);
  EXPECT_EQ(game.Words("Toast"), "Not enough!");
  game.Seconds(1);
  Picture("BoosterTooDear");
}

TEST_F(BoosterOfferTest, BoostersTakeTurnsAndRestAfterARefusal) {
  TakeTheGift();
  EXPECT_EQ(OfferAt(3), "Nitro");
  // A refusal at 3 rests until 3 + 3 = 6, so 5 is too early. At 6 the turn has passed to the
  // Shield.
  EXPECT_EQ(OfferAt(5), "") << "he refused at 3, and isn't asked for 3 levels";
  EXPECT_EQ(OfferAt(6), "Shield");
  // Without a rest after refusals, the empty answer at 6 can come only from the rule of one offer
  // for each race.
  The::BoostersParameters()->internalData.NumberOfLevelsToNextBoostersOfferAfterSkip = 0;
  EXPECT_EQ(OfferAt(6), "") << "once for each race";
  EXPECT_EQ(OfferAt(7), "Nitro");
  // The turn would be the Shield's after the Nitro at 7, but a booster with charges is passed
  // over.
  Charges().AddBoosterCharges(EBoosterType::Shield, 1, EBoosterUnlockCurrencySource::Ads);
  EXPECT_EQ(OfferAt(8), "Nitro") << "the only one that he lacks";
  Charges().AddBoosterCharges(EBoosterType::Nitro, 1, EBoosterUnlockCurrencySource::Ads);
  EXPECT_EQ(OfferAt(9), "");
}

TEST_F(BoosterOfferTest, AScreenWithoutABoosterGoesAtOnce) {
  TakeTheGift();
  // Opened without parameters, the screen has no booster to show and must give way to the start
  // screen by itself.
  The::UIController()->ChangeScreenUITo<BoosterScreenUI>();
  game.Seconds(1);
  EXPECT_TRUE(The::UIController()->IsOnScreen<StartScreenUI>());
}
