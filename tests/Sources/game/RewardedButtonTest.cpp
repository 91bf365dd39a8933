// One ad, one report: whatever the player, the network and the window do meanwhile.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/PlayerProfile/Wallet.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/UI/Utils/RewardedButton.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/sdk/StandIns.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandInAds;
using sdk::StandIns;

namespace {

// Holds a game, a canvas for the buttons and one string that collects every answer. Buttons made
// by Offer() share the same callback, so an answer from the wrong button shows up too.
class RewardedButtonTest : public testing::Test {
 protected:
  RewardedButtonTest() { canvas->Add<Canvas>(); }
  Ref<RewardedButton> Offer(EAdPlacementType placement, const char* part = "UI/Parts/AdPlate") {
    auto button = Instantiate(Assets::Get<SceneObject>(part), &canvas->transform())->Get<RewardedButton>();
    button->Init(placement, answer, true);
    return button;
  }
  void WaitForAd() {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    game.Seconds(0.3);
  }
  // Empties the string as it returns it, so each check sees only the answers since the one before.
  std::string Answers() { return std::exchange(answers, ""); }
  /// What is seen of the button.
  std::string Look(const Ref<RewardedButton>& button) {
    // Names the parts that are visible, in the fixed order of the list, and then the button's
    // words. A part under a hidden parent counts as hidden.
    std::string seen;
    for (const char* part : {"Icon", "Needed", "Tickets", "Loading"}) {
      if (button->transform().FindBelow(part)->sceneObject().ActiveInTree()) seen += std::string(part) + " ";
    }
    return seen + game.Words(button->Name());
  }
  static void SetTickets(int count) {
    The::Wallet()->TrySetAdsSkipTicket(count, EAdsSkipTicketIncomeSource::DebugMenu,
                                       EAdsSkipTicketOutcomeSource::DebugMenu);
  }

  // The order of these fields matters: the game is built first and destroyed last, around the
  // canvas and its buttons, and the callback takes the owner declared just above it.
  RaceGame game{{}};
  Ref<SceneObject> canvas = SceneObject::MakeRect("TestCanvas");
  std::string answers;
  Ref<Object> owner = New<Object>();
  RewardedButton::RewardCallback answer{owner, [this](int ads) { answers += Format("{0}, ", ads); }};
};

}  // namespace

TEST_F(RewardedButtonTest, ReportsAnAdOnceHoweverOftenItIsPressed) {
  WaitForAd();
  auto button = Offer(EAdPlacementType::Chests), other = Offer(EAdPlacementType::Shop);
  for (int i = 0; i < 3; ++i) button->SimulateOnPointerClicked();
  // Both closed ads carry the Shop placement while the Chests button waits for its own. Neither
  // that button nor the Shop one, which nobody pressed, may answer.
  for (EAdType type : {EAdType::Rewarded, EAdType::Interstitial}) {
    The::AdEvents()->AdClosed.Invoke(type, AdFinishResult::UserRewarded,
                                     {.placement = ToPlacementName(EAdPlacementType::Shop)});
  }
  EXPECT_EQ(Answers(), "") << "that ad was another's";
  game.Seconds(6);
  EXPECT_EQ(Answers(), "1, ");

  WaitForAd();
  // An ad closed too early is answered as well, with 0 instead of 1, so the caller isn't left
  // waiting.
  StandIns::Ads().outcome = StandInAds::Outcome::ClosedEarly;
  button->ClickFromScrypt();
  game.Seconds(6);
  EXPECT_EQ(Answers(), "0, ");
}

TEST_F(RewardedButtonTest, AnAnswerThatComesTooLateReachesNobody) {
  WaitForAd();
  auto button = Offer(EAdPlacementType::Chests);
  button->SimulateOnPointerClicked();
  // Hiding the button drops the ad it waits for, and showing it again doesn't bring the wait back.
  button->sceneObject().SetActive(false);
  button->sceneObject().SetActive(true);
  game.Seconds(6);
  EXPECT_EQ(Answers(), "");
  WaitForAd();
  button->SimulateOnPointerClicked();
  // A new Init makes the running ad one for the old placement, so its end isn't reported to the
  // new one. The next click shows that the button still works.
  button->Init(EAdPlacementType::Shop, answer, true);
  game.Seconds(6);
  EXPECT_EQ(Answers(), "") << "that ad was for something else";
  WaitForAd();
  button->SimulateOnPointerClicked();
  game.Seconds(6);
  EXPECT_EQ(Answers(), "1, ");
  WaitForAd();
  button->SimulateOnPointerClicked();
  // The callback's owner is still alive here, so it is the button's end alone that must stop the
  // answer.
  DestroyNow(&button->sceneObject());
  game.Seconds(6);
  EXPECT_EQ(Answers(), "");
}

