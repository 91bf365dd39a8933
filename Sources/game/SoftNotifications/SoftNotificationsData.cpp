/*
 * Lists for reflection what the profile remembers of earlier questions about notifications.
 */
#include "Sources/game/SoftNotifications/SoftNotificationsData.h"

namespace Ortavia::Velodash {

REFLECT(SoftNotificationsData) {
  FIELD(isFirstRequestWasShown);
  FIELD(lastShownTime);
  FIELD(showCount);
  FIELD(usedTriggers);
}

}  // namespace Ortavia::Velodash
