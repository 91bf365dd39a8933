// What becomes of notifications and the right to show them.
#pragma once

#include "Sources/game/Services/Events/EventArea.h"

namespace Ortavia::Velodash {

enum class SoftNotificationRequestSource : int;
enum class SoftNotificationTriggerType : int;

struct NotificationEvents {
  GameEvent<> NotificationRequestShow;
  GameEvent<bool> NotificationRequestHide;                                        // result
  GameEvent<SoftNotificationTriggerType, int> SoftNotificationRequestShown;       // triggerType, count
  GameEvent<bool, SoftNotificationRequestSource> SoftNotificationPopupAction;     // isAllow, source
  GameEvent<SoftNotificationRequestSource> NotificationSystemPromtShow;           // source
  GameEvent<bool, SoftNotificationRequestSource> NotificationSystemPromptResult;  // isGranted, source
  GameEvent<bool> SettingsNotificationsToggled;                                   // isEnabled
};

EVENT_AREA(NotificationEvents);

}  // namespace Ortavia::Velodash
