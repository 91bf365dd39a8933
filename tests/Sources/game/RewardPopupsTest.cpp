/*
 * Drives the reward popups inside a running game and reads the player's balance around each step,
 * so a reward that is lost or paid twice shows up as a wrong difference. RewardGame opens a popup,
 * waits until it is the active one and reports what came in since the last reading; a test
 * therefore takes a reading before the step it measures. The lootbox and service popup tests also
 * set the state of the shared ad offer by hand instead of playing through its ads. The last test
 * needs no game and draws from a chest directly.
 */
#include <gtest/gtest.h>

#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/CloudSaves/UI/CloudSaveDataDownloadedPopupUI.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/RewardsPopups/DefaultCustomizationRewardPopup.h"
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/Screens/ScreenShortcuts.h"
#include "Sources/game/Screens/UpgradeScreen/NotEnoughDetailsPopupUI.h"
#include "Sources/game/Store/UI/NotEnoughMoneyRewardedPopupUI.h"
#include "Sources/game/UI/Windows/Base/UIController.h"
#include "engine/core/Random.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextFit.h"
#include "tests/Sources/game/Race/RaceGame.h"

using namespace engine;
using namespace Ortavia::Velodash;

namespace {

using Rewards = DefaultConsumablesRewardPopup::Parameters;

class RewardGame : public RaceGame {
 public:
  RewardGame() : RaceGame({.bots = false}) {}

  // Returns only when the popup is the active one, so a test can read its words or press its
  // buttons on the next line.
  template <class Popup>
  void Show(const Ref<UIWindowParameters>& parameters) {
    The::UIController()->ShowPopupInCurrentContext<Popup>(parameters);
    WaitFor<Popup>();
  }
  // The cast gives null for a popup of another type, so a different popup on top keeps this
  // waiting. The type's name is the text that tells what was waited for.
  template <class Popup>
  void WaitFor() {
    WaitUntil([] { return bool(As<Popup>(The::UIController()->Popups().ActivePopup())); },
              TypeOf<Popup>().name);
  }
  // A popup that is still loading counts too, so the wait doesn't end in the gap between one popup
  // and the next.
  void WaitUntilItIsGone() {
    WaitUntil([] { return !The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded(); }, "it is gone");
  }
  /// Money and nitro that came since the last call.
  std::pair<int, int> Won() {
    const int money = The::PlayerProfile()->CurrencyAmount(),
              nitro =
                  The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro);
    // Each exchange stores the new balance and hands back the old one: with 100 stored and 250
    // now, the result is 150 and the next call starts from 250.
    return {money - std::exchange(money_, money), nitro - std::exchange(nitro_, nitro)};
  }

 private:
  // Both start at zero, so the first call of Won() returns the whole balance. Tests throw that
  // first result away.
  int money_ = 0, nitro_ = 0;
};

// Two entries of money and one of nitro, which a popup has to add up to 150 and 1. Every call
// builds a new object, so a fresh one can serve as the untouched copy to compare with.
Ref<Rewards> MoneyAndNitro() {
  auto parameters = New<Rewards>();
  parameters->RewardItems = {
      {.Amount = 100},
      {.Amount = 50},
      {.RewardItemType = ERewardItemType::Booster, .BoosterType = EBoosterType::Nitro, .Amount = 1}};
  return parameters;
}

}  // namespace

