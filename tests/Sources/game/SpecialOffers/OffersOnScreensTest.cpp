// Offers as the player meets them: buttons in the corners, popups, help when money is short.
#include <gtest/gtest.h>

#include "Sources/Analytics/AnalyticPlayerProfile.h"
#include "Sources/Common/Network/OwnBackend.h"
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Ads/AdsController.h"
#include "Sources/game/DailyQuests/UI/DailyQuestsAnnouncePopupUI.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/Screens/CarUnlockScreenUI.h"
#include "Sources/game/Screens/RewardsPopups/DefaultConsumablesRewardPopup.h"
#include "Sources/game/Screens/StartScreenUI.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlot.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferPopupUI.h"
#include "Sources/game/SpecialOffers/UI/SpecialOfferView.h"
#include "Sources/game/Startup/GameRestartUtility.h"
#include "Sources/game/Store/UI/NotEnoughMoneyPopupUI.h"
#include "Sources/game/Store/UI/NotEnoughMoneyRewardedPopupUI.h"
#include "Sources/game/Store/UI/StoreScreenUI.h"
#include "engine/sdk/StandIns.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "tests/Sources/game/Race/RaceGame.h"
#include "tests/support/RunFrames.h"

using namespace engine;
using namespace Ortavia::Velodash;
using sdk::StandInAds;
using sdk::StandIns;
using enum EOfferButtonScreenSlotTypes;

namespace {

/// An offer that is switched on and off by hand.
struct TestOffer final : Object, IOfferDisplayableInOfferScreenSlot {
  TestOffer(int priority, EOfferButtonScreenSlotTypes places) : priority(priority), places(places) {}
  // The flag changes before the event is raised, so a listener that asks IsActive gets the new
  // answer. The event is raised even if the value was the same before.
  void SetActive(bool value) {
    active = value;
    (active ? enabled : disabled)(this);
  }
  Changed& OnEnabled() override { return enabled; }
  Changed& OnDisabled() override { return disabled; }
  EOfferButtonScreenSlotTypes ScreenSlotTypes() const override { return places; }
  bool IsActive() const override { return active; }
  int Priority() const override { return priority; }
  AssetRef<SceneObject> OfferSlotButtonAssetReference() const override {
    return AssetRef<SceneObject>("UI/Offers/HelpButton");
  }
  Ref<OfferScreenSlotButtonParameters> GetOfferScreenSlotButtonParameters() override {
    // Counts each request for a button's parameters, which the tests take as a button made. It
    // never goes down, so a button that is needlessly made anew shows up here although the number
    // on screen is right.
    ++buttonsMade;
    return New<OfferScreenSlotButtonParameters>();
  }

  const int priority;
  const EOfferButtonScreenSlotTypes places;
  // Running from the start, so registering it is enough to get a button.
  bool active = true;
  int buttonsMade = 0;
  Changed enabled, disabled;
};

// Slots are built by hand on a canvas of their own inside a running game, while the offers are
// registered with the game's real slots manager. Frames have to pass after each change before
// buttons are counted.
class SlotsTest : public testing::Test {
 protected:
  SlotsTest() {
    canvas->Add<Canvas>();
    // The gap matters to the test of empty slots: one that still took part in the layout would add
    // to the height through the spacing even without a button.
    list->Add<ListLayout>()->spacing = 50;
    list->transform().SetParent(&canvas->transform());
  }
  ~SlotsTest() override {
    // The manager belongs to the game and knows the offers, so they are taken back here, while
    // both the game and the list of offers still exist.
    for (const auto& offer : offers) The::OfferButtonScreenSlotsManager()->UnregisterScreenSlotOffer(offer);
  }
  // Makes a slot of either class, complete before it first becomes active.
  template <class Slot>
  Ref<Slot> Make(EOfferButtonScreenSlotTypes type) {
    auto object = SceneObject::MakeRect("Slot");
    // Kept inactive while the component is added and its fields are set. Otherwise the slot would
    // come to life with a default type and, for a stack, without a container.
    object->SetActive(false);
    object->transform().SetParent(&list->transform());
    object->Add<LayoutElement>();
    auto slot = object->Add<Slot>();
    slot->slotType = type;
    // Only the stack has a container, and for any other class the assignment isn't even compiled.
    if constexpr (std::is_same_v<Slot, StackOfferButtonScreenSlot>)
      slot->buttonsContainer = &object->transform();
    object->SetActive(true);
    return slot;
  }
  // Each offer is kept in offers, which is what the destructor goes through to unregister them.
  Ref<TestOffer> Offer(int priority, EOfferButtonScreenSlotTypes places = CarPurchaseScreen) {
    offers.push_back(New<TestOffer>(priority, places));
    The::OfferButtonScreenSlotsManager()->RegisterScreenSlotOffer(offers.back());
    return offers.back();
  }
  // A button is a direct child of its slot, so the children are the buttons; nothing else may be
  // put below a slot in these tests.
  static size_t Buttons(const Component& slot) { return slot.transform().Children().size(); }

