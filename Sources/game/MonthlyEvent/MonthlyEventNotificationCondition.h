// Reminds the player of the season's last day.
#pragma once

#include "packages/notifications/Runtime/INotificationCenter.h"

namespace Ortavia::Velodash::MonthlyEvent {

/// Its answer is the same for its whole life.
class MonthlyEventNotificationCondition final : public engine::Object,
                                                public RiruzuraVozav::Notifications::ICondition {
 public:
  static constexpr const char* ConditionName = "Monthly Event 24 hours left";
  std::optional<engine::DateTime> FireDateTime() override;
  bool IsConditionMet() override { return FireDateTime().has_value(); }

 private:
  std::optional<engine::DateTime> _cachedFireTime;
  bool _isCalculated = false;
};

}  // namespace Ortavia::Velodash::MonthlyEvent
