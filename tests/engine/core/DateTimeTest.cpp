/*
 * Checks dates and spans of time through their text forms, their arithmetic and their conversions
 * between zones. A fixture pins the process to one time zone before each test of dates, because
 * local times and their offsets depend on it. Moments are built, written and read back, so that
 * text and value must agree both ways. Sums beyond the range of a type stop at its limits, while
 * days that don't exist are refused.
 */
#include "engine/core/DateTime.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/core/Strings.h"

namespace engine {

class DateTimeTest : public testing::Test {
 protected:
  DateTimeTest() { SetZone("Europe/Berlin"); }
  ~DateTimeTest() override { SetZone(""); }
  // tzset makes the C library read TZ again. An empty name removes the variable, and as TZ belongs
  // to the whole process, the destructor does so to keep the zone out of later tests.
  static void SetZone(const char* zone) {
    *zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
    tzset();
  }
};

TEST_F(DateTimeTest, WritesAndReadsItsForms) {
  // A tick is 100 nanoseconds, so 1234567 of them are the fraction .1234567 that form O writes.
  DateTime moment = DateTime(2026, 12, 22, 20, 5, 9, TimeKind::Utc) + TimeSpan(1234567);
  struct {
    const char* form;
    const char* text;
  } cases[] = {{"O", "2026-12-22T20:05:09.1234567Z"},
               {"", "12/22/2026 20:05:09"},
               {"yyyy-MM-dd HH:mm", "2026-12-22 20:05"},
               {"hh:mm:ss", "08:05:09"},
               {"ddd, d MMM yy h:mm tt", "Tue, 22 Dec 26 8:05 PM"},
               {"HH:mm:ss dd.MM.yyyy", "20:05:09 22.12.2026"},
               {"dd.MM.yyyy,HH:mm", "22.12.2026,20:05"},
               {"'at' H\\h", "at 20h"}};
  for (auto& c : cases) EXPECT_EQ(moment.ToText(c.form), c.text);

  DateTime read = DateTime::Parse("2026-12-22T20:05:09.1234567Z");
  EXPECT_EQ(read, moment);
  EXPECT_EQ(read.Kind(), TimeKind::Utc);
  // Digits after the seventh are dropped, not rounded, or the last one would become 8.
  EXPECT_EQ(DateTime::Parse("2026-12-22T20:05:09.123456789Z"), moment);
  EXPECT_EQ(DateTime(2025, 3, 1, 10, 15).ToText("O"), "2025-03-01T10:15:00.0000000");
  DateTime local = DateTime(2026, 7, 1, 12, 0, 0, TimeKind::Local);
  EXPECT_EQ(local.ToText("O"), "2026-07-01T12:00:00.0000000+02:00");
  // 05:00 at five hours behind UTC is 10:00 UTC, which is 12:00 in Berlin in summer.
  EXPECT_EQ(DateTime::Parse("2026-07-01T05:00:00-05:00"), local);
  EXPECT_EQ(DateTime::Parse(local.ToText("O")), local);
  EXPECT_EQ(DateTime::Parse(local.ToText("O")).Kind(), TimeKind::Local);
  EXPECT_EQ(DateTime::Parse("12/22/2026").Kind(), TimeKind::None);
  EXPECT_EQ(DateTime::TryParseExact("2026-12-22 20:05", "yyyy-MM-dd HH:mm"), DateTime(2026, 12, 22, 20, 5));
  for (const char* bad :
       {"", "2026-13-01", "2026-02-30", "22.12.2026", "2026-12-22T25:00:00", "12/22/2026 x"}) {
    EXPECT_FALSE(DateTime::TryParse(bad)) << bad;
  }
  // An exact form takes no missing, additional or shorter parts: 8:05 fails because HH wants two
  // digits.
  for (const char* other : {"2026-12-22 20:05:01", "2026-12-22", "2026-12-22 8:05", "26-12-22 20:05",
                            "2026-12-22T20:05", " 2026-12-22 20:05", "2026-12-22 20:60", ""}) {
    EXPECT_FALSE(DateTime::TryParseExact(other, "yyyy-MM-dd HH:mm")) << other;
  }
}

TEST_F(DateTimeTest, CountsInTheCalendarAndAcrossZones) {
  DateTime leap(2024, 2, 29);
  // 365 days after 29 February 2024 comes 28 February 2025, so 366 lead to 1 March.
  EXPECT_EQ((leap + TimeSpan::FromDays(366)).ToText("yyyy-MM-dd"), "2025-03-01");
  EXPECT_EQ(leap.DayOfWeek(), 4);
  EXPECT_EQ(DateTime(2024, 12, 31).DayOfYear(), 366);
  EXPECT_EQ(DateTime::FromUnixSeconds(0).ToText("O"), "1970-01-01T00:00:00.0000000Z");
  EXPECT_EQ(DateTime::FromUnixSeconds(1'700'000'000).UnixSeconds(), 1'700'000'000);
  DateTime summer(2026, 7, 1, 12, 0, 0, TimeKind::Utc), winter(2026, 1, 1, 12, 0, 0, TimeKind::Utc);
  EXPECT_EQ(summer.ToLocal().Hour(), 14);
  EXPECT_EQ(winter.ToLocal().Hour(), 13);
  EXPECT_EQ(summer.ToLocal().ToUtc(), summer);
  for (DateTime time : {summer, summer.ToLocal(), DateTime(2026, 5, 5)}) {
    EXPECT_EQ(DateTime::FromPacked(time.Packed()), time);
    EXPECT_EQ(DateTime::FromPacked(time.Packed()).Kind(), time.Kind());
  }
  // The hour that summer time skips, and the days around both changes.
  for (DateTime time(2026, 1, 1, 0, 30, 0, TimeKind::Utc); time.Year() == 2026; time += TimeSpan(1, 0, 0)) {
    // 00:30 and 01:30 UTC are both 02:30 in Berlin that night, and the way back picks the first.
    if (time == DateTime(2026, 10, 25, 1, 30)) continue;  // its local hour comes a second time
    ASSERT_EQ(time.ToLocal().ToUtc(), time) << time.ToText("O");
  }
  SetZone("America/New_York");
  EXPECT_EQ(DateTime(2026, 11, 1, 12, 0, 0, TimeKind::Local).ToUtc().Hour(), 17);
  EXPECT_EQ(DateTime(1965, 7, 1, 12, 0, 0, TimeKind::Utc).ToLocal().Hour(), 8);
  // This zone lies behind UTC, so the local time would fall before the earliest moment; it stays
  // there instead.
  EXPECT_EQ(DateTime::min.ToLocal(), DateTime::min);
  EXPECT_EQ(DateTime::max + TimeSpan::FromDays(1), DateTime::max);
  EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX), DateTime::max);
  EXPECT_THROW(DateTime(2023, 2, 29), RangeError);
}