  // The game comes first among the members because the scene objects after it are made in the
  // running game.
  RaceGame game{{}};
  Ref<SceneObject> canvas = SceneObject::MakeRect("TestCanvas"), list = SceneObject::MakeRect("List");
  std::vector<Ref<TestOffer>> offers;
};

}  // namespace

TEST_F(SlotsTest, APlainSlotShowsTheLowerPriorityAndAStackShowsAll) {
  auto plain = Make<OfferButtonScreenSlot>(CarPurchaseScreen);
  auto stack = Make<StackOfferButtonScreenSlot>(Garage_RightDown);
  // Both offers fit both slots, so the only difference is how a slot chooses.
  auto high = Offer(9, CarPurchaseScreen | Garage_RightDown),
       low = Offer(2, CarPurchaseScreen | Garage_RightDown);
  game.Frames(3);
  EXPECT_EQ(Buttons(*plain), 1u);
  EXPECT_EQ(Buttons(*stack), 2u);
  // The higher number has one button, in the stack. The lower one has two, as it also wins the
  // plain slot.
  EXPECT_EQ(high->buttonsMade, 1);
  EXPECT_EQ(low->buttonsMade, 2);

  low->SetActive(false);
  game.Frames(3);
  // One for the stack and now one for the plain slot. A stack that rebuilt what remained would
  // have made it 3.
  EXPECT_EQ(high->buttonsMade, 2) << "the plain slot is free for it";
  EXPECT_EQ(Buttons(*stack), 1u);
}

TEST_F(SlotsTest, AnOfferHasOnePlaceOnEachScreen) {
  auto first = Make<OfferButtonScreenSlot>(CarUpgradeScreen_RightUp);
  auto second = Make<OfferButtonScreenSlot>(CarUpgradeScreen_RightDown);
  auto other = Make<OfferButtonScreenSlot>(CarPurchaseScreen);
  // Two of the three places are on the same upgrade screen, so only the first slot there gets a
  // button. The purchase screen is another screen and gets its own.
  Offer(1, CarUpgradeScreen_RightUp | CarUpgradeScreen_RightDown | CarPurchaseScreen);
  game.Frames(3);
  EXPECT_EQ(Buttons(*first), 1u);
  EXPECT_EQ(Buttons(*second), 0u);
  EXPECT_EQ(Buttons(*other), 1u);
}

TEST_F(SlotsTest, AnEmptySlotTakesNoPlaceInAList) {
  Make<OfferButtonScreenSlot>(CarUpgradeScreen_RightUp);
  Make<OfferButtonScreenSlot>(CarPurchaseScreen);
  game.Frames(2);
  // Two slots without buttons must leave nothing, not even the gap between them.
  EXPECT_EQ(Layout::PreferredHeight(*list), 0);
  auto offer = Offer(1);
  game.Frames(3);
  EXPECT_GT(Layout::PreferredHeight(*list), 0);
  // The slot has to give its space back as well, not only take none at first.
  offer->SetActive(false);
  game.Frames(2);
  EXPECT_EQ(Layout::PreferredHeight(*list), 0);
}

TEST_F(SlotsTest, WhoeverComesBackHasNoButtonOfAnOfferThatEndedMeanwhile) {
  auto slot = Make<OfferButtonScreenSlot>(CarPurchaseScreen);
  auto offer = Offer(1);
  game.Frames(3);
  slot->sceneObject().SetActive(false);
  // The offer ends while the slot is off, so the slot can't take its button away at that moment
  // and has to make up for it when it becomes active again.
  offer->SetActive(false);
  game.Frames(2);
  slot->sceneObject().SetActive(true);
  game.Frames(2);
  EXPECT_EQ(Buttons(*slot), 0u);
}

TEST_F(SlotsTest, AnOldSlotThatLeavesLateTakesNothingFromTheNewOne) {
  auto old = Make<OfferButtonScreenSlot>(CarPurchaseScreen),
       latest = Make<OfferButtonScreenSlot>(CarPurchaseScreen);
  // Both slots have the same type and the newer one already holds the place. The older one's
  // departure must not clear it, or the offer registered next would find no slot.
  old->sceneObject().SetActive(false);
  Offer(1);
  game.Frames(3);
  EXPECT_EQ(Buttons(*latest), 1u);
}