TEST(RewardPopupsTest, RewardsArePaidOnceHoweverThePopupCloses) {
  RewardGame game;
  // The Double button further down plays an ad, so one has to be there first.
  game.WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad is loaded");
  game.Won();
  using Won = std::pair<int, int>;

  game.Show<DefaultConsumablesRewardPopup>(MoneyAndNitro());
  EXPECT_EQ(game.Words("Rewards"), "150 1") << "what there is none of isn't seen";
  game.Seconds(2.9);
  // At 2.9 seconds the button is already on the screen but must not answer yet, so this touch pays
  // nothing.
  game.Tap(game.Get<RectTransform>("Claim")->WorldRect().Center());
  EXPECT_EQ(game.Won(), Won(0, 0)) << "too early";
  game.Press("Claim", 0.2);
  // The money is there as soon as Claim is pressed, while the popup is still closing. The second
  // reading, after it has gone, proves that closing doesn't pay again.
  EXPECT_EQ(game.Won(), Won(150, 1));
  game.WaitUntilItIsGone();
  EXPECT_EQ(game.Won(), Won(0, 0));

  Ref<Rewards> doubled = MoneyAndNitro();
  game.Show<DefaultConsumablesRewardPopup>(doubled);
  game.Press("Double");
  // 150 and 1 become 300 and 2. Nobody presses Claim afterwards: the popup pays and closes by
  // itself.
  game.WaitUntil([&] { return game.Words("Rewards") == "300 2"; }, "the ad is over");
  game.WaitUntilItIsGone();
  EXPECT_EQ(game.Won(), Won(300, 2));
  // Doubling has to work on the popup's own numbers. If it changed the list in the parameters, an
  // owner that uses them again would give 300 instead of 150.
  EXPECT_EQ(doubled->RewardItems, MoneyAndNitro()->RewardItems) << "whoever owns them gives them again";
  doubled = nullptr;

  game.Show<DefaultConsumablesRewardPopup>(MoneyAndNitro());
  game.Seconds(1);
  game.PressBack();
  game.WaitUntilItIsGone();
  EXPECT_EQ(game.Won(), Won(150, 1)) << "who leaves loses nothing";

  game.Show<DefaultConsumablesRewardPopup>(MoneyAndNitro());
  // The game ends with the popup still open. The stored balances live in the test's object and
  // outlast the restart, so the difference after it is what the popup paid on the way out.
  game.End();
  game.Start();
  game.WaitForLevel();
  EXPECT_EQ(game.Won(), Won(150, 1)) << "also who ends the game";
}

TEST(RewardPopupsTest, APaintIsPutOnWhenItIsTaken) {
  RewardGame game;
  // Skin 4 is given by the popup and skin 5 isn't, though both are claimed in the same way. Only 4
  // may count as received at the end.
  for (int id : {4, 5}) {
    auto parameters = New<DefaultCustomizationRewardPopup::Parameters>();
    parameters->Item = {.RewardItemType = ERewardItemType::UnlockableItem,
                        .ItemType = EUnlockableItemType::Skin,
                        .ItemID = id};
    parameters->Title = "Mint";
    parameters->SkipRewardGiving = id == 5;  // it was bought elsewhere
    game.Show<DefaultCustomizationRewardPopup>(parameters);
    EXPECT_EQ(game.Words("Title"), "Mint");
    game.Press("Claim");
    game.WaitUntilItIsGone();
    EXPECT_EQ(UnlockCommonHelper::IsReceived(EUnlockableItemType::Skin, id), id == 4);
  }
}

TEST(RewardPopupsTest, ALootboxShowsWhatItMayHoldAndGivesOneOfIt) {
  RewardGame game;
  auto& offer = *EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(
      EDoubleRewardedAdButtonType::NotEnoughMoney);
  // The state is set directly, so the offer can be opened without watching anything first.
  offer.SetState(EDoubleRewardedAdButtonState::FirstAdActive);
  using Offer = NotEnoughMoneyLootboxRewardedPopupUI;
  game.Show<Offer>(New<Offer::Parameters>(100));
  game.Press("Info");
  game.WaitFor<LootboxInfoPopup>();
  // The chances are the weights as shares of their sum: 60, 30 and 10 of 100.
  EXPECT_EQ(game.Words("LootboxInfoPopup/Card"), "Coin Case 150 60 % Coins 250 30 % Coins 500 10 % Coins");
  game.Press("GotIt");
  game.WaitFor<Offer>();

  game.Won();
  Ref<Offer> popup = As<Offer>(The::UIController()->Popups().ActivePopup());
  // Calls what a finished ad would call, so no ad has to be played here.
  popup->lootboxDoubleRewardedAdButtonController->OnGiveAdRedward();
  popup = nullptr;
  game.WaitFor<LootboxRewardPopup>();
  // Find throws when there is no such object, which is how a missing button is checked.
  EXPECT_THROW(game.Find("LootboxRewardPopup/Double"), Error);
  offer.SetState(EDoubleRewardedAdButtonState::Disabled);
  // Read while the reward popup is still open and unclaimed: the draw is paid when the ad is over,
  // not when Claim is pressed.
  const int won = game.Won().first;
  EXPECT_TRUE(won == 150 || won == 250 || won == 500) << won;
  game.Kill();
  game.Start();
  game.WaitForLevel();
  // The stored balance already holds the prize. A prize lost with the game would make this
  // negative, and one paid again at the start would make it positive.
  EXPECT_EQ(game.Won().first, 0) << "it is his since the ad";
}

