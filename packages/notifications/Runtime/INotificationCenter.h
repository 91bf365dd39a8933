// What notifications need of the system and of the game.
#pragma once

#include "engine/core/Error.h"
#include "engine/sdk/Notifications.h"
#include "engine/tasks/Task.h"
#include "packages/notifications/Runtime/NotificationsContainer.h"

namespace RiruzuraVozav::Notifications {

struct NotificationServiceException : engine::Error {
  using Error::Error;
};

struct AuthorizationResult {
  bool IsGranted = false;
  Notifications::Platform Platform = Platform::None;
  std::optional<engine::sdk::Notifications::Permission> AndroidPermissionStatus;
  std::string ToText() const;
};

class INotificationCenter {
 public:
  virtual engine::Task<AuthorizationResult> RequestAuthorizationWithResult() = 0;
  virtual bool IsPermisionGranted() const = 0;
  /// False when the system wouldn't show its question again.
  virtual bool IsAllowedAuthorizationRequest() const = 0;
  virtual void RedirectToApplicationSettings() = 0;
  /// What waits, and what is shown.
  virtual void CancelNotifications() = 0;
  /// NotificationServiceException for one on a channel that isn't registered.
  virtual void ScheduleNotification(const INotificationProfile& profile, engine::DateTime scheduledDate) = 0;
  /// Registers the channels.
  virtual void Initialize(const NotificationsContainer& container) = 0;

 protected:
  ~INotificationCenter() = default;
};

class ILocalizationProvider {
 public:
  virtual std::string GetLocalizedString(const std::string& key) const = 0;

 protected:
  ~ILocalizationProvider() = default;
};

class ICondition {
 public:
  virtual std::optional<engine::DateTime> FireDateTime() = 0;  // local
  virtual bool IsConditionMet() = 0;

 protected:
  ~ICondition() = default;
};
class IConditionsProvider {
 public:
  virtual engine::Ref<ICondition> GetCondition(const std::string& name) const = 0;

 protected:
  ~IConditionsProvider() = default;
};

}  // namespace RiruzuraVozav::Notifications
