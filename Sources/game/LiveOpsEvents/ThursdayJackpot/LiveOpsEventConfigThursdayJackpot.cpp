#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"

#include "Sources/Common/Time/UnixTimeProvider.h"
#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"
#include "engine/host/Time.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(ThursdayJackpotData) {
  BASE(WeeklyEventData);
  FIELD(lotConfig);
}
REFLECT(LiveOpsEventConfigThursdayJackpot) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

using Config = LiveOpsEventConfigThursdayJackpot;

engine::Ref<LiveOpsEvent> Config::CreateEvent() const { return engine::New<LiveOpsEventThursdayJackpot>(); }

void Config::SetEnabled(bool enabled) {
  _enabled = enabled;
  RenewStateProvider();
}

engine::Ref<ILiveOpsEventsLenghtProvider> Config::CreateStateProvider() const {
  if (!_enabled) return WeeklyEventConfig::CreateStateProvider();
  return engine::New<WeeklyWindowActivationStateProvider>(
      UnixTimeProvider::Instance(), DayOfWeek(engine::Time::UtcNow().ToLocal().DayOfWeek()),
      engine::TimeSpan(), engine::TimeSpan(23, 59, 59));
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
