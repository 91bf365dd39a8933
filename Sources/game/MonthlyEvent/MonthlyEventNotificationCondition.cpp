/*
 * Works out once when to remind the player that 24 hours of the season are left, and keeps that
 * answer even if it is empty.
 */
#include "Sources/game/MonthlyEvent/MonthlyEventNotificationCondition.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Data/MonthlyEvent/IMonthlyEventService.h"

namespace Ortavia::Velodash::MonthlyEvent {

static std::optional<engine::DateTime> LastDayOfSeason() {
  const auto& service = The::MonthlyEventService();
  if (!service || !UnixTimeProvider::Instance()->IsTimeReceived()) return {};
  const auto season = service->CurrentEvent();
  if (!season || !season->IsActive() || season->NotificationScheduled()) return {};
  const engine::DateTime lastDay = season->EndDate() - engine::TimeSpan::FromHours(24);
  // The end date is read as UTC: an end on the 31st at 12:00 gives the 30th at 12:00 UTC, turned
  // into local time.
  return lastDay.WithKind(engine::TimeKind::Utc).ToLocal();
}

std::optional<engine::DateTime> MonthlyEventNotificationCondition::FireDateTime() {
  if (!std::exchange(_isCalculated, true)) _cachedFireTime = LastDayOfSeason();
  return _cachedFireTime;
}

}  // namespace Ortavia::Velodash::MonthlyEvent
