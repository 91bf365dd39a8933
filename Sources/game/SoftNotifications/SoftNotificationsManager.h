// Asks whether the game may send notifications, and sends them.
#pragma once

#include "Sources/game/PlayerProfile/Records/SoftNotificationsData.h"
#include "Sources/game/Services/Service.h"
#include "engine/core/Callback.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Notifications {
class NotificationService;
}
namespace Ortavia {
class UnixTimeProvider;
}

namespace Ortavia::Velodash {

class LevelProgressTrigger;
class SoftNotificationsConfig;
class TriggerHandler;

enum class SoftNotificationRequestSource : int {
  popup = 0,    // after a good moment
  softAsk = 1,  // at the first start
  settings = 2,
};

/// The system asks only once or twice, so the game asks first, and leads to the system's question who agrees.
class SoftNotificationsManager final : public engine::Object {
 public:
  SoftNotificationsManager();
  engine::Task<> Initialize();

  bool IsNotificationsPermissionGranted() const;
  bool ShowButtonInSettings() const;
  void RequestFromSettings();

  /// For the view triggers, which say when. Ends when the popup is gone.
  engine::Task<bool> ShowAdditionalNotificationRequestUI(SoftNotificationTriggerType triggerType);
  /// Each race is a good moment from now on.
  void TestReduceLevelProgressTriggerLevelsCount();

 private:
  void AddTriggers();
  void ShowFirstNotificationRequestUI();
  void SetShownTimer();
  void OnStartScreenShowing();
  void OnAppPause(bool isPaused);
  void OnAllowRequestActionFromPopup() { Answer(true, SoftNotificationRequestSource::popup); }
  void OnSkipRequestActionFromPopup() { Answer(false, SoftNotificationRequestSource::popup); }
  void OnAllowRequestActionFromFirstLaunch() { Answer(true, SoftNotificationRequestSource::softAsk); }
  void OnSkipRequestActionFirstLaunch() { Answer(false, SoftNotificationRequestSource::softAsk); }
  void Answer(bool isAllowed, SoftNotificationRequestSource source);
  /// By the system, or in its settings when it doesn't ask any more.
  engine::Task<> RequestAuthorization(SoftNotificationRequestSource source);

  const engine::Ref<SoftNotificationsConfig> _config;
  const engine::Ref<UnixTimeProvider> _timeProvider;
  engine::Ref<RiruzuraVozav::Notifications::NotificationService> _service;
  engine::Ref<TriggerHandler> _triggerHandler;  // unset while nobody is to be asked
  engine::Ref<LevelProgressTrigger> _levelProgressTrigger;
  bool _needUpdateLastShownTime = false;
};

SERVICE(SoftNotificationsManager, SoftNotificationsManager);

}  // namespace Ortavia::Velodash
