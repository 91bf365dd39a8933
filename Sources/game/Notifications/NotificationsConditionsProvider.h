// When something has happened in the game that is worth a notification.
#pragma once

#include "packages/notifications/Runtime/INotificationCenter.h"

namespace Ortavia::Velodash::Services::Notifications {

/// A condition that the game doesn't know is never met.
class NotificationsConditionsProvider final : public engine::Object,
                                              public RiruzuraVozav::Notifications::IConditionsProvider {
 public:
  engine::Ref<RiruzuraVozav::Notifications::ICondition> GetCondition(const std::string& name) const override;
};

}  // namespace Ortavia::Velodash::Services::Notifications
