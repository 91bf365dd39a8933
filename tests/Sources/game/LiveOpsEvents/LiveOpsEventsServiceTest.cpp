/*
 * Tests how the live events service starts, saves and ends events, with a made-up weekly event
 * whose steps throw on demand. The fixture puts a bank and configs into a temporary folder; the
 * tests set TestEvent::fails, move the clock with GoTo and compare the profile's snapshots, the
 * told text and the log. The window arithmetic and the parsing of hours are tested without a
 * profile. The last test checks that an event's visuals are left alone until the time is received.
 */
#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/LiveOpsEvents/CollectableCurrency/LiveOpsEventConfigCollectableCurrency.h"
#include "Sources/game/LiveOpsEvents/Core/WeeklyWindowActivationStateProvider.h"
#include "Sources/game/LiveOpsEvents/UI/UILiveOpsEvents.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/Services/EventManager.h"
#include "tests/Sources/game/GameContent.h"
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

namespace {

using Window = WeeklyWindowActivationStateProvider;

/// Runs on Mondays from 9 to 11, and fails wherever it is told to.
struct TestEvent : LiveOpsEvent {
  // Static, because the service creates the event from its config and a test can set this before
  // either of them runs. Empty means that no step fails.
  static inline std::string fails;
  static void Do(const std::string& what) {
    if (fails == what) throw StateError("the test event can't " + what);
  }
  void InnerInitialize() override { Do("start"); }
  void InnerTrigger() override { Do("begin"); }
  void InnerComplete() override { Do("end"); }
};
class TestEventConfig final : public LiveOpsEventConfig {
 public:
  std::string_view Name() const override { return "Test"; }
  std::string_view Id() const override { return "test"; }
  Ref<LiveOpsEvent> CreateEvent() const override { return New<TestEvent>(); }

 protected:
  Ref<ILiveOpsEventsLenghtProvider> CreateStateProvider() const override {
    TestEvent::Do("open");
    return New<Window>(Ortavia::UnixTimeProvider::Instance(), DayOfWeek::Monday, TimeSpan(9, 0, 0),
                       TimeSpan(2, 0, 0));
  }
  REFLECTED(TestEventConfig);
};
REFLECT(TestEventConfig) { BASE(LiveOpsEventConfig); }

/// Has the test event before money on the road, and a config that can't be read.
class LiveOpsEventsServiceTest : public LiveEventsTest {
 protected:
  LiveOpsEventsServiceTest() : LiveEventsTest(content()) {}
  // Runs before the base destructor, whose End still disposes the service, so a failure that a
  // test asked for isn't thrown there.
  ~LiveOpsEventsServiceTest() override { TestEvent::fails.clear(); }

 private:
  static std::string content() {
    static TemporaryFolder folder;
    // The unreadable config comes first and money on the road last, so a failure that stopped the
    // loading would show in the later ones.
    static const std::string path = GameContentWith(
        folder.path,
        {{"DataBanks/LiveOpsEventsBankVelodash.json",
          R"({"LiveOpsEventsBankVelodash": {"data": {"enabled": true}, "_configs": ["Parameters/Broken",
              "Parameters/TestEvent", "Parameters/LiveOpsEventConfigCollectableCurrency"]}})"},
         {"Parameters/Broken.json", R"({"TestEventConfig": )"},
         {"Parameters/TestEvent.json", R"({"TestEventConfig": {}})"}});
    return path;
  }
};

}  // namespace

TEST_F(LiveOpsEventsServiceTest, AnEventRunsInItsWindowAndOverARestart) {
  told.clear();
  GoTo("2026-03-09 08:59:59");
  EXPECT_EQ(Snapshots() + told, "");
  GoTo("2026-03-09 09:30:00");
  // The start is the moment of the check that found the window open, 09:30, while the end is the
  // window's own, 9 plus 2 hours.
  const std::string running = "test 03/09/2026 09:30:00 to 03/09/2026 11:00:00\n";
  EXPECT_EQ(Snapshots(), running);
  Check();
  StartAgain();
  EXPECT_EQ(Snapshots(), running);
  EXPECT_TRUE(Runs("test"));
  EXPECT_EQ(EventOf("test")->GetTimeLeft(), TimeSpan(1, 30, 0));
  GoTo("2026-03-09 11:00:00");
  EXPECT_EQ(Snapshots(), "");
  EXPECT_EQ(EventOf("test")->GetTimeLeft(), TimeSpan());
  // There is a single +test although the service was built twice: after the restart the event goes
  // on and doesn't begin again. The end is exclusive, as the check at 11:00 sharp already
  // completes it.
  EXPECT_EQ(told, "+test -test 11:00 ");
}

