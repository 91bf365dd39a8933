// What the player sees and presses in a season.
#include <gtest/gtest.h>

#include "Sources/game/Bundles/UI/ContentUpdatePopup.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/DefaultMonthlyEventPopupEventCurrencyOffer.h"
#include "Sources/game/MonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupEventCurrencyOfferLootbox.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventCurrencyAnimator.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupDoubleTokens.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupMain.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupSeasonOver.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventPopupWithTimer.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventRewardPopups.h"
#include "Sources/game/MonthlyEvent/UI/MonthlyEventStepRewardScreenFlow.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayedLevels.h"
#include "Sources/game/PlayerProfile/UnlockedItemData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/Popups/BuyUnlockablePopupUI.h"
#include "Sources/game/Screens/RewardsPopups/LootboxInfoPopup.h"
#include "Sources/game/Screens/RewardsPopups/LootboxRewardPopup.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Store/UI/StoreScreenWithOffersUI.h"
#include "engine/ui/Canvas.h"
#include "tests/Sources/game/MonthlyEvent/SeasonGame.h"

using namespace engine;
using namespace Ortavia::Velodash;
using namespace Ortavia::Velodash::MonthlyEvent;

TEST(SeasonWindowsTest, DoubleTokensAreOfferedOnceADay) {
  SeasonGame game;
  // Looks the button up each time, because it comes and goes during the test.
  const auto button = [] { return Scene::FindObject("LeftOffers/DoubleTokensButton"); };
  game.Seconds(1);
  EXPECT_FALSE(button()) << "who doesn't know the season yet";
  // 70 tokens carry the player over several steps, after which the button may appear.
  game.PickUp(10 + 12 + 14 + 16 + 18);
  game.WaitUntil([&] { return bool(button()); }, "the button");
  game.Look("DoubleTokensButton");

  // The profile is a copy, so a change counts only once it is set again.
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
  // Longer than the 5.5 seconds in which the button came back above, so one that was about to
  // return would be seen.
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
  // Counts arrivals: with a picture it is called once for each token that flies.
  const Action<> count = {animator, [&] { ++delivered; }};
  game.Frames(1);
  animator->PlayCurrency(3, count);  // it waits for its picture
  game.Seconds(2);
  EXPECT_EQ(delivered, 3);
  // The three icons stay below the animator after their flight, which lets the next one use them
  // again.
  const auto icons = place->transform().Children();
  ASSERT_EQ(icons.size(), 3u);
  EXPECT_EQ(icons[0]->Name(), "December");
  EXPECT_EQ(icons[0]->transform().LocalScale(), Vec3(0.5f));
  animator->PlayCurrency(2, count);
  // Two more arrive, 5 in all, and no fourth icon is made.
  game.Seconds(2);
  EXPECT_EQ(delivered, 5);
  EXPECT_EQ(place->transform().Children().size(), 3u) << "those that rest fly again";

  animator->slotType = MonthlyEventSeasonSkin::SlotType::Banner;  // which no season has
  // Raised by hand so that the animator looks for a picture for its new slot.
  The::MonthlyEventService()->OnCurrentEventChanged()();
  animator->PlayCurrency(3, count);
  // Without a picture the call comes back at once and only once, not three times: 5 becomes 6 with
  // no frame in between. Code that waits for tokens to land can therefore go on.
  EXPECT_EQ(delivered, 6) << "whoever waits is released";
  EXPECT_NE(game.TakeLog().find("Icon not loaded"), std::string::npos);
  // The test made this canvas itself, so it also takes it away.
  DestroyNow(canvas);
}

// ---- The way ----

namespace {

/// Its window at the start screen.
void OpenWay(SeasonGame& game, const DefaultMonthlyEvent::Step& step = nullptr) {
  // Tests come out at the start screen named here when they go back. The two seconds after the
  // screen has come let it settle before anything is pressed.
  MonthlyEventPopupMain::Open(game.Season(), "StartScreenUI", step);
  game.WaitForScreen<MonthlyEventPopupMain>();
  game.Seconds(2);
}

}  // namespace

