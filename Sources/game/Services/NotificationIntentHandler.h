// Leads a player who comes by a notification to what it was about.
#pragma once

#include "Sources/game/Services/Service.h"
#include "engine/core/Map.h"
#include "engine/core/Subscriptions.h"
#include "packages/base/Runtime/Lifecycle/IUpdateSender.h"

namespace Ortavia::Velodash::Startup {

/// Each notification once, also after a new start.
class NotificationIntentHandler final : public engine::Object {
 public:
  explicit NotificationIntentHandler(
      engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider> lifecycleProvider);

  void Initialize() { TryProcessNotificationIntent(); }
  /// `id`: the intent that the notification was scheduled with. The first action for it stays.
  bool TryRegisterIntentHandler(const std::string& id, const engine::Action<>& action);
  void UnregisterIntentHandler(const std::string& id) { _actionsMap.erase(id); }
  void ClearLastHandledNotification();
  void Dispose();

 private:
  void OnFocus(bool isFocused) {
    if (isFocused) TryProcessNotificationIntent();
  }
  void TryProcessNotificationIntent();

  engine::Map<std::string, engine::Action<>> _actionsMap;
  const engine::Ref<RiruzuraVozav::Base::IAppLifecycleProvider> _lifecycleProvider;
  engine::Subscriptions listens_;
};

}  // namespace Ortavia::Velodash::Startup

namespace Ortavia::Velodash {
SERVICE(Startup::NotificationIntentHandler, NotificationIntentHandler);
}  // namespace Ortavia::Velodash