TEST_F(LiveOpsEventsServiceTest, AnEventThatFailsHarmsNoOther) {
  const auto coins = [] {
    return The::CollectableAvailabilityProvider()->IsCollectableAvailable(ECollectableKind::Currency, 9);
  };
  EXPECT_NE(TakeLog().find("Parameters/Broken"), std::string::npos);
  for (const char* what : {"open", "start", "begin"}) {
    TestEvent::fails = what;
    // Play builds the service anew with the failure already set, so steps taken at its creation
    // are met as well as those taken when the window opens.
    Play(0);
    GoTo("2026-03-09 09:30:00");
    EXPECT_EQ(Snapshots(), "") << what;
    EXPECT_EQ(profile().LiveOpsEventsSnapshots().size(), 1u) << "money on the road still runs";
    EXPECT_TRUE(coins());
    EXPECT_NE(TakeLog().find(std::string("the test event can't ") + what), std::string::npos);
  }
}

TEST_F(LiveOpsEventsServiceTest, AnEventThatFailsAtItsEndIsOverAllTheSame) {
  GoTo("2026-03-09 09:30:00");
  TakeLog();
  told.clear();
  TestEvent::fails = "end";
  GoTo("2026-03-09 11:00:00");
  EXPECT_EQ(told + Snapshots(), "-test 11:00 ");
  TestEvent::fails = "begin";
  GoTo("2026-03-16 09:30:00");
  const std::string log = TakeLog();
  EXPECT_NE(log.find("can't end"), std::string::npos);
  EXPECT_NE(log.find("can't begin"), std::string::npos);
  Check();
  EXPECT_EQ(TakeLog(), "") << "it is said once, not every second";
  TestEvent::fails.clear();
  // The start is tried again although its failure was no longer logged, so one check after the
  // cause is gone is enough.
  Check();
  EXPECT_TRUE(Runs("test"));
}

TEST_F(LiveOpsEventsServiceTest, AListenerThatFailsLosesNoSave) {
  The::EventManager()->EventLiveOpsEventTriggered() +=
      {The::EventManager(), [](const Ref<ILiveOpsEvent>&) { throw StateError("nobody listens"); }};
  GoTo("2026-03-09 09:30:00");
  EXPECT_NE(TakeLog().find("nobody listens"), std::string::npos);
  StartAgain();
  EXPECT_EQ(Snapshots(), "test 03/09/2026 09:30:00 to 03/09/2026 11:00:00\n");
}

TEST_F(LiveOpsEventsServiceTest, MoneyLiesOnTheRoadAlways) {
  ASSERT_EQ(profile().LiveOpsEventsSnapshots().size(), 1u);
  EXPECT_EQ(profile().LiveOpsEventsSnapshots()[0]->_endTime, "12/31/9999 23:59:59");
  const Ref<LiveOpsEvent> money = EventOf("collectable_currency");
  EXPECT_TRUE(money->IsCollectableAvailable(ECollectableKind::Currency, 0));
  EXPECT_FALSE(money->IsCollectableAvailable(ECollectableKind::SecretBox, 0));
  money->Config()->SetEnabled(false);
  // Switching the config off counts at once, without a check; the snapshot is expected to go with
  // the next one.
  EXPECT_FALSE(money->IsCollectableAvailable(ECollectableKind::Currency, 0));
  Check();
  EXPECT_TRUE(profile().LiveOpsEventsSnapshots().empty());
  money->Config()->SetEnabled(true);
  Check();
  EXPECT_EQ(profile().LiveOpsEventsSnapshots().size(), 1u);
}