TEST_F(RewardedButtonTest, ItsListMayBeRebuiltByTheReward) {
  auto button = Offer(EAdPlacementType::GarageCar);
  SetTickets(1);
  // The reward destroys the button in the middle of its own click, so nothing after the callback
  // may touch the button. It takes a second Init because the callback needs a button that already
  // exists.
  button->Init(EAdPlacementType::GarageCar, {owner, [&](bool) { DestroyNow(&button->sceneObject()); }}, true);
  button->SimulateOnPointerClicked();
  EXPECT_EQ(The::Wallet()->AdsSkipTicketAmount(), 0);
}

TEST_F(RewardedButtonTest, TicketsPayWhenThereAreEnough) {
  SetTickets(3);
  auto button = Offer(EAdPlacementType::CarUpgradeSpec);
  // Two ads are needed, none is watched and three tickets are owned, so tickets can pay for both.
  button->SetRequiredAdsAmount(2, 0, 3);
  EXPECT_EQ(Look(button), "Tickets DOUBLE IT 2 /3");
  // Clears the recorded calls, so the check below sees only what the clicks did.
  StandIns::Ads().Forget();
  std::string spent;
  The::CurrencyEvents()->PlayerAdsSkipTicketOutcoming +=
      {owner, [&](int, int tickets, EAdsSkipTicketOutcomeSource source) {
         spent += Format("{0} for {1}, ", tickets, int(source));
       }};
  // The first click leaves 1 ticket of 3, too few for a second payment. The second click must not
  // turn to an ad instead.
  for (int click = 0; click < 2; ++click) button->SimulateOnPointerClicked();
  EXPECT_EQ(Answers(), "2, ") << "a double click pays once";
  EXPECT_EQ(spent, "2 for 25, ");
  EXPECT_TRUE(StandIns::Ads().Calls().empty());
  SetTickets(1500);
  // The count on the button stops at 999, though 1500 are owned.
  EXPECT_EQ(Look(button), "Tickets DOUBLE IT 2 /999");

  SetTickets(0);
  WaitForAd();
  button->SetRequiredAdsAmount({}, 0, 0);
  EXPECT_EQ(Look(button), "Icon DOUBLE IT");
  SetTickets(1);
  // One of three ads is watched and two are left, which one ticket can't pay, so the button offers
  // an ad and shows the progress.
  button->SetRequiredAdsAmount(3, 1, 1);
  EXPECT_EQ(Look(button), "Icon Needed 1/3");
  button->SetRequiredAdsAmount(3, 3, 0);
  button->SimulateOnPointerClicked();
  EXPECT_EQ(Answers(), "1, ") << "all ads are watched already";
}

TEST_F(RewardedButtonTest, SaysWhenThereIsNoAd) {
  WaitForAd();
  auto button = Offer(EAdPlacementType::Chests, "UI/Parts/AdPrice");
  // No new ad will load, but the one already loaded still plays on the first click. Its answer is
  // thrown away below.
  StandIns::Ads().fills = false;
  button->SimulateOnPointerClicked();
  game.Seconds(6);
  Answers();
  EXPECT_EQ(Look(button), "Loading ");
  button->SimulateOnPointerClicked();
  game.Seconds(0.5);
  EXPECT_EQ(game.Words("TestCanvas/Toast"), "No ad right now. Try again later.");
  game.Seconds(3);
  EXPECT_FALSE(Scene::FindObject("Toast"));
  // A click without an ad gives the player a message and the caller nothing, not even a 0.
  EXPECT_EQ(Answers(), "");
}
