/*
 * Works out afresh on each call, from the received time and the player's level, whether the window
 * is open.
 */
#include "Sources/game/LiveOpsEvents/Core/DailyWindowActivationStateProvider.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/Services/IPlayerProfileLiveOps.h"

using engine::DateTime;
using engine::TimeSpan;

namespace Ortavia::Velodash::LiveOpsEvents {

using Provider = DailyWindowActivationStateProvider;

bool Provider::IsReady() const { return UnixTimeProvider::Instance()->IsTimeReceived(); }

bool Provider::IsEventActive() const {
  if (!_window.enabled || _playerProfile->CurrentLevel() < _window.requiredLevel || !IsReady()) return false;
  const DateTime now = UnixTimeProvider::Instance()->DateTime();
  // Relies on both weekday enums counting alike.
  if (_window.day && int(*_window.day) != now.DayOfWeek()) return false;
  // Without its seconds, 23:45:59 still lies within an end of 23:45.
  const TimeSpan minute(now.Hour(), now.Minute(), 0);
  return _window.start <= minute && minute <= _window.end;
}

DateTime Provider::GetEndTime() const {
  // Today's midnight plus the closing time.
  return IsEventActive() ? UnixTimeProvider::Instance()->DateTime().Date() + _window.end : DateTime::max;
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
