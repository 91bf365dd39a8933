// What players answer when they are asked whether the game may notify them.
#pragma once

#include "Sources/Analytics/Services/EventService.h"
#include "Sources/game/Services/Events/NotificationEvents.h"

namespace Ortavia::Analytics::Velodash {

class AnalyticsSoftNotificationsService final : public EventService {
 public:
  explicit AnalyticsSoftNotificationsService(engine::Ref<IAnalyticsService> analyticsService);

 private:
  using SoftNotificationRequestSource = Ortavia::Velodash::SoftNotificationRequestSource;
  void HandleSoftNotificationPopupAction(bool isAllowed, SoftNotificationRequestSource source);
  // Sends a screen, not a button; softAsk alone gets the short popup as its previous screen, any
  // other source the full one.
  void HandleNotificationSystemPromptShow(SoftNotificationRequestSource source);
  void HandleNotificationSystemPromptResult(bool isGranted, SoftNotificationRequestSource);
  // Reports that the switch was touched, not which way: the new value is dropped.
  void HandleSettingsNotificationsToggled(bool) { SendButton("SettingsAllowNotifications"); }
  // Every answer passes through here, so all of them carry the same two fields.
  void SendButton(const std::string& button) const;
};

}  // namespace Ortavia::Analytics::Velodash
