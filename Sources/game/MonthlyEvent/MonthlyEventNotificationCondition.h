// Reminds the player of the season's last day.
#pragma once

#include "engine/core/NotBuilt.h"
#include "packages/notifications/Runtime/INotificationCenter.h"

namespace Ortavia::Velodash::MonthlyEvent {

class MonthlyEventNotificationCondition final : public engine::Object,
                                                public RiruzuraVozav::Notifications::ICondition {
 public:
  static constexpr const char* ConditionName = "Monthly Event 24 hours left";
  std::optional<engine::DateTime> FireDateTime() override { return NOT_BUILT, std::nullopt; }
  bool IsConditionMet() override { return FireDateTime().has_value(); }
};

}  // namespace Ortavia::Velodash::MonthlyEvent
