// Special offers over the hours and days, in a game that is started again and again.
#include "Sources/game/NoAdsFlow/NoAdsFlowService.h"
#include "Sources/game/Parameters/Boosters/BoostersChargesGameData.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/PlayerProfile/Records/BattlePassGameData.h"
#include "Sources/game/PlayerProfile/Records/SpecialOffersPlayerData.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockItemTypeExtensions.h"
#include "Sources/game/ProgressionMechanics/Store/StoreParameters.h"
#include "Sources/game/RemoteConfigs/ProjectConfigsService.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Services/Events/CurrencyEvents.h"
#include "Sources/game/Services/Events/LevelEvents.h"
#include "Sources/game/Services/Events/StoreEvents.h"
#include "Sources/game/SpecialOffers/OfferButtonScreenSlotsManager.h"
#include "Sources/game/SpecialOffers/SpecialOffersManager.h"
#include "Sources/game/SpecialOffers/StartConditions/SpecialOfferStartConditionsChecker.h"
#include "Sources/game/Store/StoreProductManager.h"
#include "Sources/game/Store/UI/PurchaseFailedEventHandler.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/ProfileTest.h"
#include "tests/Sources/game/ServerTime.h"

using Ortavia::UnixTimeProvider;
using Offer = SpecialOfferImplementationBase;
using Record = SpecialOffersPlayerData::SpecialOfferData;

namespace {

// In seconds, like the server's time and the durations in the configs.
constexpr int64_t hour = 3600, day = 24 * hour;

// Runs the offers without any level: the services they need are made by hand, and time passes only
// when a test moves the clock. Wait lets time pass in a running game, StartAgainAfter while it is
// closed, and MakeOffers replaces only the manager.
class SpecialOffersTest : public ProfileTest {
 protected:
  explicit SpecialOffersTest(std::string contentFolder = {}) : ProfileTest(std::move(contentFolder)) {
    Begin();
  }
  ~SpecialOffersTest() override {
    // The manager is disposed of here, before the base class takes down the profile and services
    // it works with.
    The::SpecialOffersManager()->Dispose();
    TakeLog();
  }

  void Begin() {
    // The time has to be known before the offers are made, because every start and end is reckoned
    // from it. For the same reason MakeOffers comes last, after the services are in place.
    LearnServerTime();
    auto views = New<PopupPriorityParameters>();
    // Both get the same priorities object, so the service and its factory can't disagree about the
    // order of popups.
    The::SetViewTriggerService(New<ViewTriggerService>(views, New<ViewProcessorFactory>(views, nullptr)));
    The::SetPurchaseFailedEventHandler(New<PurchaseFailedEventHandler>());
    The::SetStoreProductManager(
        New<StoreProductManager>(logger(), Ortavia::Velodash::ParametersOf<StoreParameters>()));
    MakeOffers();
  }
  /// As a soft restart does.
  void MakeOffers() {
    // The old manager is let go before a new one takes over, or both would answer the same events.
    // The check is for the first call, when there may be none.
    if (The::SpecialOffersManager()) The::SpecialOffersManager()->Dispose();
    The::SetNoAdsFlowService(New<NoAdsFlowService>(The::NoAdsFlowConfig()));
    The::SetSpecialOffersManager(
        New<SpecialOffersManager>(logger(), New<OfferButtonScreenSlotsManager>(), frames()));
    // Initialised only after it has been set, so whatever asks for the manager during that call
    // finds the new one.
    The::SpecialOffersManager()->Initialize();
  }
  void StartAgainAfter(int64_t seconds) {
    FrameEnds();  // the profile is saved
    The::SpecialOffersManager()->Dispose();
    // The clock moves after the manager is gone and before the next game begins. Whatever ends in
    // between is therefore found from the saved record and not noticed as it happens.
    clock.Advance(double(seconds));
    Restart();
    Begin();
  }
  void Wait(int64_t seconds) {
    // Moving the clock does nothing by itself; the frames after it let the running offers see the
    // new time.
    clock.Advance(double(seconds));
    Frames(2);
  }
  static void ShowStartScreen() { The::ApplicationEvents()->StartScreenShowing.Invoke(); }
  static Ref<Offer> Get(int id) { return The::SpecialOffersManager()->GetOffer(id); }
  // Gives a copy, and a default record if the offer has none. Tests can read the fields without
  // asking first, but a copy kept from earlier doesn't follow later changes.
  static Record RecordOf(int id) {
    const Record* record = profile().SpecialOfferPlayerData().GetSpecialOfferPlayerData(id);
    return record ? *record : Record();
  }
  static int64_t Now() { return UnixTimeProvider::Instance()->UnixTime(); }
};

/// With a config of its own.
struct OfferContent {
  // Writes the config into a temporary copy of the content and keeps its path. The path is made
  // from the folder, so folder must stay declared before it.
  explicit OfferContent(const std::string& config)
      : path(GameContentWith(folder.path, {{"Parameters/SpecialOffersConfig.json",
                                            R"({"SpecialOffersConfig": )" + config + "}"}})) {}
  TemporaryFolder folder;
  std::string path;
};

// A named member without braces around it, made to be put into an offer's data by HourlyOffer.
// Other members may follow after a comma.
constexpr const char* always =
    R"("startConditionsGroups": {"0": {"specialOfferStartConditions": [
         {"specialOffersStartCondition": {"$type": "AlwaysStartSpecialOfferCondition"}}]}})";

