/*
 * Runs the action registered for the notification that opened the app, at Initialize and whenever
 * the app gains focus. The id and fire time of the last one are kept in Preferences, and a
 * notification that matches both is skipped. Actions have to be registered before Initialize,
 * because a notification is marked as handled whether or not an action is found for it.
 */
#include "Sources/game/Services/NotificationIntentHandler.h"

#include "engine/sdk/Notifications.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;

namespace Ortavia::Velodash::Startup {

constexpr std::string_view LastHandledNotificationIdKey = "LastHandledNotificationId",
                           LastHandledNotificationTimeKey = "LastHandledNotificationTime";

NotificationIntentHandler::NotificationIntentHandler(
    engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider> lifecycleProvider)
    : _lifecycleProvider(std::move(lifecycleProvider)) {
  // Uses the member, because the parameter has already been moved from.
  listens_.To<&NotificationIntentHandler::OnFocus>(_lifecycleProvider->OnAppFocus(), this);
}
void NotificationIntentHandler::Dispose() {
  listens_.Clear();
  _actionsMap.clear();
}

bool NotificationIntentHandler::TryRegisterIntentHandler(const std::string& id,
                                                         const engine::Action<>& action) {
  return _actionsMap.emplace(id, action).second;
}
void NotificationIntentHandler::ClearLastHandledNotification() {
  // Deleting the id is enough: a notification is skipped only when both id and time match.
  Preferences::Delete(LastHandledNotificationIdKey);
  Preferences::Save();
}

void NotificationIntentHandler::TryProcessNotificationIntent() {
  engine::sdk::SystemNotification notification = engine::sdk::Notifications::Current().OpenedBy();
  std::string id = std::to_string(notification.id);
  const int64_t time = notification.fireTime.Ticks();  // next month's reminder has the same id
  if (notification.id == 0 || (id == Preferences::Text(LastHandledNotificationIdKey) &&
                               time == Preferences::Whole(LastHandledNotificationTimeKey))) {
    return;
  }
  Preferences::SetText(LastHandledNotificationIdKey, id);
  Preferences::SetWhole(LastHandledNotificationTimeKey, time);
  Preferences::Save();
  auto found = _actionsMap.find(notification.intentData);
  if (found == _actionsMap.end()) return;
  engine::Action<> action = found->second;  // it may unregister itself
  action();
}

}  // namespace Ortavia::Velodash::Startup
