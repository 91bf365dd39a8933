/*
 * Lists the reflected fields of a live event; both times are text.
 */
#include "Sources/game/PlayerProfile/Records/LiveOpsEventSnapshot.h"

namespace Ortavia::Velodash {

REFLECT(LiveOpsEventSnapshot) {
  FIELD(Id);
  FIELD(EventId);
  FIELD(_startTime);
  FIELD(_endTime);
}

}  // namespace Ortavia::Velodash
