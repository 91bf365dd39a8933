#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventConfigThursdayJackpot.h"

#include "Sources/game/LiveOpsEvents/ThursdayJackpot/LiveOpsEventThursdayJackpot.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(ThursdayJackpotData) {
  BASE(WeeklyEventData);
  FIELD(lotConfig);
}
REFLECT(LiveOpsEventConfigThursdayJackpot) {
  BASE(LiveOpsEventConfig);
  FIELD(data);
}

engine::Ref<LiveOpsEvent> LiveOpsEventConfigThursdayJackpot::CreateEvent() const {
  return engine::New<LiveOpsEventThursdayJackpot>();
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