TEST(SeasonWindowsTest, TheWayLeadsToItsPrizes) {
  SeasonGame game;
  // Steps 1 and 2 take 10 and 12, and 5 tokens remain for step 3, which is then the current one.
  game.PickUp(10 + 12 + 5);
  OpenWay(game);
  game.Look("SeasonWay");
  game.Press("Info");
  game.Seconds(1);
  game.Look("SeasonAnnouncement");
  game.Press("MonthlyEventPopupAnnouncement/Go");
  game.WaitUntilNoPopupIsThere();
  game.Press("Progress");
  game.Seconds(0.6);
  game.Look("SeasonProgressHint");
  game.Press("ClaimTip/Bubble");
  game.WaitForPopup<MonthlyEventPopupConsumablesReward>();
  game.Seconds(3.2);
  game.Look("SeasonReward");
  game.Press("MonthlyEventPopupConsumablesReward/Claim");
  game.WaitUntilNoPopupIsThere();
  EXPECT_EQ(game.Season()->Steps()[2]->State(), DefaultMonthlyEventStepState::Completed);
  game.Seconds(1);
  // Pressed twice in this test: without money it leads to an offer of money, with enough it leads
  // to the purchase.
  game.Press("Line/Skip");
  game.Seconds(1);
  game.Look("SeasonSkipNoMoney");
  game.Press("MonthlyEventPopupMoneyOffer/Later");
  game.WaitUntilNoPopupIsThere();
  game.GiveMoney(20'000);
  game.Press("Line/Skip");
  game.Seconds(1);
  game.Look("SeasonSkip");
  game.Press("MonthlyEventUnlockNextStepPopup/Buy");
  // Buying moves the current step from 3 to 4; the rest of the test only needs the way to have
  // followed.
  game.WaitUntil([&] { return game.Season()->CurrentStep()->StepIndex() == 4; }, "the next step");
  game.Seconds(1.5);
  game.Look("SeasonWaySkipped");
}

TEST(SeasonWindowsTest, WhoEndsTheGameBeforeAnOpenPrizeHasItOnce) {
  SeasonGame game;
  const auto nitro = [] {
    return The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro);
  };
  game.PickUp(10);
  const int before = nitro();
  // Not awaited, because the popup is still open when the game ends and nobody would finish the
  // task.
  MonthlyEventStepRewardScreenFlow::ShowAndAwaitAsync(game.Season()->Steps()[1], OpenType::Manual).Forget();
  game.WaitForPopup<MonthlyEventPopupConsumablesReward>();
  game.Restart();
  // The 2 charges are there although Claim wasn't pressed, and the step is completed, so it can't
  // give them a second time.
  EXPECT_EQ(nitro(), before + 2);
  EXPECT_EQ(game.Season()->Steps()[1]->State(), DefaultMonthlyEventStepState::Completed);
}

/// What stands in its row.
static Ref<SceneObject> AtStep(int index, std::string_view part) {
  // Rows without a step item are passed over and don't use up the index, since the count goes down
  // only after an item is found. The way has to be open and the part has to exist in the row; an
  // index past the last item gives null.
  for (const auto& row : Scene::FindObject("Steps/Content")->transform().Children()) {
    const auto item = row->Get<MonthlyEventStepItem>();
    if (item && index-- == 0) return &item->transform().FindBelow(part)->sceneObject();
  }
  return nullptr;
}

TEST(SeasonWindowsTest, TheCarWaitsAtTheLastStep) {
  SeasonGame game;
  // Enough for the twenty steps after the first, which cost 580 together, so the car can be taken.
  game.PickUp(600);
  OpenWay(game, game.Season()->Steps()[20]);
  game.Look("SeasonWayEnd");
  game.Press(AtStep(20, "Info"));
  game.Seconds(0.6);
  game.Look("SeasonCarTip");
  EXPECT_EQ(game.Words("CarTip/View/CarName"), "Tinsel");
  // A chest that hasn't been opened shows what it may hold; this only looks and takes nothing.
  game.Press(AtStep(18, "Info"));
  game.WaitForPopup<LootboxInfoPopup>();
  game.Seconds(0.5);
  game.Look("SeasonLootboxInfo");
  game.PressBack();
  game.WaitUntilNoPopupIsThere();
  game.Press(AtStep(20, "Cell"));
  game.WaitForPopup<MonthlyEventPopupCustomizationReward>();
  game.Seconds(1);
  game.Look("SeasonCarWon");
  game.Press("MonthlyEventPopupCustomizationReward/Claim");
  game.WaitUntilNoPopupIsThere();
  EXPECT_TRUE(The::PlayerProfile()->GetUnlockedItemData(EUnlockableItemType::Car).IsReceived(62));
  // The chest of step 18 is opened after the car of step 20: reached steps may be collected in any
  // order.
  game.Press(AtStep(18, "Cell"));
  game.WaitForPopup<LootboxRewardPopup>();
  game.Seconds(3.5);
  game.Look("SeasonLootbox");
}

