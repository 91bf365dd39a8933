// When each live event runs.
#include <map>
#include <set>

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "engine/core/Strings.h"
#include "tests/Sources/game/LiveOpsEvents/LiveEventsTest.h"

namespace {

class LiveEventsCalendarTest : public LiveEventsTest {
 protected:
  // Twenty races played make the player level 21, which the required levels of 21 and 22 below
  // rely on.
  LiveEventsCalendarTest() { Play(20); }
  void Import(std::string_view id, const std::string& json) {
    const auto config = As<IJsonExportable>(EventOf(id)->Config());
    config->ImportFromJson(json, {}, config->JsonType());
  }
};

}  // namespace

TEST_F(LiveEventsCalendarTest, CasesLieThereOnFridayAndTheirDayEndsOnce) {
  // A Friday. The window opens at 00:15:00 sharp, and one second earlier there must be nothing
  // yet.
  GoTo("2026-03-06 00:14:59");
  EXPECT_FALSE(Runs("case_chase"));
  GoTo("2026-03-06 00:15:00");
  const std::string running = "case_chase 03/06/2026 00:15:00 to 03/06/2026 23:45:00\n";
  EXPECT_NE(Snapshots().find(running), std::string::npos);
  const auto cases = [&] {
    return EventOf("case_chase")->IsCollectableAvailable(ECollectableKind::SecretBox, 0);
  };
  EXPECT_TRUE(cases());
  // The running window has to survive a restart unchanged, with the same start and end in the
  // snapshot.
  StartAgain();
  EXPECT_NE(Snapshots().find(running), std::string::npos);
  GoTo("2026-03-06 23:44:59");
  EXPECT_TRUE(Runs("case_chase"));
  // Emptied here so that only the end is in it. Half a minute after the end it must still hold a
  // single entry; a second one would mean that the event was closed twice.
  told.clear();
  GoTo("2026-03-06 23:45:00");
  EXPECT_EQ(told, "-case_chase 23:45 ");
  GoTo("2026-03-06 23:45:30");
  EXPECT_EQ(told, "-case_chase 23:45 ");
  EXPECT_EQ(Snapshots().find("case_chase"), std::string::npos);
}

TEST_F(LiveEventsCalendarTest, AWindowIsInUtcAndItsLastMinuteCountsWhole) {
  struct Case {
    const char *id, *config, *time;
    bool open;
  };
  constexpr const char
      *lap = R"({"requiredLevel": 21, "eventStartDay": 3, "startHours": 18, "endHours": 20})",
      *allDay = R"({"eventStartDay": "Monday"})",
      *late = R"({"eventStartDay": 3, "startHours": 20, "endHours": 4})",
      *far = R"({"requiredLevel": 22, "eventStartDay": 3})", *off = R"({"enabled": false})",
      *bonus = R"({"requiredLevel": 2})",
      *cases = R"({"eventStartTime": "09:30:00", "eventEndTime": "18:00:00", "eventStartDay": 3})";
  // The rows go forward in time. Day 3 is Wednesday, the 11th. Hours 18 to 20 are open until
  // 20:00:59 and shut at 20:01:00. A window from 20 to 4 doesn't reach over midnight: it is shut
  // even at 20:00. Each import starts from the defaults: after the rows with level 22 and with
  // `enabled` off, the Monday config is open all day again.
  for (const Case& c : {Case{"lucky_lap", lap, "2026-03-10 19:00:00", false},
                        {"lucky_lap", lap, "2026-03-11 17:59:59", false},
                        {"lucky_lap", lap, "2026-03-11 18:00:00", true},
                        {"case_chase", cases, "2026-03-11 18:00:59", true},
                        {"case_chase", cases, "2026-03-11 18:01:00", false},
                        {"lucky_lap", late, "2026-03-11 20:00:00", false},
                        {"lucky_lap", lap, "2026-03-11 20:00:59", true},
                        {"lucky_lap", lap, "2026-03-11 20:01:00", false},
                        {"lucky_lap", far, "2026-03-11 20:01:00", false},
                        {"lucky_lap", allDay, "2026-03-16 00:00:00", true},
                        {"lucky_lap", off, "2026-03-16 00:00:00", false},
                        {"lucky_lap", allDay, "2026-03-16 23:59:59", true},
                        {"lucky_lap", allDay, "2026-03-17 00:00:00", false},
                        {"car_bonus", bonus, "2026-03-17 00:14:59", false},
                        {"car_bonus", bonus, "2026-03-17 00:15:00", true},
                        {"car_bonus", bonus, "2026-03-18 23:44:59", true},
                        {"car_bonus", off, "2026-03-18 23:44:59", false},
                        {"car_bonus", bonus, "2026-03-18 23:45:00", false}}) {
    Import(c.id, c.config);
    GoTo(c.time);
    EXPECT_EQ(EventOf(c.id)->Config()->IsEventActive(), c.open) << c.id << " " << c.config << " " << c.time;
  }
  Import("lucky_lap", allDay);
  // A whole day without its last minute: 24 * 60 - 1.
  EXPECT_EQ(EventOf("lucky_lap")->Config()->GetLenght(), 1439);
  // From Tuesday 00:15 to Wednesday 23:45 is 47 and a half hours, or 2850 minutes.
  EXPECT_EQ(EventOf("car_bonus")->Config()->GetLenght(), 2850);
}