/// One that runs for an hour, a day after the last time.
std::string HourlyOffer(int id, const std::string& more = always, int64_t delay = day) {
  // Doubled braces come out as single ones, since Format uses the single ones for its arguments.
  // HourlyOffer(5) runs 3600 s and comes back after 86400 s; anything in more replaces the
  // condition, so it must bring its own if the offer is to start.
  return Format(R"({{"m_ID": {0}, "data": {{"productStoreName": "MoneySpecialOffer",
      "show_duration_config": {{"$type": "Constant", "time_in_seconds": 3600}},
      "repeat_delay_config": {{"$type": "Constant", "time_in_seconds": {1}}}, {2}}}}})",
                id, delay, more);
}

// The order of the bases matters: the content must be on disk before SpecialOffersTest reads it,
// and is removed only after the test is taken down.
struct HourlyTest : private OfferContent, SpecialOffersTest {
  HourlyTest()
      : OfferContent(Format(R"({{"specialOfferConfigs": [{0}]}})", HourlyOffer(5))),
        SpecialOffersTest(path) {}
};

}  // namespace

TEST_F(HourlyTest, ARunGoesOnInTheNextGame) {
  ASSERT_TRUE(Get(5)->IsActive());
  const int64_t start = RecordOf(5).startTime;
  EXPECT_NEAR(double(start), double(Now()), 2);

  StartAgainAfter(600);
  ASSERT_TRUE(Get(5)->IsActive());
  // 3600 s less the 600 s while the game was closed. The tolerance covers the seconds that the
  // steps themselves take.
  EXPECT_NEAR(Get(5)->TimeLeft(), 3000, 3);
  // An unchanged start shows that it is the same run and not a new one begun by the restart.
  EXPECT_EQ(RecordOf(5).startTime, start);
}

TEST_F(HourlyTest, ARunThatEndedMeanwhileComesAgainADayLater) {
  const int64_t start = RecordOf(5).startTime;
  StartAgainAfter(2 * hour);
  EXPECT_FALSE(Get(5)->IsActive());
  // The end is reckoned from the start, one hour later, and not from the moment the game noticed
  // it, which was an hour after that.
  EXPECT_EQ(RecordOf(5).lastSetEndTime, start + hour);
  EXPECT_EQ(RecordOf(5).skippedOfferCount, 1);
  EXPECT_FALSE(RecordOf(5).offerStarted);

  // The next run is due at start + 3600 + 86400. Two hours have gone by, so this waits about 82798
  // s and stops 2 s short.
  Wait(start + hour + day - Now() - 2);
  EXPECT_FALSE(Get(5)->IsActive());
  Wait(2);
  EXPECT_TRUE(Get(5)->IsActive()) << "nobody had to look at the start screen";
  // The new run counts from the moment it was due, so a late look takes nothing from the schedule.
  EXPECT_EQ(RecordOf(5).startTime, start + hour + day);
}