TEST(SeasonWindowsTest, SeasonCoinsLeadToTheStoreAndBack) {
  SeasonGame game;
  OpenWay(game);
  game.Press(AtStep(2, "Shop"));
  game.WaitForScreen<StoreScreenWithOffersUI>();
  EXPECT_TRUE(Scene::FindObject("Offers/Season"));
  // Back returns to the way, because the store was entered from there. From the way, Back then
  // leads to the start screen.
  game.Press("StoreScreenWithOffersUI/Back");
  game.WaitForScreen<MonthlyEventPopupMain>();
  game.Seconds(1);
  // The way has to be complete after its return, with its progress and with rows down to the last
  // step.
  EXPECT_EQ(game.Words("Progress/Amount"), "0/10");
  EXPECT_TRUE(AtStep(20, "Cell"));
  game.Press("MonthlyEventPopupMain/Back");
  game.WaitForScreen<StartScreenUI>();
}

TEST(SeasonWindowsTest, ARewardIsGivenOnce) {
  SeasonGame game;
  const auto nitro = [] {
    return The::PlayerProfile()->BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro);
  };
  const int before = nitro();
  OpenWay(game);
  // Both calls come without a frame between them, as with a quick double press. The second must
  // neither open nor queue another popup.
  for (int clicks = 0; clicks < 2; ++clicks)
    AtStep(0, "Cell")->GetInParents<MonthlyEventStepItem>()->ShowRewardScreen();
  game.WaitForPopup<MonthlyEventPopupConsumablesReward>();
  EXPECT_FALSE(The::UIController()->Popups().IsAnyPopupInQueue());
  game.Restart();  // who ends the game has it
  // 3 charges and not 6: the restart doesn't repeat what the open popup had already given.
  EXPECT_EQ(nitro(), before + 3);
  EXPECT_EQ(game.Season()->Steps()[0]->State(), DefaultMonthlyEventStepState::Completed);
}

// ---- What comes by itself ----

static void ComeToLobby() { The::ViewTriggerService()->Trigger(EViewTrigger::ReturnToLobby); }

TEST(SeasonWindowsTest, ASeasonIsAnnouncedOnce) {
  SeasonGame game("MonthlyEventPopupAnnouncement");
  ComeToLobby();
  game.WaitForPopup<MonthlyEventPopupAnnouncement>();
  game.Press("MonthlyEventPopupAnnouncement/Go");
  game.WaitUntilNoPopupIsThere();
  // Whether the announcement was shown has to be saved; the two seconds below give a second one
  // time to come.
  game.Restart();
  ComeToLobby();
  game.Seconds(2);
  EXPECT_FALSE(game.IsPopupShown<MonthlyEventPopupAnnouncement>());
}

TEST(SeasonWindowsTest, TheLastStepGivesAgainAndAgain) {
  SeasonGame game("LootboxRewardPopup");
  const auto& last = game.Season()->Steps().back();
  // Otherwise the announcement could come to the lobby ahead of the rewards.
  game.Season()->SetAnnouncementShown(true);
  // Twenty steps that cost 29 on average take 580, the repeated last step takes 120, and 130
  // remain, enough for it once more.
  game.PickUp(20 * 29 + 120 + 130);
  EXPECT_EQ(game.Season()->AcquiredTokens(), 130);
  ComeToLobby();
  // The first claim takes 120 of the 130 and leaves 10, with the next reward ready at once. The
  // second claim takes nothing more, so 10 stay and the loop ends before the tip is pressed again.
  for (int left : {10, 10}) {
    game.WaitForPopup<MonthlyEventPopupConsumablesReward>();
    EXPECT_TRUE(game.IsPopupShown<MonthlyEventPopupConsumablesReward>());
    game.Seconds(3.2);
    game.Press("MonthlyEventPopupConsumablesReward/Claim");
    game.WaitUntilNoPopupIsThere();
    EXPECT_EQ(game.Season()->AcquiredTokens(), left);
    if (!last->CanCollect()) break;
    game.Press("ClaimTip/Bubble");
  }
  EXPECT_TRUE(last->IsLocked());
  game.WaitForScreen<MonthlyEventPopupMain>();
}

