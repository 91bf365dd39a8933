#include "Sources/game/Data/MonthlyEvent/MonthlyEventsBank.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventConfigData) {
  FIELD(eventId);
  FIELD(enabled);
  FIELD(startDate);
  FIELD(endDate);
}
REFLECT(MonthlyEventsBank) {
  BASE(Asset);
  FIELD(configs);
}

}  // namespace Ortavia::Velodash::MonthlyEvent