namespace {

// Plays the player who runs out of money: it reports a failed purchase, waits for the popup that
// answers and watches ads. The constructor returns only once the start screen is there.
class HelpGame : public RaceGame {
 public:
  explicit HelpGame(Options options = {}) : RaceGame(std::move(options)) { WaitForScreen<StartScreenUI>(); }

  template <class Popup>
  void WaitFor() {
    // A popup loads over several frames, and being the active one isn't enough: it must also be of
    // the asked class and fully shown before a button is pressed.
    WaitUntil(
        [] {
          auto popup = As<Popup>(The::UIController()->Popups().ActivePopup());
          return popup && popup->IsShown();
        },
        TypeOf<Popup>().name);
  }
  void WaitUntilPopupsAreGone() {
    // One that is still loading counts too, so a popup on its way can't slip into the next step of
    // a test.
    WaitUntil([] { return !The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded(); }, "it is gone");
  }
  void LackMoney(ECurrencyOutcomeSource source = ECurrencyOutcomeSource::CarUnlock) {
    // The price is the present balance plus 450, so exactly 450 are missing whatever the player
    // owns.
    The::CurrencyEvents()->PurchaseFailed.Invoke(source, ECurrencyType::Money, Money() + 450);
  }
  /// What the next ad brings.
  int Watch(bool toItsEnd = true) {
    // The result is the difference in the balance, so an ad that brings nothing gives 0.
    const int before = Money();
    // An ad takes time to become available, and pressing the button earlier would show none.
    WaitUntil([] { return The::AdsController()->IsRewardedAvailable({}); }, "an ad");
    Seconds(0.3);
    // Duration and outcome have to be set before the press that starts the ad. It lasts 0.2 s, and
    // the 2 s after the press leave time for the money to arrive.
    StandIns::Ads().showSeconds = 0.2;
    StandIns::Ads().outcome = toItsEnd ? StandInAds::Outcome::Watched : StandInAds::Outcome::ClosedEarly;
    Press("NotEnoughMoneyRewardedPopupUI/Watch");
    Seconds(2);
    return Money() - before;
  }
  static int Money() { return The::PlayerProfile()->CurrencyAmount(); }
  bool HasButton() const { return bool(Scene::FindObject("HelpButton")); }
};

}  // namespace

TEST(NotEnoughMoneyTest, TheFirstShortageAfterARaceBringsTwoAdsWithMoney) {
  HelpGame game;
  EXPECT_FALSE(game.HasButton());
  // A shortage at the battle pass gets the plain popup and must not use up the help with ads,
  // which the next shortage still receives.
  game.LackMoney(ECurrencyOutcomeSource::BattlePassStagePurchase);
  game.WaitFor<NotEnoughMoneyPopupUI>();
  game.Press("Later");
  game.WaitUntilPopupsAreGone();

  game.LackMoney();
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
  EXPECT_EQ(game.Words("NotEnoughMoneyRewardedPopupUI/Card"), "You need 450 more! 200 300");
  // Closing early pays nothing and leaves the first ad unspent, so the next one still brings 200.
  EXPECT_EQ(game.Watch(false), 0) << "an ad that was closed early";
  EXPECT_EQ(game.Watch(), 200);
  // 450 were missing and 200 have come, so 250 remain. The two amounts stay on the card.
  EXPECT_EQ(game.Words("NotEnoughMoneyRewardedPopupUI/Card"), "You need 250 more! 200 300");
  game.Press("Later");
  game.WaitUntilPopupsAreGone();
  // The help opens by itself only once after a race. A second shortage gets the plain popup, while
  // the ad that is left can still be reached through the button.
  game.LackMoney();
  game.WaitFor<NotEnoughMoneyPopupUI>();
  game.Press("Later");
  game.WaitUntilPopupsAreGone();

  game.Press("HelpButton");
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
  // The second ad pays 300, and with both spent the popup and the button go away.
  EXPECT_EQ(game.Watch(), 300);
  game.WaitUntilPopupsAreGone();
  EXPECT_FALSE(game.HasButton());

  // A finished race, even with false passed to the event, makes the next shortage the first one
  // again.
  The::LevelEvents()->LevelCompleted.Invoke(false);
  game.LackMoney();
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
}