TEST_F(HourlyTest, WhatIsBoughtIsGivenOnceAndEndsTheRun) {
  int ended = 0;
  Ref<Object> owner = New<Object>();
  // Counts only an end of this offer by purchase, so running out of time wouldn't pass for it.
  The::StoreEvents()->SpecialOfferEnded += {owner, [&](int id, ESpecialOfferEndReason reason) {
                                              ended += id == 5 && reason == ESpecialOfferEndReason::Bought;
                                            }};
  // The config's rewards are replaced by a plain sum, which makes a second payment visible as
  // 2000.
  Get(5)->Config()->data.rewards.data = {{{.Amount = 1000}}};
  The::SpecialOffersManager()->ReceiveRewardsAfterOfferPurchase(5);
  EXPECT_EQ(Money(), 1000);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(Get(5)->IsActive());
  EXPECT_TRUE(RecordOf(5).offerBought);
  // A purchase isn't a refusal, so the count of skipped runs stays at 0.
  EXPECT_EQ(RecordOf(5).skippedOfferCount, 0);
  // A day after the purchase is enough. Reckoned from the end the run would have had, the offer
  // would be due only after 25 hours.
  Wait(day);
  EXPECT_TRUE(Get(5)->IsActive());
}

TEST_F(HourlyTest, ARunWithoutAnyTimeNeverBegins) {
  auto noTime = New<ConstantSpecialOfferShowDurationConfig>();
  auto noDelay = New<ConstantSpecialOfferRepeatDelayConfig>();
  // With both at 0, an offer whose condition always holds could begin and end at every check.
  noTime->_timeInSeconds = noDelay->_timeInSeconds = 0;
  Get(5)->Config()->data.showDurationConfig = noTime;
  Get(5)->Config()->data.repeatDelayConfig = noDelay;
  // The run that began with the old config ends here and is the one skipped run. The further wait
  // must not add another.
  Wait(hour);
  Wait(1);
  EXPECT_FALSE(Get(5)->IsActive());
  EXPECT_EQ(RecordOf(5).skippedOfferCount, 1);
}

TEST_F(HourlyTest, TheTimeLeftCountsHoursBeyondADay) {
  Wait(5);
  // After 5 s there are 3595 s left, 0:59:55. The last digit is left out, so a few seconds more or
  // less don't matter.
  EXPECT_EQ(Get(5)->GetTimeLeftText().substr(0, 6), "0:59:5");
  // A start in the future makes the time left longer than the run: 25:05:09 until the start plus
  // one hour gives 26:05:09, with the hours not wrapped at 24.
  profile().SpecialOfferPlayerData().SetSpecialOfferStarted(5, Now() + 25 * hour + 5 * 60 + 9);
  // A new manager is needed for the changed record to be taken up.
  MakeOffers();
  EXPECT_EQ(Get(5)->GetTimeLeftText().substr(0, 6), "26:05:");
}

namespace {
// The offer may always start, but its stop condition already holds, so a run ends as soon as it
// has begun.
struct StoppedTest : private OfferContent, SpecialOffersTest {
  StoppedTest()
      : OfferContent(Format(R"({{"specialOfferConfigs": [{0}]}})",
                            HourlyOffer(5, std::string(always) + R"(, "stopConditions": {"0": {"condition":
                                {"$type": "NoAdsFlowStopCondition", "flowStep": "Step3"}}})"))),
        SpecialOffersTest(path) {}
};
}  // namespace