TEST(SeasonWindowsTest, OffersAreToldEveryFewLevels) {
  SeasonGame game("MonthlyEventPopupOffersAds");
  // Sets the finished levels to one less than the given one, comes to the lobby and tells whether
  // the popup came. If it did, the way through the store ends at the start screen, so the next
  // level begins from the same place.
  const auto comesAt = [&](int level) {
    The::PlayedLevels()->SetCompletedLevelsCount(level - 1);
    ComeToLobby();
    game.Seconds(1.5);
    if (!game.IsPopupShown<MonthlyEventPopupOffersAds>()) return false;
    game.Look("SeasonOffersAds");
    game.Press("MonthlyEventPopupOffersAds/Go");
    game.WaitForScreen<StoreScreenWithOffersUI>();
    game.Seconds(1);
    EXPECT_TRUE(Scene::FindObject("Offers/Season"));
    game.Press("StoreScreenWithOffersUI/Back");
    game.WaitForScreen<StartScreenUI>();
    return true;
  };
  // Levels count from where the season began for this player, not from the first level of the
  // game.
  const int start = game.Season()->EventStartedAtLevel();
  std::string came;
  // 20 is the first level that brings it. 19 is too early and 21 and 39 lie between, while 40
  // would be due but falls on the same day.
  for (int level : {19, 20, 21, 39, 40}) came += comesAt(start + level) ? std::to_string(level) + " " : "";
  EXPECT_EQ(came, "20 ") << "and only once a day";
}

TEST(SeasonWindowsTest, TheOffersOpenOnTheLastDay) {
  SeasonGame game("StoreScreenWithOffersUI");
  ComeToLobby();
  game.Seconds(1);
  EXPECT_FALSE(The::UIController()->IsOnScreen<StoreScreenWithOffersUI>());
  // Changes the running season's own configuration, so that less than a day is left. Nothing came
  // at the lobby before this.
  game.Season()->Config()->endDate = (Time::UtcNow() + TimeSpan::FromHours(23)).ToText("yyyy-MM-dd HH:mm");
  The::ViewTriggerService()->Trigger(EViewTrigger::RaceFinish);  // before it each day has its own
  game.WaitForScreen<StoreScreenWithOffersUI>();
  game.Seconds(1);
  EXPECT_TRUE(Scene::FindObject("Offers/Season"));
  game.Press("StoreScreenWithOffersUI/Back");
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(0.5);
  // It is noted that the offers have opened by themselves.
  EXPECT_TRUE(game.Season()->OffersScreenWasShown());
}

// ---- The end ----

TEST(SeasonWindowsTest, ItsScreenGoesWhenTheSeasonIsOver) {
  SeasonGame game;
  // Reaches step 1 and leaves its reward unclaimed; without one the season would have nothing to
  // wait for.
  game.PickUp(10);
  OpenWay(game);
  game.Season()->Config()->endDate = "2001-01-01 00:00";
  // No update is asked for here: the open screen has to notice the new end by itself.
  game.WaitForScreen<StartScreenUI>();
  game.WaitUntil([&] { return !The::MonthlyEventService()->PendingForClaimEvents().empty(); }, "its prizes");
}