TEST(NotEnoughMoneyTest, TwoFingersOnTwoPricesBringOnePopup) {
  // With 0 both failures come in the same frame; with 1 the second comes when the first popup may
  // already be loading.
  for (int framesLater : {0, 1}) {
    HelpGame game;
    game.LackMoney();
    game.Frames(framesLater);
    The::CurrencyEvents()->PurchaseFailed.Invoke(ECurrencyOutcomeSource::CarUnlock, ECurrencyType::Money,
                                                 90'000);
    game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
    game.Press("Later");
    game.WaitUntilPopupsAreGone();
    // A second popup that had been queued would need time to appear, so absence is checked only
    // after a pause.
    game.Seconds(1);
    EXPECT_FALSE(The::UIController()->Popups().IsAnyPopupShownOrBeingLoaded()) << framesLater;
  }
}

TEST(NotEnoughMoneyTest, AnotherProfileGetsHelpOfItsOwn) {
  HelpGame game;
  game.LackMoney();
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
  game.Press("Later");
  game.WaitUntilPopupsAreGone();
  EXPECT_TRUE(game.HasButton());

  // Kept to recognise the change: the restart is through when the game's profile is another object
  // than this one.
  const Ref<PlayerProfile> old = The::PlayerProfile();
  Startup::GameRestartUtility::RestartTheGame(PlayerProfile::FromJson("{}"),
                                              New<Ortavia::Analytics::Velodash::AnalyticPlayerProfile>(), {});
  game.WaitUntil([&] { return The::PlayerProfile() != old; }, "the new profile");
  // Waiting for the old level to go comes first, because WaitForLevel could otherwise be satisfied
  // by the level that is about to disappear.
  game.WaitUntil([] { return GetUpdater(Ortavia::EUpdateLayer::Gameplay)->IsPaused(); },
                 "the old level is gone");
  game.WaitForLevel();
  game.WaitForScreen<StartScreenUI>();
  game.Seconds(1);
  // The old profile had its button a moment ago; the new one has had no shortage yet.
  EXPECT_FALSE(game.HasButton());
  game.LackMoney();
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
  // Both ads are there from the beginning, 200 and then 300, as for any new player.
  EXPECT_EQ(game.Watch(), 200);
  EXPECT_EQ(game.Watch(), 300);
  game.WaitUntilPopupsAreGone();
}

namespace {
/// Offers have begun for a player who has raced so often.
struct OfferGame : HelpGame {
  // Starts the backend before the first frame so that the server's time can arrive. The order in
  // the body matters: first the time, then the number of races, then the start screen event that
  // lets offers begin.
  explicit OfferGame(int completedLevels)
      : HelpGame({.picture = std::getenv("PICTURES") != nullptr,
                  .beforeTheFirstFrame = &Ortavia::OwnBackend::Start}) {
    EXPECT_TRUE(RunFramesUntil([] { return Ortavia::UnixTimeProvider::Instance()->IsTimeReceived(); }));
    The::PlayerProfile()->SetCompletedLevelsCount(completedLevels);
    The::ApplicationEvents()->StartScreenShowing.Invoke();
  }
  /// Also before its turn.
  static void Show(SpecialOfferImplementationBase& offer) {
    // The start is written into the player's record with the present server time. The event
    // follows, and only then is the popup asked for, when the offer is already running.
    The::PlayerProfile()->SpecialOfferPlayerData().SetSpecialOfferStarted(
        offer.Config()->ID(), Ortavia::UnixTimeProvider::Instance()->UnixTime());
    The::ApplicationEvents()->StartScreenShowing.Invoke();
    offer.ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
  }
};
}  // namespace

TEST(SpecialOfferPopupTest, AnOfferThatEndsTakesItsPopupWithIt) {
  OfferGame game(20);
  const auto money = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Money);
  // The shortage itself starts the money offer, whose popup then answers it.
  game.LackMoney();
  game.WaitUntil([&] { return money->IsActive(); }, "the money offer");
  game.WaitFor<SpecialOfferPopupUIBase>();
  // Held separately, because the popup is no longer the active one when its state is checked
  // below.
  const Ref<UIWindowBase> popup = The::UIController()->Popups().ActivePopup();
  EXPECT_TRUE(Scene::FindObject("MoneyButton"));
  EXPECT_EQ(game.Words("MoneyGarageBSpecialOfferPopupUI/Sticker"), "-33%");
  EXPECT_EQ(game.Words("MoneyGarageBSpecialOfferPopupUI/Buy"), "10");
  std::string told;
  const Ref<Object> listener = New<Object>();
  The::StoreEvents()->SpecialOfferPopupHidden +=
      {listener,
       [&](int id, ESpecialOfferPopupCloseStatus status) { told += Format("{0} {1}", id, NameOf(status)); }};
  // The offer ends behind the popup's back, with no press on its button. The popup therefore
  // reports Skip although the offer was bought.
  money->OnBoughtSpecialOffer();
  game.Seconds(0.52);
  EXPECT_TRUE(popup->IsHidingOrHidden());
  EXPECT_EQ(told, "4 Skip");
  game.WaitUntilPopupsAreGone();
  EXPECT_FALSE(Scene::FindObject("MoneyButton"));
}