TEST_F(StoppedTest, ARunThatMayNotGoOnEndsOnce) {
  EXPECT_FALSE(Get(5)->IsActive());
  EXPECT_EQ(RecordOf(5).skippedOfferCount, 1);
  // The start screen is a fresh chance to begin. A second begin and end would raise the count to
  // 2.
  ShowStartScreen();
  EXPECT_EQ(RecordOf(5).skippedOfferCount, 1);
}

namespace {

// Three offers of an hour each, with a minute's pause, in one start order. The first is available
// only until the player has car 2, which lets a test take it out of the turns.
struct TurnsTest : private OfferContent, SpecialOffersTest {
  static std::string Config(const char* order) {
    const std::string untilCar2 =
        R"("availabilityConditions": {"0": {"condition":
             {"$type": "ItemReceiveStateCondition", "itemID": 2, "inverseCondition": true}}}, )";
    // The clamp of 2 lets the first two available offers alternate. With 11 available these are 11
    // and 12; without it 12 and 13.
    return Format(R"({{"specialOfferConfigs": [{0}, {1}, {2}], "specialOffersStartOrders": [
        {{"startOrderType": "{3}", "clampedConsequentOffersNumber": 2, "specialOfferIds": {{"0": 11, "1": 12, "2": 13}}}}]}})",
                  HourlyOffer(11, untilCar2 + always, 60), HourlyOffer(12, always, 60),
                  HourlyOffer(13, always, 60), order);
  }
  explicit TurnsTest(const char* order = "ConsequentClamped")
      : OfferContent(Config(order)), SpecialOffersTest(path) {}

  /// Which ones run now, by their letters.
  static std::string Running() {
    // The letter follows from the id: 11 gives X, 12 gives Y and 13 gives Z. More than one letter
    // means that several run at once.
    std::string names;
    for (int id : {11, 12, 13}) {
      if (Get(id)->IsActive()) names += char('X' + id - 11);
    }
    return names;
  }
  std::string NextRun() {
    // An hour for the run, a minute for the pause and a minute to spare; then the start screen
    // gives the next one its chance.
    Wait(hour + 2 * 60);
    ShowStartScreen();
    return Running();
  }
};
// The same three offers, but here a start doesn't wait for the others to end.
struct ConsequentTest : TurnsTest {
  ConsequentTest() : TurnsTest("Consequent") {}
};

}  // namespace

TEST_F(TurnsTest, TwoOffersTakeTurnsUntilOneIsGone) {
  EXPECT_EQ(Running(), "X");
  EXPECT_EQ(NextRun(), "Y");
  EXPECT_EQ(NextRun(), "X");
  EXPECT_EQ(NextRun(), "Y");
  // A minute later the hour of Y isn't over, so the restart must find it running and give no other
  // offer the turn.
  StartAgainAfter(60);
  EXPECT_EQ(Running(), "Y") << "a run that goes on keeps the others waiting";
  // X drops out while Y is still running, so the change shows only in the next turn: Z, and then Y
  // again.
  UnlockCommonHelper::ReceiveItem(Kind::Car, 2, {}, {});
  EXPECT_EQ(NextRun(), "Z");
  EXPECT_EQ(NextRun(), "Y");
}

TEST_F(ConsequentTest, TheNextOneComesAlsoInTheNextGame) {
  EXPECT_EQ(Running(), "XYZ") << "one doesn't wait for the end of the other";
  // The records are rewritten as if only 11 had run, for an hour that ends just now. The other two
  // have no record and so have never run.
  profile().SpecialOfferPlayerData().specialOffersPlayerData = {
      {.offerID = 11, .startTime = Now() - hour, .lastSetEndTime = Now(), .skippedOfferCount = 1}};
  profile().Save();
  // Two minutes are longer than the pause of 60 s, so X stays away because of the order and not
  // because it has to wait.
  StartAgainAfter(2 * 60);
  EXPECT_EQ(Running(), "YZ") << "X was the last one";
}

