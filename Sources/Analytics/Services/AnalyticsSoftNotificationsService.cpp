/*
 * Reports how the player is asked about notifications and what he answers. The constructor
 * subscribes to four notification events. Answers and the switch in the settings go through
 * SendButton as ButtonPressed events, while the system prompt coming up is sent as a ScreenShow.
 * Nothing is stored, so no handler depends on an earlier one.
 */
#include "Sources/Analytics/Services/AnalyticsSoftNotificationsService.h"

#include "Sources/game/SoftNotifications/SoftNotificationsManager.h"

using namespace Ortavia::Velodash;

namespace Ortavia::Analytics::Velodash {

AnalyticsSoftNotificationsService::AnalyticsSoftNotificationsService(
    engine::Ref<IAnalyticsService> analyticsService)
    : EventService(std::move(analyticsService)) {
  using Self = AnalyticsSoftNotificationsService;
  NotificationEvents& events = *The::NotificationEvents();
  listens_.To<&Self::HandleSoftNotificationPopupAction>(events.SoftNotificationPopupAction, this);
  listens_.To<&Self::HandleNotificationSystemPromptShow>(events.NotificationSystemPromtShow, this);
  listens_.To<&Self::HandleNotificationSystemPromptResult>(events.NotificationSystemPromptResult, this);
  listens_.To<&Self::HandleSettingsNotificationsToggled>(events.SettingsNotificationsToggled, this);
}

void AnalyticsSoftNotificationsService::SendButton(const std::string& button) const {
  Send(EventsIds::ButtonPressed, {{"button", button}, {"repear_counter", ""}});
}

void AnalyticsSoftNotificationsService::HandleSoftNotificationPopupAction(
    bool isAllowed, SoftNotificationRequestSource source) {
  // Becomes the end of the button's name: putting off the short popup gives
  // "NotificationCustomShortLater".
  const std::string answer = isAllowed ? "Allow" : "Later";
  switch (source) {
    case SoftNotificationRequestSource::popup:
      return SendButton("NotificationCustom" + answer);
    case SoftNotificationRequestSource::softAsk:
      return SendButton("NotificationCustomShort" + answer);
    case SoftNotificationRequestSource::settings:
      return SendButton("");
  }
}
void AnalyticsSoftNotificationsService::HandleNotificationSystemPromptShow(
    SoftNotificationRequestSource source) {
  // These two names match the screen types that AnalyticScreenService sends for the soft popups.
  // Change them in both places, or the prompt no longer points back to its popup.
  const bool isShort = source == SoftNotificationRequestSource::softAsk;
  Send(EventsIds::ScreenShow,
       {{"screen_type", "NotificationSystem"},
        {"previous_screen_type", isShort ? "NotificationCustomShort" : "NotificationCustom"},
        {"open_type", "manual"},
        {"tab", ""}});
}
void AnalyticsSoftNotificationsService::HandleNotificationSystemPromptResult(bool isGranted,
                                                                             SoftNotificationRequestSource) {
  // The source is not used, so the two names are the same whichever popup led to the prompt.
  SendButton(isGranted ? "NotificationSystemAllow" : "NotificationSystemDecline");
}

}  // namespace Ortavia::Analytics::Velodash
