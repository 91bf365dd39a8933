/*
 * Lists the reflected fields that record the notification requests and their used triggers.
 */
#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"

namespace Ortavia::Velodash {

REFLECT(SoftNotificationsData) {
  FIELD(isFirstRequestWasShown);
  FIELD(lastShownTime);
  FIELD(showCount);
  FIELD(usedTriggers);
}

}  // namespace Ortavia::Velodash
