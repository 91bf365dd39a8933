// The service of notifications, with what the game brings to it.
#pragma once

#include "engine/core/Object.h"
#include "engine/tasks/Task.h"

namespace RiruzuraVozav::Notifications {
class NotificationService;
}

namespace Ortavia::Velodash::Services::Notifications {

class NotificationsManager final : public engine::Object {
 public:
  NotificationsManager();
  const engine::Ref<RiruzuraVozav::Notifications::NotificationService>& Service() const { return _service; }
  /// `asks`: unless they are allowed already, the system asks the player now.
  engine::Task<> Initialize(bool asks);

 private:
  const engine::Ref<RiruzuraVozav::Notifications::NotificationService> _service;
};

}  // namespace Ortavia::Velodash::Services::Notifications
