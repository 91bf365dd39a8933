/*
 * Runs the scheduler over small sets of notifications and compares the outcome as text. Item is
 * the least a schedulable needs: it remembers its first time, lets the scheduler move it and
 * judges by the difference whether it is still worth showing. Apart and Quiet build the settings
 * and can be nested, and Scheduled turns a result into one line, the scheduled ones first and
 * those left out after them. The table can therefore state a whole schedule in a single string.
 */
#include "packages/notifications/Runtime/Implementation/DefaultScheduler.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "packages/notifications/Runtime/NotificationsContainer.h"

using namespace engine;
using namespace RiruzuraVozav::Notifications;

namespace {

using Rank = RiruzuraVozav::Notifications::Priority;

struct Item final : Object, ISchedulable {
  int id;
  Rank priority;
  // The first time stays as it was while the other is moved, so relevance is measured from the
  // original plan however often the scheduler moves the item.
  DateTime initial, time;
  std::optional<TimeSpan> radius, relevance;
  Item(int id, std::string_view time, Rank priority = Rank::High, std::string_view radius = {},
       std::string_view relevance = {})
      : id(id), priority(priority), initial(DateTime::Parse(time)), time(initial) {
    // An empty text leaves the limit unset, which means no limit rather than one of zero.
    if (!radius.empty()) this->radius = TimeSpan::Parse(radius);
    if (!relevance.empty()) this->relevance = TimeSpan::Parse(relevance);
  }
  int Id() const override { return id; }
  Rank Priority() const override { return priority; }
  DateTime ScheduledFireTime() const override { return time; }
  void SetScheduledFireTime(DateTime moved) override { time = moved; }
  // The end itself is excluded: planned for 23:30 with two hours of relevance, an item is dropped
  // if it would come at 01:30 or later.
  bool IsRelevantAtScheduledTime() const override { return !relevance || time < initial + *relevance; }
  std::optional<TimeSpan> NeighborIntoleranceRadius() const override { return radius; }
};

SchedulerSettings Apart(std::string interval) {
  SchedulerSettings settings;
  settings.minimalNotificationIntervalEnabled = true;
  settings.minimalNotificationInterval = std::move(interval);
  return settings;
}
// Takes settings to add to, so a quiet time and a distance can be combined.
SchedulerSettings Quiet(std::string start, std::string end, SchedulerSettings settings = {}) {
  settings.doNotDisturbIntervalEnabled = true;
  settings.doNotDisturbStart = std::move(start);
  settings.doNotDisturbEnd = std::move(end);
  return settings;
}

/// "1 10:00:00, 2 10:00:15 without 3", in the order in which they are handed over.
std::string Scheduled(const SchedulerSettings& settings, const Schedulables& items) {
  Ref<ISchedulerResult> result = New<DefaultScheduler>()->CalculateSchedule(settings, items);
  std::string text;
  for (const auto& item : result->Scheduled())
    text += std::to_string(item->Id()) + " " + item->ScheduledFireTime().ToText("dd HH:mm:ss") + ", ";
  // Those left out are read from the concrete result type.
  for (const auto& item : As<DefaultNotificationSchedulerResult>(result)->NotScheduled)
    text += "no " + std::to_string(item->Id()) + ", ";
  return text;
}

}  // namespace