TEST(SpecialOfferPopupTest, WhoeverGoesBackHasRefusedTheOffer) {
  OfferGame game(20);
  std::string told;
  const Ref<Object> listener = New<Object>();
  The::StoreEvents()->SpecialOfferPopupHidden +=
      {listener, [&](int, ESpecialOfferPopupCloseStatus status) { told += NameOf(status) + " "; }};
  // The returned task isn't awaited; the next line waits for the popup instead.
  The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Boosters)->ExecuteView().Forget();
  game.WaitFor<BoostersSpecialOfferPopupUI>();
  game.PressBack();
  game.WaitUntilPopupsAreGone();
  // Each report is appended, so the comparison also shows that there was exactly one. Two would
  // read as Skip twice.
  EXPECT_EQ(told, "Skip ");
}

TEST(SpecialOfferPopupTest, TheRareCarComesByItselfUnlessThePlayerHasIt) {
  OfferGame game(60);
  const auto offer = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::RireredaCar);
  // The run is only recorded here and the popup is left to ExecuteView, the path on which the
  // offer itself decides whether to show anything.
  The::PlayerProfile()->SpecialOfferPlayerData().SetSpecialOfferStarted(
      offer->Config()->ID(), Ortavia::UnixTimeProvider::Instance()->UnixTime());
  The::ApplicationEvents()->StartScreenShowing.Invoke();
  offer->ExecuteView().Forget();
  game.WaitFor<RireredaSpecialOfferPopupUI>();
  game.PressBack();
  game.WaitUntilPopupsAreGone();
  // Car 6 is the one this offer sells. Once the player owns it, the same call must show nothing.
  UnlockCommonHelper::ReceiveItem(EUnlockableItemType::Car, 6, {}, {});
  offer->ExecuteView().Forget();
  // Time enough for a popup to load, so that finding none means something.
  game.Seconds(1);
  EXPECT_FALSE(The::UIController()->Popups().ActivePopup());
}

TEST(SpecialOfferPopupTest, WhoCannotPayGetsAnAnswerAlsoAfterAnotherOffer) {
  OfferGame game(20);
  const auto boosters = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Boosters);
  ASSERT_TRUE(boosters->IsActive());
  // This first offer is shown and refused so that something has already been seen before the
  // shortage. The shortage must still get its own answer.
  boosters->ExecuteView().Forget();
  game.WaitFor<BoostersSpecialOfferPopupUI>();
  game.PressBack();
  game.WaitUntilPopupsAreGone();
  game.LackMoney();
  game.WaitFor<MoneySpecialOfferPopupUI>();
}

TEST(SpecialOfferPopupTest, AShortageIsAnsweredBeforeAllThatWaits) {
  OfferGame game(20);
  const auto boosters = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::Boosters);
  boosters->ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
  game.WaitFor<BoostersSpecialOfferPopupUI>();
  // This popup has to wait, as another one is open. The failed purchase comes later and must still
  // overtake it.
  The::UIController()->ShowPopup<DailyQuestsAnnouncePopupUI>(EPopupShowingContexts::StartScreen);
  game.Press("BoostersSpecialOfferPopupUI/Buy");
  game.WaitFor<NotEnoughMoneyRewardedPopupUI>();
}