namespace {

// One offer with two groups of conditions in sequence: three finished races first, then a failed
// purchase of a car for money. The second group counts only once the first one holds.
struct ShortageTest : private OfferContent, SpecialOffersTest {
  ShortageTest()
      : OfferContent(Format(R"({{"specialOfferConfigs": [{0}]}})", HourlyOffer(4,
                                                                               R"("startConditionsGroups": {
        "0": {"specialOfferStartConditions": [{"specialOffersStartCondition":
          {"$type": "StartByCompletedLevelsCountSpecialOfferCondition", "requiredNumberOfLevelsToGetOffer": 3}}]},
        "1": {"specialOfferStartConditions": [{"specialOffersStartCondition":
          {"$type": "NotEnoughCurrencyOnPurchaseSpecialOfferStartCondition", "currencyType": "Money",
           "currencyOutcomeSources": ["CarUnlock"]}}]}})"))),
        SpecialOffersTest(path) {}
  static void Fail(ECurrencyOutcomeSource source) {
    The::CurrencyEvents()->PurchaseFailedWithoutNotEnoughMoneyPopup.Invoke(source, ECurrencyType::Money, 100);
  }
  // The profile counts the race before the event goes out, so a condition that looks at the count
  // on that event sees the new number.
  static void Race() {
    profile().OnLevelCompleted({});
    The::LevelEvents()->LevelCompleted.Invoke(true);
  }
};

}  // namespace

TEST_F(ShortageTest, AFailedPurchaseStartsTheOfferAlsoAfterASoftRestart) {
  for (int i = 0; i < 2; ++i) Race();
  Fail(ECurrencyOutcomeSource::CarUnlock);
  EXPECT_FALSE(Get(4)->IsActive()) << "the races come first";
  // The races are counted in the profile, so a new manager doesn't lose the two that were run.
  MakeOffers();
  Race();
  EXPECT_FALSE(Get(4)->IsActive()) << "what failed before the third race is forgotten";
  // The currency is right but the source isn't in the config's list, so this failure must not
  // start anything.
  Fail(ECurrencyOutcomeSource::TireUnlock);
  EXPECT_FALSE(Get(4)->IsActive());
  MakeOffers();
  Fail(ECurrencyOutcomeSource::CarUnlock);
  EXPECT_TRUE(Get(4)->IsActive());
  // Several managers have looked after the offer by now, yet there must be a single record of it.
  EXPECT_EQ(profile().SpecialOfferPlayerData().specialOffersPlayerData.size(), 1u);
}

TEST_F(SpecialOffersTest, TheGamesOwnOnesTakeTurns) {
  EXPECT_TRUE(profile().SpecialOfferPlayerData().specialOffersPlayerData.empty()) << "none for a new player";
  // Goes through the days hour by hour and notes an id whenever a run begins. Level 16 means 15
  // completed levels, hence the subtraction.
  const auto turns = [&](int level, int days) {
    profile().SetCompletedLevelsCount(level - 1);
    std::string seen;
    int last = 0;
    for (int i = 0; i < days * 24; ++i) {
      Wait(hour);
      ShowStartScreen();
      int running = 0;
      for (int id : {2, 3, 5, 7, 8, 9}) {
        if (!Get(id)->IsActive()) continue;
        // std::exchange hands back the offer found earlier in this round, which must be 0; any
        // other value means that two run together.
        EXPECT_EQ(std::exchange(running, id), 0);
      }
      // Noted only when it differs from the hour before and isn't 0. The same offer counts again
      // after a pause: 5, 5, 0, 5 gives two entries.
      if (std::exchange(last, running) != running && running) seen += ToText(running) + " ";
    }
    return seen;
  };
  EXPECT_EQ(turns(15, 3), "");
  // A run of one day and a pause of four make a cycle of five, so runs begin on days 0, 5 and 10,
  // three within 11 days.
  EXPECT_EQ(turns(16, 11), "5 5 5 ") << "a day, and four days later again";
  profile().BattlePassData().currentSeason = 1;  // the first one's last prize is for sale only now
  EXPECT_EQ(turns(70, 16), "3 8 2 7 9 5 3 8 2 7 ");
  // Offer 2 drops out, and the rest go on from where they were: after 7 comes 9, and after 8 now
  // comes 7.
  UnlockCommonHelper::ReceiveItem(Kind::Car, 6, {}, {});
  EXPECT_EQ(turns(71, 10), "9 5 3 8 7 ") << "the player has the car of offer 2";
}

TEST_F(SpecialOffersTest, OnlyANoAdsOfferSwitchesAdsOff) {
  profile().SetCompletedLevelsCount(20);
  ShowStartScreen();
  // Reads the answer right after the call, so it relies on the purchase being settled within it.
  // The receiver and its result live only as long as this lambda runs.
  const auto buy = [&](int id) {
    bool bought = false;
    Ref<Object> owner = New<Object>();
    Get(id)->BuySpecialOffer({owner, [&](bool result) { bought = result; }});
    return bought;
  };
  EXPECT_FALSE(buy(5));
  // Exactly the price, as the balance of 0 after the purchase shows.
  GiveMoney(720);
  EXPECT_TRUE(buy(5));
  EXPECT_EQ(Money(), 0);
  EXPECT_EQ(profile().BoostersChargesData().GetBoosterChargesAmount(EBoosterType::Nitro), 10);
  // An ordinary offer leaves the ads as they were.
  EXPECT_TRUE(profile().ShowNoRewardAds());

  profile().AddPremiumCurrency(100, EPremiumCurrencyIncomeSource::DebugMenu);
  EXPECT_TRUE(buy(20)) << "it can be bought while it doesn't run";
  EXPECT_FALSE(profile().ShowNoRewardAds());
  EXPECT_EQ(profile().AdsSkipTicketAmount(), 3);
  // 50 of the 100 gems are left, as much as the first purchase cost. The refusal therefore comes
  // from having bought it already and not from a lack of gems.
  EXPECT_FALSE(buy(20)) << "once is enough";
  EXPECT_EQ(profile().PremiumCurrencyAmount(), 50);
}

/// The offer alone would sell them, and only while it runs.
TEST_F(SpecialOffersTest, NothingFromTheShopIsInAnOffer) {
  for (Kind type : {Kind::Car, Kind::Tire, Kind::Skin, Kind::Neon}) {
    const std::vector<int> sold = UnlockItemTypeExtensions::GetAllLockedItemIds(type, EUnlockSource::Shop);
    // An empty list would let the loop below pass without checking anything.
    EXPECT_FALSE(sold.empty()) << NameOf(type);
    for (int id : sold)
      EXPECT_TRUE(The::SpecialOffersManager()->GetOffersWithItem(type, id).empty()) << NameOf(type) << id;
  }
}

// ---- The rules of configs ----

TEST(SpecialOfferTimesTest, PhasesFollowEachOther) {
  // Each phase is a number of runs and the seconds for each: two runs of 3600, then one of 7200.
  // Runs 0 and 1 fall into the first, run 2 into the second.
  PhasicSpecialOfferTimeConfig phases{._phases = {{2, 3600}, {1, 7200}}};
  const auto times = [&] {
    std::vector<int64_t> all;
    // A run that gets no time is written as -1, so that it can be compared in the same list.
    for (int run = 0; run < 5; ++run) all.push_back(phases.TryGetTimeInSeconds(run).value_or(-1));
    return all;
  };
  EXPECT_EQ(times(), (std::vector<int64_t>{3600, 3600, 7200, 7200, 7200}));
  // Without the endless last phase, runs 3 and 4 have no time left to them; with it they keep the
  // 7200.
  phases._isInfinityLastPhase = false;
  EXPECT_EQ(times(), (std::vector<int64_t>{3600, 3600, 7200, -1, -1}));
}

TEST(SpecialOfferTimesTest, WhoComesAgainDependsOnHowItEnded) {
  using enum ESpecialOfferRepeatConditions;
  ConditionBasedSpecialOfferRepeatDelayConfig delay;
  // Each case is a rule, the record of past runs and the expected answer. A record without skips
  // or purchase always allows a run, a combined rule needs just one of its parts to be met, and a
  // purchase doesn't spoil a rule that a skip fulfils.
  struct Case {
    ESpecialOfferRepeatConditions condition;
    int skips;
    bool bought, comesAgain;
  };
  for (const Case& c : std::vector<Case>{{Never, 0, false, true},  // it has never ended
                                         {Never, 1, false, false},
                                         {WhenSkipped, 0, true, false},
                                         {WhenSkipped, 1, true, true},
                                         {WhenBought, 1, false, false},
                                         {WhenBought | WhenSkipped, 0, true, true}}) {
    delay._repeatCondition = c.condition;
    EXPECT_EQ(delay.CheckForReactivationAvailability(c.skips, c.bought), c.comesAgain)
        << int(c.condition) << c.skips << c.bought;
  }
}

namespace {

// A condition moved by hand. It can hold before anybody watches it, and it can report from inside
// Enable, which is how a checker gets called back in the middle of its own work.
struct Condition final : SpecialOffersStartConditionBase {
  bool holds = false, tellsAtOnce = false;
  void Enable() override {
    SpecialOffersStartConditionBase::Enable();
    // Comes after the base has enabled it, since IsConditionMet is false until then.
    if (tellsAtOnce) RaiseWhenMet();
  }
  // Holding isn't enough: one that isn't watched counts as not met.
  bool IsConditionMet() const override { return IsEnabled() && holds; }
  void Set(bool value) {
    // The value is set before the report, and the report is made for false as well, so the checker
    // looks again and can withdraw from later groups.
    holds = value;
    OnConditionIsMet();
  }
};

struct StartConditionsTest : Running {
  // Must stay declared before checker, whose groups are built from these three, one condition in
  // each.
  std::vector<Ref<Condition>> all{New<Condition>(), New<Condition>(), New<Condition>()};
  Ref<SpecialOfferStartConditionsChecker> checker = New<SpecialOfferStartConditionsChecker>(
      std::vector<SpecialOfferStartConditionsGroup>{{{{all[0]}}}, {{{all[1]}}}, {{{all[2]}}}});
  Ref<Object> owner = New<Object>();
  int started = 0;
  // One digit for each condition in order, so 110 means that the first two groups are watched.
  std::string Watched() const {
    std::string watched;
    for (const auto& condition : all) watched += condition->IsEnabled() ? '1' : '0';
    return watched;
  }
};

}  // namespace

TEST_F(StartConditionsTest, AGroupIsWatchedWhileThoseBeforeItHold) {
  checker->AllConditionsAreMet += {owner, [&] { ++started; }};
  checker->Enable();
  EXPECT_EQ(Watched(), "100");
  // The second condition already holds when its turn comes and will send no report of its own. The
  // checker has to ask it and go straight on to the third, hence 111.
  all[1]->holds = true;
  all[0]->Set(true);
  EXPECT_EQ(Watched(), "111");
  // When the first no longer holds, those after it are dropped too, though the second would still
  // hold.
  all[0]->Set(false);
  EXPECT_EQ(Watched(), "100");
  // The watch reaches the third group again, but that one doesn't hold yet, so nothing may start.
  all[0]->Set(true);
  EXPECT_EQ(started, 0);
  all[2]->Set(true);
  EXPECT_EQ(started, 1);
}

TEST_F(StartConditionsTest, AnOfferThatStartsInsideACheckEndsTheWatch) {
  checker->AllConditionsAreMet += {owner, [&] {
                                     ++started;
                                     checker->Disable();
                                   }};
  // Every condition reports while it is being enabled, so the start happens deep inside
  // checker->Enable(), and the handler disables the checker before that call has returned. The
  // outer steps must then neither enable anything again nor start a second time.
  for (const auto& condition : all) condition->holds = condition->tellsAtOnce = true;
  checker->Enable();
  EXPECT_EQ(started, 1);
  EXPECT_EQ(Watched(), "000");
  // Nobody is watching any more, so a new report has no effect.
  all[0]->Set(true);
  EXPECT_EQ(started, 1);
  // Disabling isn't final: the checker can be used again and reports once more.
  checker->Enable();
  EXPECT_EQ(started, 2);
}

// ---- The game's own offers ----

namespace {
// Uses the content that ProfileTest loads when no folder is given, so these tests check the game's
// own config.
struct OwnOffersTest : ProfileTest {
  static const std::vector<Ref<SpecialOfferConfig>>& All() {
    return The::SpecialOffersConfig()->SpecialOfferConfigs();
  }
};
}  // namespace

TEST_F(OwnOffersTest, ExportAndImportChangeNothing) {
  SpecialOffersConfig& config = *The::SpecialOffersConfig();
  const json::Settings settings = ProjectConfigsService(true, logger(), "1").SerializerSettings();
  const std::string text = config.ExportToJson(false, settings, config.JsonType());
  for (
      const char* part :
      {R"("$type":"Sources.Ortavia.Velodash.SpecialOffers.StartConditions.AlwaysStartSpecialOfferCondition, )",
       R"("$type":"Ortavia.Velodash.SpecialOffers.NoAdsFlowStepStartCondition, )",
       R"("repeateCondition":0,"showAgainAfterBuyTimeInSeconds":0,)",
       R"("show_duration_config":{"$type":"Constant","time_in_seconds":7200})"}) {
    EXPECT_NE(text.find(part), std::string::npos) << part;
  }
  // The data is wiped before the import, so an equal text afterwards can only come from what was
  // read.
  for (const auto& offer : All()) offer->data = {};
  config.ImportFromJson(text, settings, config.JsonType());
  EXPECT_EQ(config.ExportToJson(false, settings, config.JsonType()), text);

  std::string wrong = text;
  // Swaps the first type name of 8 letters for one that doesn't exist, which leaves the rest of
  // the JSON valid.
  wrong.replace(wrong.find("Constant"), 8, "Wild");
  EXPECT_THROW(config.ImportFromJson(wrong, settings, config.JsonType()), json::Error);
  // A failed import must leave the config as it was, with no offer half read.
  EXPECT_EQ(config.ExportToJson(false, settings, config.JsonType()), text);
  TakeLog();
}