// With 15 seconds between them, 10:00:05 moves to 10:00:15, and 10:00:20 is then too near and
// moves to 10:00:30. A more important one keeps its time and the others queue behind it, even one
// planned earlier: 09:30 with low priority ends at 12:00, after 10:00 and 11:00. A radius includes
// its edge, so two equals exactly an hour apart, each with a radius of an hour, both drop out.
TEST(DefaultSchedulerTest, NotificationsKeepTheirDistance) {
  const std::string ten = "2026-03-02T10:00:00";
  // A quiet time includes its start but not its end. In the last case 20:00 plus twelve hours is
  // 08:00, which is quiet and becomes 09:00. Twelve hours later it is 21:00, quiet again, so the
  // next one waits for 09:00 of the following day.
  struct {
    const char* what;
    SchedulerSettings settings;
    Schedulables items;
    const char* scheduled;
  } cases[] = {
      {"nothing", Apart("00:00:15"), {}, ""},
      {"too soon after another",
       Apart("00:00:15"),
       {New<Item>(1, ten), New<Item>(2, "2026-03-02T10:00:05"), New<Item>(3, "2026-03-02T10:00:20")},
       "1 02 10:00:00, 2 02 10:00:15, 3 02 10:00:30, "},
      {"in the night",
       Quiet("22:00", "08:00"),
       {New<Item>(1, "2026-03-02T23:30:00"), New<Item>(2, "2026-03-03T03:00:00"),
        New<Item>(3, "2026-03-02T23:30:00", Priority::High, "", "02:00"), New<Item>(4, ten)},
       "4 02 10:00:00, 1 03 08:00:00, 2 03 08:00:00, no 3, "},
      {"a night without length",
       Quiet("08:00", "08:00"),
       {New<Item>(1, "2026-03-02T08:00:00")},
       "1 02 08:00:00, "},
      {"near a more important one",
       {},
       {New<Item>(1, "2026-03-02T10:30:00", Priority::Medium, "01:00"), New<Item>(2, ten)},
       "2 02 10:00:00, no 1, "},
      {"two that can't bear each other",
       {},
       {New<Item>(1, ten, Priority::Low, "01:00"),
        New<Item>(2, "2026-03-02T11:00:00", Priority::Low, "01:00")},
       "no 1, no 2, "},
      {"makes way for a more important one",
       Apart("01:00"),
       {New<Item>(1, "2026-03-02T10:10:00", Priority::Medium), New<Item>(2, ten),
        New<Item>(3, "2026-03-02T09:30:00", Priority::Low)},
       "2 02 10:00:00, 1 02 11:00:00, 3 02 12:00:00, "},
      {"makes way into the night, and out of it",
       Quiet("22:00", "08:00", Apart("01:00")),
       {New<Item>(1, "2026-03-02T21:40:00", Priority::Medium), New<Item>(2, "2026-03-02T21:30:00")},
       "2 02 21:30:00, 1 03 08:00:00, "},
      {"the distance is longer than the night",
       Quiet("22:00", "06:00", Apart("12:00")),
       {New<Item>(1, "2026-03-02T20:30:00", Priority::Medium), New<Item>(2, "2026-03-02T20:00:00")},
       "2 02 20:00:00, 1 03 08:00:00, "},
      {"pushed on into later nights",
       Quiet("21:00", "09:00", Apart("12:00")),
       {New<Item>(1, "2026-03-02T20:00:00"), New<Item>(2, "2026-03-02T20:00:00"),
        New<Item>(3, "2026-03-02T20:00:00"), New<Item>(4, "2026-03-02T20:00:00")},
       "1 02 20:00:00, 2 03 09:00:00, 3 04 09:00:00, 4 05 09:00:00, "},
  };
  for (const auto& c : cases) EXPECT_EQ(Scheduled(c.settings, c.items), c.scheduled) << c.what;
}

TEST(DefaultSchedulerTest, ItSaysWhatItDid) {
  auto high = New<Item>(12, "2026-03-02T10:00:00", Priority::High, "01:00");
  // Same time and same rank, so neither gives way to the other and both are left out.
  auto neighbour = New<Item>(14, "2026-03-02T10:00:00", Priority::High, "01:00");
  Ref<ISchedulerResult> result =
      New<DefaultScheduler>()->CalculateSchedule(SchedulerSettings(), {high, neighbour});
  const std::string message = result->ResultMessage();
  // Just the beginning and the end are compared, which leaves the lines between them free to
  // change.
  EXPECT_TRUE(message.starts_with("Scheduler result:\nLoops: 1\nIsMinimumIntervalOk: True\n")) << message;
  EXPECT_TRUE(message.ends_with("Scheduled: 0\nNotScheduled: 2\nNot scheduled ids:  12 14\n")) << message;
}
