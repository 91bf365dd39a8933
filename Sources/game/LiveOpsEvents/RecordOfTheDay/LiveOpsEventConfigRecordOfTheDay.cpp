#include "Sources/game/LiveOpsEvents/RecordOfTheDay/LiveOpsEventConfigRecordOfTheDay.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(RecordOfTheDayData) { FIELD(raceScoreByPlace).With(JsonListConverter()); }
REFLECT(LiveOpsEventConfigRecordOfTheDay) {
  BASE(Asset);
  FIELD(data);
}

}  // namespace Ortavia::Velodash::LiveOpsEvents
