// What was in the boxes that the player drove into.
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/Collectables/SecretBox/ConfigSecretBox.h"
#include "Sources/game/Collectables/SecretBox/SecretBoxHelper.h"
#include "Sources/game/Level/OpenSecretBoxUIScreenFlow.h"
#include "Sources/game/Level/OpenThursdayJackpotUIScreenFlow.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Screens/LevelCompleteScreen/LevelCompletedUIA.h"
#include "Sources/game/Screens/SecretBoxScreenUI.h"
#include "Sources/game/Services/Events/AdEvents.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/Services/Events/WindowEvents.h"
#include "Sources/game/UI/Utils/CurrencyIndicators.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/sdk/StandIns.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using AdOutcome = sdk::StandInAds::Outcome;

namespace {

// Runs the flow that pays and shows the contents of a box inside a real game without bots. Tests
// compare the profile, which is paid at once, with what the window tells the player.
class SecretBoxTest : public testing::Test {
 protected:
  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  static int Charges(EBoosterType type) {
    return The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(type);
  }
  static bool IsOpen() { return The::UIController()->IsOnScreen<SecretBoxScreenUI>(); }

  // Starts the flow and returns when the window has its Continue button and has had a moment to
  // settle. Every end of the flow is counted in completed.
  void Open(std::vector<RewardItem> rewards) {
    flow = New<OpenSecretBoxUIScreenFlow>(std::move(rewards));
    flow->Start({listener, [this] { ++completed; }});
    game.WaitUntil([] { return bool(Scene::FindObject("SecretBoxScreenUI/Continue")); }, "the way on");
    game.Seconds(0.8);
  }
  // The outcome has to be set before the press, and the press makes sense only when an ad is
  // loaded. The wait ends when the window is gone or an ad is available again, so it serves both
  // an accepted and a refused ad.
  void WatchAd(AdOutcome outcome) {
    game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
    sdk::StandIns::Ads().outcome = outcome;
    game.Press("SecretBoxScreenUI/Double");
    game.WaitUntil([] { return !IsOpen() || The::AdsController()->IsRewardedAvailable({}); }, "the answer",
                   20);
  }
  // Pictures are made only when the PICTURES variable is set, which also turns on drawing in the
  // game below.
  void Picture(const std::string& name) {
    if (std::getenv("PICTURES")) game.Picture(name);
  }

  RaceGame game{{.bots = false, .picture = std::getenv("PICTURES") != nullptr}};
  Ref<Object> listener = New<Object>();
  Ref<OpenSecretBoxUIScreenFlow> flow;
  int completed = 0;

  const RewardItem coins{.RewardItemType = ERewardItemType::Currency, .Amount = 100};
  const RewardItem nitro{
      .RewardItemType = ERewardItemType::Booster, .BoosterType = EBoosterType::Nitro, .Amount = 2};
  const RewardItem shield{
      .RewardItemType = ERewardItemType::Booster, .BoosterType = EBoosterType::Shield, .Amount = 1};
  const RewardItem detail{.RewardItemType = ERewardItemType::RandomCarDetail, .Amount = 1};
};

}  // namespace

TEST_F(SecretBoxTest, WhoEndsTheGameBeforeItIsOpenHasItsRewards) {
  Open({coins, nitro, shield});
  // The money is in the profile before any button is pressed, so ending the game now would lose
  // nothing.
  EXPECT_EQ(Money(), 100);
  EXPECT_EQ(game.Words("SecretBoxScreenUI/Counters/Coins"), "0") << "the counters tell it later";
  Picture("SecretBox");
  EXPECT_EQ(game.Words("SecretBoxScreenUI/Prizes"), "100 2 1");
  game.Press("SecretBoxScreenUI/Continue");
  // After Continue the other button must be blocked, or the same box could be both accepted and
  // doubled.
  game.Seconds(1);
  EXPECT_EQ(game.Obstacle(Scene::FindObject("SecretBoxScreenUI/Double")).empty(), false)
      << "the choice is made";
  game.WaitUntil([&] { return completed == 1; }, "the end");
  // Unchanged since the opening: the end of the flow doesn't pay a second time.
  EXPECT_EQ(Money(), 100);
  EXPECT_EQ(Charges(EBoosterType::Nitro), 2);
  EXPECT_EQ(Charges(EBoosterType::Shield), 1);
}

TEST_F(SecretBoxTest, AnAdDoublesItUnlessItIsClosedEarly) {
  Open({coins, nitro});
  // A box without shields shows no counter for them.
  EXPECT_FALSE(Scene::FindObject("SecretBoxScreenUI/ShieldCharges"));
  // Closing the ad early leaves the window open with the single reward of 100, so the player can
  // try again.
  WatchAd(AdOutcome::ClosedEarly);
  game.Seconds(3);
  EXPECT_TRUE(IsOpen());
  EXPECT_EQ(Money(), 100);
  // With a ticket the same button needs no ad, and the second 100 arrives within two frames. The
  // nitro doubles as well, from 2 to 4 charges.
  The::Wallet()->AddAdsSkipTicket(1, EAdsSkipTicketIncomeSource::DebugMenu);
  game.Press("SecretBoxScreenUI/Double");
  game.Frames(2);
  EXPECT_EQ(Money(), 200) << "as soon as it is paid";
  game.WaitUntil([&] { return completed == 1; }, "the end");
  EXPECT_EQ(Money(), 200);
  EXPECT_EQ(Charges(EBoosterType::Nitro), 4);
}

