/*
 * Moves and drops notifications until they keep the rules on distance, quiet hours, relevance and
 * neighbours. CalculateSchedule splits them by priority and runs Filter on each group, the most
 * important first; where a minimal interval is set, the times a group gets are blocked for those
 * after it. Filter repeats its passes because mending one rule can break another. Times only move
 * later, so an item pushed too far loses its relevance and is dropped. The items are shared with
 * the caller, who sees the new times on them.
 */
#include "packages/notifications/Runtime/Implementation/DefaultScheduler.h"

#include <algorithm>
#include <iterator>
#include <map>

#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/host/Time.h"

using namespace engine;

namespace RiruzuraVozav::Notifications {

namespace {

/// From its begin to just before its end.
struct Interval {
  DateTime Begin, End;
  Interval(DateTime begin, DateTime end) : Begin(begin), End(end) {
    if (begin > end) throw ArgumentError("Begin date must be less than end date");
  }
  // The end is outside, so an item moved to End has really left the interval.
  bool Contains(DateTime date) const { return Begin <= date && date < End; }
};
using Intervals = std::vector<Interval>;

constexpr TimeSpan Day(1, 0, 0, 0);

DateTime TimeOf(const Ref<ISchedulable>& item) { return item->ScheduledFireTime(); }

Intervals GenerateIntervals(DateTime startDate, DateTime endDate, TimeSpan beginTime, TimeSpan endTime) {
  Intervals intervals;
  TimeSpan length = endTime - beginTime;
  // 22:00 to 08:00 gives -14 hours, and a day more makes it 10.
  if (beginTime > endTime) length += Day;
  // Starts a day early because last night's interval may reach into the first morning.
  for (DateTime day = startDate - Day; day < endDate + Day; day += Day) {
    const DateTime begin = day.Date() + beginTime;
    intervals.emplace_back(begin, begin + length);
  }
  return intervals;
}

/// Apart from each other, and in their order.
Intervals CombineIntervals(Intervals intervals) {
  // Sorted by begin, each interval can only meet the last one combined. 22:00 to 08:00 and 07:00
  // to 09:00 become 22:00 to 09:00; ones that merely touch are joined, too.
  std::ranges::sort(intervals, {}, &Interval::Begin);
  Intervals combined;
  for (const Interval& interval : intervals) {
    if (!combined.empty() && interval.Begin <= combined.back().End) {
      combined.back().End = std::max(combined.back().End, interval.End);
    } else {
      combined.push_back(interval);
    }
  }
  return combined;
}

// Each item is measured against the one before it in the list, which may just have moved, so a
// push runs on: 10:00, 10:10 and 10:20 with half an hour between become 10:00, 10:30 and 11:00.
void EnsureMinimumInterval(const Schedulables& items, TimeSpan interval) {
  for (size_t i = 1; i < items.size(); ++i) {
    if (TimeOf(items[i]) - TimeOf(items[i - 1]) < interval)
      items[i]->SetScheduledFireTime(TimeOf(items[i - 1]) + interval);
  }
}
bool CheckMinimalInterval(const Schedulables& items, TimeSpan interval) {
  return std::ranges::adjacent_find(items, [interval](const auto& earlier, const auto& later) {
           return TimeOf(later) - TimeOf(earlier) < interval;
         }) == items.end();
}

void EnsureRelevance(Schedulables& items, Schedulables& notScheduled) {
  // Stable, because the distances are measured between neighbours in the list and its order has to
  // last.
  auto dropped = std::ranges::stable_partition(
      items, [](const auto& item) { return item->IsRelevantAtScheduledTime(); });
  std::ranges::move(dropped, std::back_inserter(notScheduled));
  items.erase(dropped.begin(), dropped.end());
}
bool CheckRelevance(const Schedulables& items) {
  return std::ranges::all_of(items, [](const auto& item) { return item->IsRelevantAtScheduledTime(); });
}

// One pass is enough while the intervals are in order: leaving one can only lead into a later one,
// which is still to come. 23:30 in a night until 08:00 becomes 08:00.
void EnsureNotInIntervals(const Schedulables& items, const Intervals& intervals) {
  for (const auto& item : items) {
    for (const Interval& interval : intervals)
      if (interval.Contains(TimeOf(item))) item->SetScheduledFireTime(interval.End);
  }
}
bool CheckNotInIntervals(const Schedulables& items, const Intervals& intervals) {
  return std::ranges::none_of(intervals, [&](const Interval& interval) {
    return std::ranges::any_of(items, [&](const auto& item) { return interval.Contains(TimeOf(item)); });
  });
}

/// In a list in the order of time.
bool IsTooCloseToNeighbour(const Schedulables& items, size_t place) {
  const std::optional<TimeSpan> radius = items[place]->NeighborIntoleranceRadius();
  if (!radius) return false;
  const DateTime time = TimeOf(items[place]);
  // Only the item's own radius counts, and its edge is too close as well: with 30 minutes at
  // 12:00, a neighbour at 12:30 is refused.
  return (place > 0 && TimeOf(items[place - 1]) >= time - *radius) ||
         (place + 1 < items.size() && TimeOf(items[place + 1]) <= time + *radius);
}
/// Two that are too close to each other both go.
void EnsureNeighbourTolerance(Schedulables& items, const Schedulables& scheduledEarlier,
                              Schedulables& notScheduled) {
  // A copy that isn't shortened while items shrinks, so the second of a close pair still sees the
  // first and goes as well.
  Schedulables all = scheduledEarlier;
  all.insert(all.end(), items.begin(), items.end());
  std::ranges::stable_sort(all, {}, TimeOf);
  for (size_t i = 0; i < all.size(); ++i) {
    if (!IsTooCloseToNeighbour(all, i)) continue;
    auto movable = std::ranges::find(items, all[i]);
    // One scheduled earlier stays, even if it's the one that minds.
    if (movable == items.end()) continue;
    items.erase(movable);
    notScheduled.push_back(all[i]);
  }
}
bool CheckNeighbourTolerance(Schedulables& items) {
  std::ranges::stable_sort(items, {}, TimeOf);
  for (size_t i = 0; i < items.size(); ++i)
    if (IsTooCloseToNeighbour(items, i)) return false;
  return true;
}

/// One priority. What it can't bring into order after many passes goes out all the same.
DefaultNotificationSchedulerResult Filter(const ISchedulerSettings& settings, Schedulables items,
                                          const Schedulables& scheduledEarlier, const Intervals& intervals) {
  constexpr int MaxLoops = 999;
  DefaultNotificationSchedulerResult result;
  const int64_t start = Time::Ticks();
  const TimeSpan minimalInterval = settings.MinimalNotificationInterval();
  const bool keepsInterval = settings.MinimalNotificationIntervalEnabled();
  for (bool isInOrder = false; !isInOrder;) {
    // Gives up after 999 passes and leaves Loops at 1000; a group that came into order shows the
    // number of its passes.
    if (result.Loops++ == MaxLoops) break;
    if (keepsInterval) {
      EnsureMinimumInterval(items, minimalInterval);
      EnsureRelevance(items, result.NotScheduled);
    }
    EnsureNotInIntervals(items, intervals);
    EnsureRelevance(items, result.NotScheduled);
    EnsureNeighbourTolerance(items, scheduledEarlier, result.NotScheduled);
    isInOrder = (!keepsInterval || CheckMinimalInterval(items, minimalInterval)) &&
                CheckNotInIntervals(items, intervals) && CheckRelevance(items);
    // The call stands first: after a failed check && would skip it, and the sort with it.
    isInOrder = CheckNeighbourTolerance(items) && isInOrder;  // it sorts them for the next pass, too
  }
  result.CalculationTimeMilliseconds = TimeSpan(Time::Ticks() - start).TotalMilliseconds();
  result.IsMinimumIntervalOk = CheckMinimalInterval(items, minimalInterval);
  result.IsRelevanceOk = CheckRelevance(items);
  result.IsDoNotDisturbTimeOk = CheckNotInIntervals(items, intervals);
  result.IsNeighbourToleranceOk = CheckNeighbourTolerance(items);
  result.scheduled = std::move(items);
  return result;
}

}  // namespace

Ref<ISchedulerResult> DefaultScheduler::CalculateSchedule(const ISchedulerSettings& settings,
                                                          const Schedulables& schedulables) const {
  auto all = New<DefaultNotificationSchedulerResult>();
  std::map<Priority, Schedulables> groups;
  // The map runs from the lowest value up, so High comes first.
  for (const auto& item : schedulables) groups[item->Priority()].push_back(item);
  Intervals intervals;
  // minmax needs at least one element.
  if (settings.DoNotDisturbEnabled() && !schedulables.empty()) {
    auto [first, last] = std::ranges::minmax(schedulables, {}, TimeOf);
    // Where they keep a distance, each may push the last one on, and a night more.
    TimeSpan push;
    // Three items an hour apart give 25 hours each, so nights are made for 75 hours past the last
    // one.
    if (settings.MinimalNotificationIntervalEnabled())
      push = TimeSpan((settings.MinimalNotificationInterval() + Day).Ticks() * std::ssize(schedulables));
    intervals = GenerateIntervals(TimeOf(first), TimeOf(last) + push, settings.DoNotDisturbStart(),
                                  settings.DoNotDisturbEnd());
  }
  for (const auto& [priority, items] : groups) {
    const DefaultNotificationSchedulerResult group = Filter(settings, items, all->scheduled, intervals);
    all->scheduled.insert(all->scheduled.end(), group.scheduled.begin(), group.scheduled.end());
    all->NotScheduled.insert(all->NotScheduled.end(), group.NotScheduled.begin(), group.NotScheduled.end());
    all->Loops += group.Loops;
    all->IsMinimumIntervalOk &= group.IsMinimumIntervalOk;
    all->IsRelevanceOk &= group.IsRelevanceOk;
    all->IsDoNotDisturbTimeOk &= group.IsDoNotDisturbTimeOk;
    all->IsNeighbourToleranceOk &= group.IsNeighbourToleranceOk;
    all->CalculationTimeMilliseconds += group.CalculationTimeMilliseconds;
    if (!settings.MinimalNotificationIntervalEnabled()) continue;
    const TimeSpan radius = settings.MinimalNotificationInterval();
    // An item at 12:00 with an hour's interval blocks 11:00 until just before 13:00, so a less
    // important one at 11:30 moves to 13:00.
    for (const auto& item : group.scheduled)
      intervals.emplace_back(TimeOf(item) - radius, TimeOf(item) + radius);
    // The new ones were added at the end; EnsureNotInIntervals needs them in order.
    intervals = CombineIntervals(std::move(intervals));
  }
  return all;
}

std::string DefaultNotificationSchedulerResult::ResultMessage() const {
  std::string message = Format(
      "Scheduler result:\nLoops: {0}\nIsMinimumIntervalOk: {1}\nIsRelevanceOk: {2}\n"
      "IsDoNotDisturbTimeOk: {3}\nIsNeighbourToleranceOk: {4}\nCalculationTimeMilliseconds: {5}\n"
      "Scheduled: {6}\nNotScheduled: {7}\nNot scheduled ids: ",
      Loops, IsMinimumIntervalOk, IsRelevanceOk, IsDoNotDisturbTimeOk, IsNeighbourToleranceOk,
      CalculationTimeMilliseconds, scheduled.size(), NotScheduled.size());
  for (const auto& item : NotScheduled) message += " " + ToText(item->Id());
  return message + "\n";
}

}  // namespace RiruzuraVozav::Notifications