TEST(TimeSpan, WritesAndReadsItsForms) {
  struct {
    TimeSpan span;
    const char* text;
  } cases[] = {{TimeSpan(0, 18, 0), "00:18:00"},
               {TimeSpan(1, 6, 0, 0), "1.06:00:00"},
               {TimeSpan() - TimeSpan(0, 0, 5), "-00:00:05"},
               {TimeSpan(0, 0, 1) + TimeSpan(5), "00:00:01.0000005"},
               {TimeSpan::min, "-10675199.02:48:05.4775808"}};
  for (auto& c : cases) EXPECT_EQ(c.span.ToText(), c.text);
  for (auto& c : cases) EXPECT_EQ(TimeSpan::Parse(c.text), c.span);
  // A bare number counts days, while two parts are hours and minutes.
  EXPECT_EQ(TimeSpan::Parse("14"), TimeSpan::FromDays(14));
  EXPECT_EQ(TimeSpan::Parse("01:30"), TimeSpan(1, 30, 0));
  EXPECT_EQ(TimeSpan(2, 3, 4, 5).ToText("d.hh:mm:ss"), "2.03:04:05");
  for (const char* bad : {"", "24:00:00", "1:60", "00:00:60", "1.2.3", "x", "00:00:01.", "00:00:01.12345678",
                          "10675199.03:00:00", "1:2:3:4"})
    EXPECT_FALSE(TimeSpan::TryParse(bad)) << bad;
  EXPECT_EQ(TimeSpan::FromSeconds(1e30), TimeSpan::max);
  // A billion hours are 3.6e19 ticks, more than the 9.2e18 that 64 bits hold, so the result must
  // stop at the limit and not wrap round.
  EXPECT_EQ(TimeSpan(1'000'000'000, 15, 0), TimeSpan::max);
  EXPECT_EQ(TimeSpan(-1'000'000'000, 0, 0), TimeSpan::min);
  EXPECT_EQ(TimeSpan::max + TimeSpan(1), TimeSpan::max);
}

}  // namespace engine
