/*
 * Keeps the address of the last MonthlyEventViews constructed for Current(), which needs one to
 * exist.
 */
#include "Sources/game/MonthlyEvent/MonthlyEventViews.h"

namespace Ortavia::Velodash::MonthlyEvent {

static constinit const MonthlyEventViews* views = nullptr;
MonthlyEventViews::MonthlyEventViews() { views = this; }
const MonthlyEventViews& MonthlyEventViews::Current() { return *views; }

}  // namespace Ortavia::Velodash::MonthlyEvent
