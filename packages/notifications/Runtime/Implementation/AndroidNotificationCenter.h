// The notifications of an Android phone.
#pragma once

#include <set>

#include "packages/notifications/Runtime/INotificationCenter.h"

namespace RiruzuraVozav::Notifications {

class AndroidNotificationCenter final : public engine::Object, public INotificationCenter {
 public:
  explicit AndroidNotificationCenter(engine::Ref<ILocalizationProvider> localizationProvider)
      : _localizationProvider(std::move(localizationProvider)) {}

  engine::Task<AuthorizationResult> RequestAuthorizationWithResult() override;
  bool IsPermisionGranted() const override;
  bool IsAllowedAuthorizationRequest() const override;
  void RedirectToApplicationSettings() override;
  void CancelNotifications() override;
  void ScheduleNotification(const INotificationProfile& profile, engine::DateTime scheduledDate) override;
  void Initialize(const NotificationsContainer& container) override;

 private:
  // Initialize reads channel names through it and ScheduleNotification the texts, so it has to be
  // given; it can't be exchanged later.
  const engine::Ref<ILocalizationProvider> _localizationProvider;
  // Ids that Initialize has registered. ScheduleNotification checks against this set and not the
  // system; nothing removes an id, so CancelNotifications leaves the channels usable.
  std::set<std::string> _registeredChannels;
};

}  // namespace RiruzuraVozav::Notifications