TEST(SpecialOfferPopupTest, WhoBuysSeesWhatHeGot) {
  OfferGame game(20);
  // Just the price of the boosters offer, so the purchase goes through without any help.
  The::PlayerProfile()->AddCurrency(720, ECurrencyIncomeSource::DebugMenu, -1);
  The::SpecialOffersManager()
      ->GetOffer(ESpecialOfferType::Boosters)
      ->ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
  game.WaitFor<BoostersSpecialOfferPopupUI>();
  game.Press("BoostersSpecialOfferPopupUI/Buy");
  game.WaitFor<DefaultConsumablesRewardPopup>();
  EXPECT_EQ(game.Words("Content/Rewards"), "10 10");
  game.Press("DefaultConsumablesRewardPopup/Claim");
  game.WaitUntilPopupsAreGone();
  const auto& charges = The::PlayerProfile()->BoostersChargesData();
  // Two kinds of boosters are shown with 10 each. Buying already grants them, so pressing Claim
  // must not turn 10 into 20.
  EXPECT_EQ(charges.GetBoosterChargesAmount(EBoosterType::Nitro), 10) << "and gets it once";

  const auto car = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::RireredaCar);
  The::PlayerProfile()->SetCompletedLevelsCount(40);
  The::PlayerProfile()->AddCurrency(7200, ECurrencyIncomeSource::DebugMenu, -1);
  // Shown by way of the record, so it needn't wait for the other offers. A bought car leads to the
  // unlock screen instead of the popup with rewards.
  game.Show(*car);
  game.WaitFor<RireredaSpecialOfferPopupUI>();
  game.Press("RireredaSpecialOfferPopupUI/Buy");
  game.WaitFor<CarUnlockScreenUI>();
}

TEST(SpecialOfferPopupTest, TheCarOfASeasonHasItsOwnWords) {
  OfferGame game(80);
  const auto car = The::SpecialOffersManager()->GetOffer(ESpecialOfferType::MonthlyEventCarSpecialOffer);
  game.Show(*car);
  game.WaitFor<GenericCarSpecialOfferPopupUI>();
  EXPECT_EQ(game.Words("GenericCarSpecialOfferPopupUI/Name"), "Season’s best");
  EXPECT_EQ(game.Words("Content/Hint"), "You won’t meet it at every corner.") << "and no nitro is promised";
  game.PressBack();
  game.WaitUntilPopupsAreGone();
  // The card in the store is another view of the same running offer, and unlike the popup it shows
  // the time left.
  The::UIController()->ChangeScreenUITo<StoreScreenUI>();
  game.WaitUntil([] { return bool(Scene::FindObject("MonthCarCard")); }, "its card in the store");
  game.Seconds(1);
  if (std::getenv("PICTURES")) game.Picture("CarCard");
  // A run of three days that began less than a minute ago has 71 hours and 59 minutes left. The
  // seconds are left open because they depend on how long the steps above took.
  EXPECT_NE(game.Words("MonthCarCard").find("71:59:"), std::string::npos) << "only its popup hides the clock";
  // One reward is the car, which has its own place on the card, so the list holds one entry fewer
  // than the rewards.
  const size_t others = car->Config()->data.rewards.data.size() - 1;
  EXPECT_EQ(game.Find("MonthCarCard/Items").transform().Children().size(), others) << "the car is above them";
}

// Halves go to the even neighbour: 12.5 becomes 12, while 37.5 becomes 38 and 13.5 becomes 14.
// Always rounding up would give 13 for the first.
TEST_F(SlotsTest, DiscountsAreWholePercents) {
  const Ref<SceneObject> sticker = SceneObject::MakeRect("Sticker", &canvas->transform());
  // The text sits inside the sticker, and it is this parent that ShowDiscount switches on and off.
  const Ref<Text> label = SceneObject::MakeRect("Words", &sticker->transform())->Add<Text>();
  for (const auto& [discount, words] :
       {std::pair(0.125f, "-12%"), {0.375f, "-38%"}, {0.135f, "-14%"}, {0.25f, "-25%"}}) {
    SpecialOfferView::ShowDiscount(label, "-{0}%", discount);
    EXPECT_EQ(label->Value(), words);
    EXPECT_TRUE(sticker->ActiveSelf());
  }
  // No discount hides the whole sticker instead of showing a zero.
  SpecialOfferView::ShowDiscount(label, "-{0}%", 0);
  EXPECT_FALSE(sticker->ActiveSelf());
}

// This offer is paid in gems, so the shortage gets the plain popup and not the one with ads for
// money.
TEST(SpecialOfferPopupTest, WhoHasTooFewGemsIsToldSo) {
  OfferGame game(20);
  The::SpecialOffersManager()
      ->GetOffer(ESpecialOfferType::NoAdsSmall)
      ->ShowSpecialOfferPopup(EPopupShowingContexts::All, true);
  game.WaitFor<NoAdsSpecialOfferSmallPopupUI>();
  game.Press("NoAdsSpecialOfferSmallPopupUI/Buy");
  game.WaitFor<NotEnoughMoneyPopupUI>();
}