TEST(SeasonWindowsTest, TheLastRewardsComeTogether) {
  SeasonGame game("MonthlyEventPopupSeasonOver");
  const auto season = game.Season();
  // Two steps of 100 each make the 200 on the window. The rewards are changed before the tokens
  // come, so they are in place when the steps are reached.
  for (size_t i : {1u, 2u}) season->Config()->stepsConfigs.data[i].rewardConfig = {.amount = 100};
  // There is no chest of this size, so the reward can't be opened. It must not hold up the others.
  season->Config()->stepsConfigs.data[3].rewardConfig = {
      .monthlyEventRewardType = DefaultMonthlyEventRewardType::LootBox, .chestSize = LootboxChestSize::Money};
  // Collected beforehand, so that the first step's reward isn't part of the sums below.
  season->Steps()[0]->TryCollect();
  game.PickUp(10 + 12 + 14);
  game.GiveSeasonCoins(7);
  season->Config()->endDate = "2001-01-01 00:00";
  The::MonthlyEventService()->ForceUpdate();
  EXPECT_FALSE(game.Season());
  ComeToLobby();
  // A second popup for the same season, next to the one that the lobby brings. Its parameters are
  // kept to learn when it has gone.
  auto again = New<MonthlyEventPopupSeasonOver::Parameters>();  // the player has pressed the widget, too
  again->MonthlyEvent = season;
  The::UIController()->ShowPopup<MonthlyEventPopupSeasonOver>(EPopupShowingContexts::All, again);
  game.WaitForPopup<MonthlyEventPopupSeasonOver>();
  game.Seconds(1);
  game.Look("SeasonOver");
  EXPECT_EQ(game.Words("Prizes"), "200");
  EXPECT_EQ(game.Words("Change"), "7 70");
  const int before = The::PlayerProfile()->CurrencyAmount();
  // Called at each save while the rewards are given. A gain of 200 or 70 alone would mean that a
  // game ended at that moment loses the rest. The amount is captured by value, since the handler
  // may outlast this scope.
  Preferences::Saving() += {again, [before] {
                              const int more = The::PlayerProfile()->CurrencyAmount() - before;
                              EXPECT_TRUE(more == 0 || more == 270) << "all is saved together";
                            }};
  game.Press("Take");
  game.WaitUntil([&] { return again->Gone.Done(); }, "the second one has nothing to give");
  game.WaitUntilNoPopupIsThere();
  // 200 from the two steps and 70 for the 7 coins, given once although two popups were asked for.
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), before + 200 + 70);
  EXPECT_EQ(The::PlayerProfile()->MonthlyEventCurrency(), 0);
  EXPECT_TRUE(The::MonthlyEventService()->PendingForClaimEvents().empty());
  EXPECT_NE(game.TakeLog().find("No lootbox chest found"), std::string::npos) << "that keeps nobody";
}

// ---- In the store ----

TEST(SeasonWindowsTest, TheStoreSellsItsGoods) {
  SeasonGame game;
  // Counted before the last offer is switched off, so the store has to show one less.
  const size_t goodsOfSeason = game.Season()->GetOfferCards().size();
  game.Season()->Config()->contentOffers.data.back().enabled = false;
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers);
  game.WaitForScreen<StoreScreenWithOffersUI>();
  EXPECT_TRUE(game.Season()->IsOffersWasShown());
  game.Seconds(1);
  game.Look("SeasonStoreHint");
  game.Press("StoreTab");
  game.Seconds(1);
  game.Look("SeasonStoreRegular");
  game.Press("OffersTab");
  game.Seconds(1);

  // A deal for an ad, and one for money.
  game.Press("Deals/Deal");
  // A deal may bring just enough for a step and leave 0 tokens, so a later step counts as a sign
  // as well.
  game.WaitUntil(
      [&] { return game.Season()->AcquiredTokens() > 0 || game.Season()->CurrentStep()->StepIndex() > 1; },
      "tokens", 60);
  const auto deals = game.Season()->GetLimitedDeals();
  EXPECT_TRUE(deals[0].isPurchased);
  EXPECT_FALSE(deals[2].isPurchased);
  // Exactly the price, so that a balance of 0 afterwards proves it was paid once.
  game.GiveMoney(deals[2].price);
  game.Press(Scene::FindObject("Deals")->transform().Children()[2]);
  // Asked again, because the list above is a copy from before the purchase.
  EXPECT_TRUE(game.Season()->GetLimitedDeals()[2].isPurchased);
  EXPECT_EQ(The::PlayerProfile()->CurrencyAmount(), 0);

  // An item for season coins, with its stars.
  game.GiveSeasonCoins(80);
  const auto goods = Scene::FindObject("Goods")->transform().Children();
  EXPECT_EQ(goods.size(), goodsOfSeason - 1);
  game.Press(goods[1]);
  game.Seconds(1);
  game.Look("SeasonStoreBuy");
  game.Press("BuyUnlockablePopupUI/Buy");
  game.WaitUntilNoPopupIsThere();
  EXPECT_EQ(The::PlayerProfile()->MonthlyEventCurrency(), 0);
  EXPECT_EQ(game.Season()->GetCurrentStarMultiplier(), 3);
  game.Seconds(1);
  game.Look("SeasonStore");

  // The car leads to its step, and the way back to the offers.
  game.Press(goods[0]);
  game.WaitForScreen<MonthlyEventPopupMain>();
  game.Seconds(2.2);
  game.Look("SeasonCar");
  // The way was opened from the store this time, so Back leads there and not to the start screen.
  game.Press("MonthlyEventPopupMain/Back");
  game.WaitForScreen<StoreScreenWithOffersUI>();
  game.Seconds(1);
  EXPECT_TRUE(Scene::FindObject("Goods"));
}

