/*
 * Describes the notification types to the engine's reflection, with one REFLECT block for each
 * type that has REFLECTED in the header. Fields are named by their members, so one that is renamed
 * or removed there has to follow here, and a new one stays unknown to reflection until it is
 * listed. BASE names just the Asset parent: the plain interfaces, INotificationProfile and
 * ISchedulerSettings, hold no fields and are left out.
 */
#include "packages/notifications/Runtime/NotificationsContainer.h"

namespace RiruzuraVozav::Notifications {

// No fields of its own: what a provider needs is up to the classes derived from it.
REFLECT(KeysProvider) { BASE(Asset); }
REFLECT(NotificationProfile) {
  FIELD(platform);
  FIELD(priority);
  FIELD(id);
  FIELD(enabled);
  FIELD(keysProvider);
  FIELD(titleKey);
  FIELD(subTitleKey);
  FIELD(textKey);
  FIELD(androidSmallIcon);
  FIELD(androidLargeIcon);
  FIELD(intentData);
  FIELD(androidChannelId);
  FIELD(number);
  FIELD(style);
  FIELD(conditionName);
  FIELD(timeOffset);
  FIELD(hasRelevanceTime);
  FIELD(relevanceTime);
  FIELD(isRepeating);
  FIELD(repeatingFireTime);
  FIELD(repeatInterval);
  FIELD(removeIfHasNeighbors);
  FIELD(neighbourIntoleranceRadius);
}
REFLECT(SchedulerSettings) {
  FIELD(doNotDisturbIntervalEnabled);
  FIELD(doNotDisturbStart);
  FIELD(doNotDisturbEnd);
  FIELD(minimalNotificationIntervalEnabled);
  FIELD(minimalNotificationInterval);
  FIELD(planingHorizonDays);
}
REFLECT(ChannelProfile) {
  FIELD(id);
  FIELD(nameKey);
  FIELD(descriptionKey);
  FIELD(group);
  FIELD(importance);
  FIELD(canBypassDnd);
  FIELD(canShowBadge);
  FIELD(enableLights);
  FIELD(enableVibration);
  FIELD(vibrationPattern);
  FIELD(lockScreenVisibility);
}
REFLECT(NotificationChannelGroupProfile) {
  FIELD(id);
  FIELD(nameKey);
  FIELD(descriptionKey);
}
REFLECT(NotificationsContainer) {
  BASE(Asset);
  FIELD(schedulerSettings);
  FIELD(profiles);
  FIELD(channelGroups);
  FIELD(channelProfiles);
}

}  // namespace RiruzuraVozav::Notifications