TEST_F(SecretBoxTest, ItsAdIsOfferedOnce) {
  int views = 0;
  // The handler is added before the window opens, so a view that is reported too early would be
  // counted too.
  The::AdEvents()->AdPlacementView += {listener, [&](EAdType, const std::string&) { ++views; }};
  Open({coins});
  EXPECT_EQ(views, 1) << "not while the window loads, nor before the button is seen";
}

TEST_F(SecretBoxTest, ShowsTheVeryDetailThatItGives) {
  Open({detail});
  Picture("SecretBoxDetail");
  const auto screen = The::UIController()->GetLoadedScreen<SecretBoxScreenUI>();
  // The random detail is settled before it is shown: the window receives a definite CarDetail, and
  // not a promise to draw one later.
  const RewardItem shown = As<SecretBoxScreenUI::Parameters>(screen->WindowParameters())->rewards[0];
  EXPECT_EQ(shown.RewardItemType, ERewardItemType::CarDetail);
  EXPECT_EQ(game.Words("SecretBoxScreenUI/Prizes"), "1");
}

TEST_F(SecretBoxTest, AStoppedFlowGivesNothingMore) {
  Open({coins});
  // The window remains and its button still works, but the stopped flow neither reports an end nor
  // takes back the 100 that it paid at the start.
  flow->Stop();
  game.Press("SecretBoxScreenUI/Continue");
  game.Seconds(3);
  EXPECT_EQ(completed, 0);
  EXPECT_EQ(Money(), 100);
}

TEST_F(SecretBoxTest, EachBoxOfARaceIsOpenedBeforeTheNextLevel) {
  const auto boxes = BankOf<ConfigSecretBox>();
  // Fixes what both boxes hold: the first gives 100 coins and 2 nitro, the next can only give 100
  // coins.
  boxes->_firstReward._rewards = {coins, nitro};
  boxes->_rewardBundles = {SecretBoxHelper::CreateBundle("Coins", {coins}, 1)};
  std::vector<int> untold;  // coins that the player has, but not for his eyes
  // Compares the profile with the label at that moment. The difference is what was paid but not
  // yet shown.
  auto look = [&](const Ref<CurrencyItemIndicatorBase>& counter) {
    untold.push_back(Money() - std::stoi(counter->currencyLabel->Value()));
  };
  The::WindowEvents()->UIWindowHiding += {listener, [&](const Ref<UIWindowBase>& window) {
                                            if (auto results = As<LevelCompletedUIA>(window))
                                              look(results->currencyIndicator);
                                          }};
  The::WindowEvents()->UIWindowShown += {listener, [&](const Ref<UIWindowBase>& window) {
                                           if (auto box = As<SecretBoxScreenUI>(window))
                                             look(box->_playerCurrencyIndicator);
                                         }};
  game.StartRace();
  for (int i = 0; i < 2; ++i) The::RaceEvents()->SecretBoxCollected.Invoke();
  game.Seconds(1);
  Input::Release();
  The::RaceEvents()->PlayerFinished();
  game.GoOn();
  game.WaitForLevel();
  // The looks come from the closing results, the first box and the second box. Both boxes are paid
  // before the results close, so 200 is hidden then and when the first box opens. By the second
  // box the first 100 has been shown.
  EXPECT_EQ(untold, (std::vector{200, 200, 100}));
  EXPECT_EQ(Charges(EBoosterType::Nitro), 2);
}

TEST(AfterRaceQueueTest, AScreenThatCantBeLoadedIsLeftOut) {
  // Declared before the game, so the folder with its content is removed only after the game has
  // ended.
  TemporaryFolder folder;
  RaceGame game({.bots = false,
                 .contentFolder =
                     GameContentWith(folder.path, {{"UI/Screen/UILiveOpsScreenThursdayJackpot.json", "{"}})});
  auto queue = New<QueueUIScreenFlow>();
  // The content of this screen is broken JSON. The queue must log that and go on to the box behind
  // it, otherwise the player would be stuck after the race.
  queue->Enqueue(New<OpenThursdayJackpotUIScreenFlow>(nullptr));
  queue->Enqueue(New<OpenSecretBoxUIScreenFlow>(
      std::vector<RewardItem>{{.RewardItemType = ERewardItemType::Currency, .Amount = 100}}));
  queue->Start({});
  game.WaitForScreen<SecretBoxScreenUI>();
  EXPECT_NE(game.TakeLog().find("UILiveOpsScreenThursdayJackpot"), std::string::npos);
}