TEST(SeasonWindowsTest, TheStoreIsNewUntilThePlayerHasBeenThere) {
  SeasonGame game;
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  EXPECT_TRUE(Scene::FindObject("Row/Store/Sticker"));
  game.Press("Row/Store");
  game.WaitForScreen<StoreScreenWithOffersUI>();
  game.Seconds(1);
  // Being in the store isn't the same as having looked at each deal: some still count as new,
  // while the sticker at the start screen goes after the first visit.
  EXPECT_GT(The::MonthlyEventService()->NewLimitedDealsCount(), 0) << "its tab says so";
  game.PressBack();
  game.WaitForScreen<StartScreenUI>();
  EXPECT_FALSE(Scene::FindObject("Row/Store/Sticker"));
}

TEST(SeasonWindowsTest, TheStoreClosesItsOffersWithTheSeason) {
  SeasonGame game;
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers);
  game.WaitForScreen<StoreScreenWithOffersUI>();
  game.Seconds(1);
  game.Season()->Config()->endDate = "2001-01-01 00:00";
  // The season ends while its goods are on the screen. They have to go at once, and pressing the
  // tab must not bring them back.
  The::MonthlyEventService()->ForceUpdate();
  game.Seconds(1);
  EXPECT_FALSE(Scene::FindObject("Goods"));
  game.Press("OffersTab");
  EXPECT_FALSE(Scene::FindObject("Goods"));
  // The rest of the store stays: its regular goods can still be pressed.
  game.Press("SoftSmall/Price");
}

TEST(SeasonWindowsTest, TheGarageSellsPaintForSeasonCoins) {
  constexpr int sunset = 16;
  SeasonGame game;
  const auto isVeiled = [] { return bool(Scene::FindObject("Plates/BuySeason/Veil")); };
  The::UIController()->ChangeScreenUIToGarage(nullptr);
  game.Press("Tabs/Row/PaintTab");
  game.Press("ForTokens  Skin 16");
  game.WaitUntil(isVeiled, "it is too dear");
  game.Look("SeasonPaint");
  // The veil doesn't block the button. The purchase can be tried, and for lack of coins it leads
  // to the offer of a chest.
  game.Press("Plates/BuySeason");
  game.WaitForPopup<BuyUnlockablePopupUI>();
  game.Press("BuyUnlockablePopupUI/Buy");
  game.WaitForPopup<MonthlyEventPopupEventCurrencyOfferLootbox>()->Close();
  game.WaitUntilNoPopupIsThere();
  EXPECT_FALSE(UnlockCommonHelper::IsReceived(EUnlockableItemType::Skin, sunset));

  // Exactly the price of the paint: the veil goes without the screen being opened again, and
  // nothing is left after the purchase.
  game.GiveSeasonCoins(80);
  game.WaitUntil([&] { return !isVeiled(); }, "he can pay");
  game.Press("Plates/BuySeason");
  game.WaitForPopup<BuyUnlockablePopupUI>();
  game.Press("BuyUnlockablePopupUI/Buy");
  game.WaitUntilNoPopupIsThere();
  EXPECT_TRUE(UnlockCommonHelper::IsReceived(EUnlockableItemType::Skin, sunset));
  EXPECT_EQ(The::PlayerProfile()->MonthlyEventCurrency(), 0);
}

