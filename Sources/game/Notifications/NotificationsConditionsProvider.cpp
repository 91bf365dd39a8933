/*
 * Turns the name of a condition into a new condition object: the monthly event's name gives its
 * own condition, and any other name gives a stand-by that is never met.
 */
#include "Sources/game/Notifications/NotificationsConditionsProvider.h"

#include "Sources/game/MonthlyEvent/MonthlyEventNotificationCondition.h"
#include "engine/host/Time.h"

using namespace engine;
using RiruzuraVozav::Notifications::ICondition;

namespace Ortavia::Velodash::Services::Notifications {

namespace {

// It has a date, the present moment in local time, but IsConditionMet stays false whatever the
// date.
class DebugNotificationCondition final : public Object, public ICondition {
 public:
  std::optional<DateTime> FireDateTime() override { return Time::UtcNow().ToLocal(); }
  bool IsConditionMet() override { return false; }
};

}  // namespace

Ref<ICondition> NotificationsConditionsProvider::GetCondition(const std::string& name) const {
  using MonthlyEvent::MonthlyEventNotificationCondition;
  if (name == MonthlyEventNotificationCondition::ConditionName)
    return New<MonthlyEventNotificationCondition>();
  return New<DebugNotificationCondition>();
}

}  // namespace Ortavia::Velodash::Services::Notifications
