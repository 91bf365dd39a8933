/*
 * Passes the game's notifications on to Android through the engine's wrapper. Initialize has to
 * run first: it registers groups and channels and remembers the channel ids, and
 * ScheduleNotification refuses a profile whose channel isn't among them. Names and texts go
 * through the localization provider on the way. Permission isn't stored here; each question about
 * it reads the phone's present status.
 */
#include "packages/notifications/Runtime/Implementation/AndroidNotificationCenter.h"

#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"

using namespace engine;
using Phone = engine::sdk::Notifications;

namespace RiruzuraVozav::Notifications {

std::string AuthorizationResult::ToText() const {
  std::optional<int> status;
  if (AndroidPermissionStatus) status = int(*AndroidPermissionStatus);
  return Format("IsGranted: {0}, Platform: {1}, AndroidPermissionStatus: {2}", IsGranted, NameOf(Platform),
                status);
}

Task<AuthorizationResult> AndroidNotificationCenter::RequestAuthorizationWithResult() {
  Phone::Current().RequestPermission();
  // The answer arrives only through the status, so that is watched until it leaves Pending. Read
  // sooner, Pending would count as not granted.
  co_await Until([] { return Phone::Current().PermissionStatus() != Phone::Permission::Pending; });
  co_return AuthorizationResult{IsPermisionGranted(), Platform::Android, Phone::Current().PermissionStatus()};
}
bool AndroidNotificationCenter::IsPermisionGranted() const {
  return Phone::Current().PermissionStatus() == Phone::Permission::Allowed;
}
bool AndroidNotificationCenter::IsAllowedAuthorizationRequest() const {
  // ShouldShowRationale is for a player who refused once: Android reports true while it would
  // still put the question again.
  return Phone::Current().PermissionStatus() == Phone::Permission::NotRequested ||
         Phone::Current().ShouldShowRationale();
}
void AndroidNotificationCenter::RedirectToApplicationSettings() { Phone::Current().OpenSettings(); }
void AndroidNotificationCenter::CancelNotifications() { Phone::Current().CancelAll(); }

void AndroidNotificationCenter::Initialize(const NotificationsContainer& container) {
  auto localized = [this](const std::string& key) { return _localizationProvider->GetLocalizedString(key); };
  // Channels name their group by id, so the groups are registered before them.
  for (const NotificationChannelGroupProfile& group : container.channelGroups) {
    Phone::Current().Register(
        sdk::NotificationGroup{group.id, localized(group.nameKey), localized(group.descriptionKey)});
  }
  for (const ChannelProfile& channel : container.channelProfiles) {
    // insert reports false for an id already in the set. Ids stay there, so a second Initialize
    // with the same channels throws, too.
    if (!_registeredChannels.insert(channel.id).second)
      throw NotificationServiceException("Channel with id " + channel.id + " is registered already");
    Phone::Current().Register(sdk::NotificationChannel{channel.id, localized(channel.nameKey),
                                                       localized(channel.descriptionKey), channel.group,
                                                       int(channel.importance)});
  }
}

void AndroidNotificationCenter::ScheduleNotification(const INotificationProfile& profile,
                                                     DateTime scheduledDate) {
  if (!_registeredChannels.contains(profile.AndroidChannelId()))
    throw NotificationServiceException("Channel with id " + profile.AndroidChannelId() +
                                       " is not registered");
  sdk::SystemNotification notification{.id = profile.Id()};
  // The words are fixed here; a language chosen later doesn't change what already waits.
  notification.title = _localizationProvider->GetLocalizedString(profile.TitleKey());  // see KeysProvider
  notification.text = _localizationProvider->GetLocalizedString(profile.TextKey());
  notification.smallIcon = profile.AndroidSmallIcon();
  notification.largeIcon = profile.AndroidLargeIcon();
  notification.intentData = profile.IntentData();
  notification.number = profile.Number();
  notification.style = int(profile.Style());
  notification.fireTime = scheduledDate;
  Phone::Current().Schedule(notification, profile.AndroidChannelId());
}

}  // namespace RiruzuraVozav::Notifications