TEST_F(LiveEventsCalendarTest, TheDebugMenuOpensAndClosesThem) {
  // A Thursday, when none of the three has its window, so it is the switch alone that opens them.
  // Check makes the service act on it.
  GoTo("2026-03-12 12:00:00");
  for (const char* id : {"car_bonus", "case_chase", "lucky_lap"}) {
    ASSERT_FALSE(Runs(id)) << id;
    EventOf(id)->Config()->SetEnabled(true);
    Check();
    EXPECT_TRUE(Runs(id)) << id;
    EventOf(id)->Config()->SetEnabled(false);
    Check();
    EXPECT_FALSE(Runs(id)) << id;
  }
}

TEST_F(LiveEventsCalendarTest, AYearBringsEachEventInEachOfItsWindows) {
  GoTo("2026-03-02 00:00:00");
  // Beginning on a Monday and lasting 364 days, the time holds exactly 52 whole weeks, so each
  // weekly window is met 52 times and none is cut off.
  const DateTime end = Time::UtcNow() + TimeSpan::FromDays(52 * 7);
  std::set<std::string> stuck;
  told.clear();
  while (Time::UtcNow() < end) {
    // Steps of five minutes land exactly on 00:15 and 23:45.
    clock.Advance(300);
    Check();
    // Events and snapshots must match one to one. The insertion finds doubles, each triggered
    // event takes its own id out, and whatever is left over belongs to no running event.
    std::set<std::string> kept;
    for (const auto& snapshot : profile().LiveOpsEventsSnapshots()) {
      EXPECT_TRUE(kept.insert(snapshot->EventId).second) << "two snapshots of " << snapshot->EventId;
    }
    for (const auto& event : events().GetAllEvents()) {
      const std::string id(event->Id());
      EXPECT_EQ(event->IsEventTriggered(), kept.erase(id) == 1) << id << " at " << Time::UtcNow().ToText();
    }
    EXPECT_TRUE(kept.empty());
    // One mismatch would repeat itself at thousands of later steps, so the first one ends the
    // test.
    if (HasFailure()) return;
  }
  std::map<std::string, int> times;
  for (const std::string& word : Split(told, " ")) {
    // Each entry is a signed id followed by a time. The split makes the time a word of its own,
    // which has no sign and is passed over.
    if (word.starts_with('+') || word.starts_with('-')) ++times[word];
  }
  for (const auto& event : events().GetAllEvents()) {
    const std::string id(event->Id());
    if (id == "collectable_currency") continue;
    const int windows = id == "record_of_the_day" ? 364 : 52;
    EXPECT_EQ(times["+" + id], windows) << id;
    EXPECT_EQ(times["-" + id], windows) << id;
  }
}