TEST_F(OwnOffersTest, EachTypeIsThereAndSold) {
  const Ref<StoreParameters> store = Ortavia::Velodash::ParametersOf<StoreParameters>();
  std::set<int> ids;
  std::set<ESpecialOfferType> types;
  for (const Ref<SpecialOfferConfig>& offer : All()) {
    // insert reports false for an id that is already there, so two offers with the same id are
    // caught here.
    EXPECT_TRUE(ids.insert(offer->ID()).second) << offer->Name();
    types.insert(offer->data.type);
    // A product that names no offer has the default id, so no offer may have that one.
    EXPECT_NE(offer->ID(), IAPProductDefinition::Data().SpecialOfferID) << "any product would buy it";
    const auto product = std::ranges::find(store->Products(), offer->data.productStoreName,
                                           [](const auto& one) { return one->Name(); });
    // Has to stop the test, because the iterator is dereferenced next.
    ASSERT_NE(product, store->Products().end()) << offer->Name();
    EXPECT_EQ((*product)->SpecialOfferID(), offer->ID()) << offer->Name();
  }
  // The set keeps each type once, so equal sizes mean that every type has at least one offer.
  EXPECT_EQ(types.size(), TypeOf<ESpecialOfferType>().enumerators.size());
  // The other direction: a product names either no offer, which is 0, or one that exists.
  for (const auto& product : store->Products())
    EXPECT_TRUE(product->SpecialOfferID() == 0 || ids.contains(product->SpecialOfferID())) << product->Id();
}
