/*
 * Works out from the current time which weekly window matters now, and says whether it is open.
 * The constructor limits start and duration, and nothing is remembered between calls.
 */
#include "Sources/game/LiveOpsEvents/Core/WeeklyWindowActivationStateProvider.h"

#include "engine/core/Strings.h"

using engine::DateTime;
using engine::TimeSpan;

namespace Ortavia::Velodash::LiveOpsEvents {

using Provider = WeeklyWindowActivationStateProvider;

Provider::WeeklyWindowActivationStateProvider(engine::Ref<ITimeProvider> timeProvider,
                                              DayOfWeek activationDay, TimeSpan startTime, TimeSpan duration,
                                              std::function<bool()> isBlocked)
    : _timeProvider(std::move(timeProvider)),
      _activationDay(activationDay),
      _startTime(startTime),
      _duration(duration),
      _isBlocked(std::move(isBlocked)) {
  if (startTime < TimeSpan() || startTime >= TimeSpan::FromDays(1))
    throw engine::RangeError("Start time must be between 00:00 and 24:00.");
  if (duration <= TimeSpan() || duration >= TimeSpan::FromDays(7))
    throw engine::RangeError("Duration must be more than 0 and less than 7 days.");
}

bool Provider::IsEventActive() const {
  // The time is asked for only once it is received, and `_isBlocked` last; an empty function
  // blocks nothing.
  return IsReady() && RelevantWindow().IsInWindow(_timeProvider->DateTime()) && !(_isBlocked && _isBlocked());
}

Provider::ActivationWindow Provider::GetRelevantWindow(DateTime now, DayOfWeek activationDay,
                                                       TimeSpan startTime, TimeSpan duration) {
  // The added 7 keeps the sum from going negative: on Monday (1) an activation on Saturday (6)
  // gives (1 - 6 + 7) % 7 = 2 days.
  const int daysSince = (now.DayOfWeek() - int(activationDay) + 7) % 7;
  DateTime start = now.Date() - TimeSpan::FromDays(daysSince) + startTime;
  // Saturday 20:00 for 30 hours ends on Monday at 02:00; from that moment the start moves to next
  // Saturday. With daysSince 0 it stays, even if the window has ended.
  if (daysSince > 0 && start + duration <= now) start += TimeSpan::FromDays(7);
  return {start, start + duration};
}

TimeSpan Provider::HoursAndMinutes(std::string_view text) {
  const std::vector<std::string> parts = engine::Split(text, ":");
  if (parts.size() != 2) return {};
  const auto hours = engine::TryParse<int>(parts[0]), minutes = engine::TryParse<int>(parts[1]);
  // Hours have no upper limit here since durations share this; a start of 24 hours or more is
  // refused by the constructor.
  if (!hours || !minutes || *hours < 0 || *minutes < 0 || *minutes > 59) return {};
  return TimeSpan::FromHours(*hours) + TimeSpan::FromMinutes(*minutes);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