TEST(RewardPopupsTest, WhoHasPaidIsToldOfItHoweverThePopupCloses) {
  RewardGame game;
  // The part of the balance the popup's counter doesn't show yet. With 1150 owned and 1000 on the
  // counter it is 150.
  const auto missing = [&] {
    return The::PlayerProfile()->CurrencyAmount() - std::stoi(game.Words("LootboxRewardPopup/Counters"));
  };
  for (bool claims : {true, false}) {
    auto parameters = New<LootboxRewardPopup::Parameters>();
    parameters->RewardItems = {{.Amount = 150}};
    parameters->OverrideItemSource = ERewardItemSource::MoneyOfferLootbox;
    parameters->ShowDoubleRewardButton = false;
    // Pays before the popup is shown, so the popup only has to tell of it.
    parameters->GiveNow();
    game.Show<LootboxRewardPopup>(parameters);
    EXPECT_EQ(missing(), 150);
    The::PlayerProfile()->AddCurrency(20, ECurrencyIncomeSource::DebugMenu, -1);
    EXPECT_EQ(missing(), 150) << "what else comes is seen at once";
    game.Seconds(3.1);
    claims ? game.Press("Claim") : game.PressBack();
    // This must come before the wait for the popup to go, since missing() reads the counter from
    // the popup itself.
    game.WaitUntil([&] { return missing() == 0; }, "all is told");
    game.WaitUntilItIsGone();
  }
}

TEST(ServicePopupsTest, TheyLeadWhereTheySay) {
  RewardGame game;
  Ref<Object> listener = New<Object>();
  std::string told;
  game.Show<CloudSaveDataDownloadedPopupUI>(
      New<CloudSaveDataDownloadedPopupUI::Parameters>(Action<>{listener, [&] { told += "restart "; }}));
  game.Seconds(1);
  // Back must neither close this popup nor call the action: Restart can still be pressed a second
  // later, and "restart " is told just once.
  game.PressBack();
  game.Seconds(1);
  game.Press("Restart");
  game.WaitUntilItIsGone();
  EXPECT_EQ(told, "restart ");

  auto details = New<NotEnoughDetailsPopupUI::Parameters>();
  details->onGoToSpecialLevelsClicked = {listener, [&] { told += "missions "; }};
  game.Show<NotEnoughDetailsPopupUI>(details);
  game.Press("Missions");
  game.WaitUntilItIsGone();
  EXPECT_EQ(told, "restart missions ");

  auto& offer = *EDoubleRewardedAdButtonTypeExtensions::ResolveStateController(
      EDoubleRewardedAdButtonType::NotEnoughMoney);
  offer.SetState(EDoubleRewardedAdButtonState::SecondAdActive);
  The::UIController()->ShowNotEnoughMoneyRewardedPopup(21'740);
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
  const auto words = game.Get<Text>("NotEnoughMoneyRewardedPopupUI/Card/Words");
  EXPECT_EQ(TextFit::Of(*words).Fault(*words), "") << "the price of the dearest stage";
  // Switching the offer off closes its popup without a press.
  offer.SetState(EDoubleRewardedAdButtonState::Disabled);
  game.WaitUntilItIsGone();

  RedirectToItemReceivingUtils::RedirectToItemReceiving(EUnlockableItemType::Car, 30);  // the season
  game.Seconds(1);
  EXPECT_TRUE(The::UIController()->CurrentActiveScreenUI()->IsInputEnabled())
      << "a screen that isn't there takes nobody from where he is";
}

TEST(LootboxTest, ChancesAreWeights) {
  LootboxChest chest;
  // The amount equals the weight, so the amount drawn tells which entry it came from and can index
  // the counts.
  for (int chance : {1, 0, 3}) chest.rewardChancePairs.push_back({chance, {.Amount = chance}});
  int counts[4] = {};
  // A fixed seed gives the same 400 draws in every run.
  Random::Rules().Seed(5);
  for (int i = 0; i < 400; ++i) ++counts[chest.RollLootbox().Amount];
  EXPECT_EQ(counts[0], 0);
  // Weight 1 of a total of 4 gives about 400 / 4 = 100 draws.
  EXPECT_NEAR(counts[1], 100, 30);
  for (RewardChancePair& pair : chest.rewardChancePairs) pair.chance = 0;
  EXPECT_EQ(chest.RollLootbox().Amount, 3) << "the last one, when none can be drawn";
  chest.rewardChancePairs.clear();
  // An empty chest has no last entry to fall back on, so it throws.
  EXPECT_THROW(chest.RollLootbox(), StateError);
}
