// The system's own notifications.
#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/DateTime.h"
#include "engine/reflection/Type.h"
#include "engine/sdk/Outside.h"

namespace engine::sdk {

struct SystemNotification {
  int id = 0;
  std::string title, text, smallIcon, largeIcon, intentData;
  int number = 0, style = 0;
  DateTime fireTime;  // local
  REFLECTED(SystemNotification);
};
struct NotificationGroup {
  std::string id, name, description;
};
struct NotificationChannel {
  std::string id, name, description, group;
  int importance = 3;
};

class Notifications : public Outside<Notifications> {
 public:
  static Ref<Notifications> MakeStandIn();

  enum class Permission { NotRequested, Allowed, Denied, DeniedForGood, Pending, Blocked };
  virtual Permission PermissionStatus() const = 0;
  virtual bool ShouldShowRationale() const = 0;
  /// Its answer shows in the status, which is Pending meanwhile.
  virtual void RequestPermission() = 0;
  virtual void OpenSettings() = 0;

  enum class Status { Unknown, Scheduled, Delivered };
  virtual Status StatusOf(int id) const = 0;
  /// Replaces one of the same id.
  virtual void Schedule(const SystemNotification& notification, const std::string& channel) = 0;
  virtual void CancelAll() = 0;
  virtual void Register(const NotificationGroup& group) = 0;
  virtual void Register(const NotificationChannel& channel) = 0;

  /// The notification by which the player came to the game last; its id is 0 when there was none.
  virtual SystemNotification OpenedBy() const = 0;
};

}  // namespace engine::sdk