TEST(SeasonWindowsTest, WhoLacksSeasonCoinsIsHelped) {
  SeasonGame game;
  // Reports a failed purchase for 120 coins without one having been tried; the report alone has to
  // bring the help.
  const auto lack = [] {
    The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::Supply,
                                                 ECurrencyType::MonthlyEventCurrency, 120);
  };
  lack();
  game.WaitForPopup<MonthlyEventPopupEventCurrencyOfferLootbox>();
  game.Seconds(1);
  game.Look("SeasonCoinsLootbox");
  game.Press("MonthlyEventPopupEventCurrencyOfferLootbox/Watch");
  game.WaitForPopup<LootboxRewardPopup>();
  const int won = The::PlayerProfile()->MonthlyEventCurrency();
  EXPECT_GT(won, 0) << "the ad is watched, whatever becomes of the game now";
  EXPECT_EQ(game.Words("LootboxRewardPopup/Counters"), "0") << "but he sees it come when he claims it";
  game.Seconds(3.5);
  game.Look("SeasonCoinsLootboxOpen");
  game.Press("LootboxRewardPopup/Claim");
  game.WaitForPopup<MonthlyEventPopupEventCurrencyOfferLootbox>();
  // Claiming only shows the coins, which were credited when the chest opened. The offer then comes
  // back with what is still lacking of the 120.
  EXPECT_EQ(The::PlayerProfile()->MonthlyEventCurrency(), won);
  EXPECT_EQ(game.Words("Missing/Amount"), std::to_string(120 - won));
  game.Press("MonthlyEventPopupEventCurrencyOfferLootbox/Close");
  game.WaitUntilNoPopupIsThere();
}

TEST(SeasonWindowsTest, AnAdBringsSeasonCoinsOnceARace) {
  SeasonGame game;
  // With chests switched off, the plain offer of coins takes their place.
  BankOf<MonthlyEventsBank>()->data.isLootboxEnabled = false;
  // Raises the failed purchase and waits for the popup, so each call starts with none open.
  const auto lack = [&](int coins) {
    The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::Supply,
                                                 ECurrencyType::MonthlyEventCurrency, coins);
    game.WaitForPopup<DefaultMonthlyEventPopupEventCurrencyOffer>();
  };
  const auto offer = [] { return Scene::FindObject("DefaultMonthlyEventPopupEventCurrencyOffer/Watch"); };
  lack(120);
  game.Seconds(1);
  game.Look("SeasonCoinsOffer");
  game.Press(offer());
  game.WaitUntil([] { return The::PlayerProfile()->MonthlyEventCurrency() == 50; }, "the coins", 60);
  game.Seconds(1.5);
  game.Look("SeasonCoinsOfferTaken");
  // The ad brought 50, so the window now speaks of the 70 that are still lacking of 120.
  EXPECT_NE(game.Words("Content/Words").find("70"), std::string::npos);
  EXPECT_FALSE(offer());
  game.Press("DefaultMonthlyEventPopupEventCurrencyOffer/Close");
  game.WaitUntilNoPopupIsThere();
  lack(120);
  // The popup comes again in the same race, but without its ad.
  EXPECT_FALSE(offer());
  game.Press("DefaultMonthlyEventPopupEventCurrencyOffer/Close");
  game.WaitUntilNoPopupIsThere();
  // A finished level makes the ad available again. With doubled coins it brings 100, and 50 and
  // 100 make 150.
  The::LevelEvents()->LevelCompleted.Invoke(true);
  game.Season()->ActivateX2SeasonalCurrency();
  lack(120);
  game.Seconds(1);
  game.Press(offer());
  game.WaitUntil([] { return The::PlayerProfile()->MonthlyEventCurrency() == 150; }, "twice as many", 60);
}

TEST(SeasonWindowsTest, OffersWaitForTheSeasonsContent) {
  SeasonGame game;
  // Puts the season back to waiting for its content, so the store shows the update popup and no
  // goods.
  game.Season()->WaitForContent();
  The::UIController()->ChangeScreenUIToStore(StoreScreenTab::Offers);
  game.WaitForPopup<ContentUpdatePopup>();
  game.Seconds(0.5);
  game.Look("SeasonContent");
  EXPECT_FALSE(Scene::FindObject("Goods"));
  // The player may leave the popup while the content is still on its way.
  game.PressBack();
  game.WaitUntilNoPopupIsThere();
  game.Seconds(1);
  game.Look("SeasonContentAfter");
}