TEST(WeeklyWindowTest, IsTheOneThatRunsOrTheNext) {
  struct Case {
    const char* now;
    DayOfWeek day;
    int start, length;  // in hours
    const char *from, *to;
  };
  // 5 March 2026 is a Thursday. A window stays the relevant one after its end until that day is
  // over: at 11:00 it is still that of the 5th, at midnight that of the 12th. Saturday 22:00 plus
  // 26 hours ends on Monday at 00:00, and at that very moment the next Saturday's window counts.
  for (const Case& c :
       {Case{"2026-03-05 10:00", DayOfWeek::Thursday, 9, 2, "05 09:00", "05 11:00"},
        {"2026-03-05 11:00", DayOfWeek::Thursday, 9, 2, "05 09:00", "05 11:00"},  // until midnight
        {"2026-03-06 00:00", DayOfWeek::Thursday, 9, 2, "12 09:00", "12 11:00"},
        {"2026-03-04 23:00", DayOfWeek::Thursday, 9, 2, "05 09:00", "05 11:00"},
        {"2026-03-08 23:00", DayOfWeek::Saturday, 22, 26, "07 22:00",
         "09 00:00"},  // over a midnight and a Sunday
        {"2026-03-09 00:00", DayOfWeek::Saturday, 22, 26, "14 22:00", "16 00:00"}}) {
    const auto window = Window::GetRelevantWindow(*DateTime::TryParseExact(c.now, "yyyy-MM-dd HH:mm"), c.day,
                                                  TimeSpan(c.start, 0, 0), TimeSpan(c.length, 0, 0));
    EXPECT_EQ(window.Start.ToText("dd HH:mm"), c.from) << c.now;
    EXPECT_EQ(window.End.ToText("dd HH:mm"), c.to) << c.now;
  }
  // A start must lie within the day, and a length of nothing or of a whole week, 7 times 24 hours,
  // is refused.
  for (auto [start, length] : {std::pair{24, 1}, {-1, 1}, {0, 0}, {0, 168}})
    EXPECT_THROW(Window(nullptr, DayOfWeek::Monday, TimeSpan(start, 0, 0), TimeSpan(length, 0, 0)),
                 RangeError);
}

TEST(WeeklyWindowTest, TimesOfConfigsAreHoursAndMinutes) {
  // 9:5 is 9 times 60 plus 5. Hours may pass 24, minutes may not reach 60, and what can't be read
  // gives zero and no exception.
  for (auto [text, minutes] : {std::pair{"9:5", 545},
                               {"30:00", 1800},
                               {"10:60", 0},
                               {"-1:00", 0},
                               {"10", 0},
                               {"10:00:00", 0},
                               {"", 0},
                               {"a:b", 0}})
    EXPECT_EQ(Window::HoursAndMinutes(text).TotalMinutes(), minutes) << text;
}

TEST_F(LiveOpsEventsServiceTest, NoPopupComesBeforeTheTimeIsKnown) {
  struct Clock : Object, Ortavia::ITimeProvider {
    Event<> received;
    bool isReceived = false;
    int64_t UnixTime() const override { return 0; }
    engine::DateTime DateTime() const override { return engine::DateTime::FromUnixSeconds(0); }
    bool IsTimeReceived() const override { return isReceived; }
    Event<>& OnTimeReceived() override { return received; }
  };
  struct Speaker : LiveOpsEvent {
    int prepared = 0;
    void InitVisuials() override { ++prepared; }
  };
  const auto clock = New<Clock>();
  const auto event = New<Speaker>();
  event->Initialize(New<TestEventConfig>(), nullptr, clock);
  const UILiveOpsEvents startScreen;
  const auto prepared = [&] {
    // Two updates are sent each time, so a count of 1 once the time is known shows that the
    // visuals are prepared once and not with each update.
    for (int checks = 0; checks < 2; ++checks) The::EventManager()->EventLiveOpsEventUpdated().Invoke(event);
    return event->prepared;
  };
  EXPECT_EQ(prepared(), 0) << "it may be over";
  clock->isReceived = true;
  EXPECT_EQ(prepared(), 1);
}
