// Reminds the player of the game while it is away.
#pragma once

#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Initialization/Initializer.h"
#include "packages/base/Runtime/Lifecycle/AppLifecycleComponent.h"
#include "packages/notifications/Runtime/INotificationCenter.h"

namespace RiruzuraVozav::Notifications {

/// Nothing is scheduled while the player is in the game: the notifications are handed over when he leaves,
/// and cancelled when he is back.
class NotificationService final : public engine::Object, public Base::IInitializable {
 public:
  /// Without a conditions provider only "Always True" is known. Without a lifecycle provider or a center it
  /// makes its own.
  NotificationService(engine::Ref<NotificationsContainer> container,
                      const engine::Ref<ILocalizationProvider>& localizationProvider,
                      engine::Ref<IConditionsProvider> conditionsProvider,
                      const engine::Ref<Base::IAppLifecycleProvider>& appLifecycleProvider,
                      engine::Ref<INotificationCenter> notificationCenter);
  engine::Task<> Initialize(engine::Ref<Base::IProgressReceiver> progress) override;
  void Dispose();

  engine::Task<AuthorizationResult> RequestAuthorizationWithResult() {
    return _notificationCenter->RequestAuthorizationWithResult();
  }
  bool IsPermisionGranted() const { return _notificationCenter->IsPermisionGranted(); }
  bool IsAllowedAuthorizationRequest() const { return _notificationCenter->IsAllowedAuthorizationRequest(); }
  void RedirectToApplicationSettings() { _notificationCenter->RedirectToApplicationSettings(); }
  /// Now, unless it is done already.
  void ForceScheduleNotifications() { ScheduleNotifications(); }

 private:
  class Notification;
  using Notifications = std::vector<engine::Ref<Notification>>;

  void OnPause(bool isPaused);
  void OnQuit();
  void CancelNotifications();
  void ScheduleNotifications();
  void AddOnce(Notifications& notifications) const;
  void AddRepeating(Notifications& notifications) const;
  engine::Ref<ICondition> ResolveCondition(const NotificationProfile& profile) const;

  engine::Map<std::string, engine::Ref<ICondition>> _conditions;  // those of the package
  const engine::Ref<NotificationsContainer> _container;
  const engine::Ref<IConditionsProvider> _conditionsProvider;
  const engine::Ref<INotificationCenter> _notificationCenter;
  const engine::Ref<IScheduler> _scheduler;
  engine::Ref<Base::AppLifecycleComponent> ownLifecycle_;
  engine::Subscriptions listens_;
  bool _isScheduled = false;
};

}  // namespace RiruzuraVozav::Notifications
