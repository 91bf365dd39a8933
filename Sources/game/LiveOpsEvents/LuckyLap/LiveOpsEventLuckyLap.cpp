/*
 * Makes the event of one weekday: its window from the config's numbers, and the type of its popup.
 */
#include "Sources/game/LiveOpsEvents/LuckyLap/LiveOpsEventLuckyLap.h"

#include "Sources/game/LiveOpsEvents/LuckyLap/UI/UILiveOpsPopupLuckyLap.h"

using engine::TimeSpan;

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(LuckyLapData) {
  FIELD(enabled);
  FIELD(requiredLevel);
  FIELD(eventStartDay);
  FIELD(startHours);
  FIELD(startMinutes);
  FIELD(endHours);
  FIELD(endMinutes);
}
REFLECT(LiveOpsEventConfigLuckyLap) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigLuckyLap::CreateEvent() const {
  return engine::New<LiveOpsEventLuckyLap>();
}

engine::Ref<ILiveOpsEventsLenghtProvider> LiveOpsEventConfigLuckyLap::CreateStateProvider() const {
  using Provider = DailyWindowActivationStateProvider;
  Provider::Window window{
      .enabled = data.enabled, .requiredLevel = data.requiredLevel, .day = data.eventStartDay};
  const TimeSpan start(data.startHours, data.startMinutes, 0), end(data.endHours, data.endMinutes, 0);
  // One number other than 0 is enough to set both ends: an end of 18:30 alone gives 0:00 to 18:30.
  // Four zeros leave the window its default hours.
  if (start != TimeSpan() || end != TimeSpan()) window.start = start, window.end = end;
  return engine::New<Provider>(_playerProfile, window);
}

const engine::TypeInfo& LiveOpsEventLuckyLap::GetViewType() const {
  // Named here and not in the header, which thus needs no include of the popup.
  return engine::TypeOf<UILiveOpsPopupLuckyLap>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
