/*
 * Makes the seasonal currency offer known to reflection as a kind of popup window.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/EventCurrencyOffer/DefaultMonthlyEventPopupEventCurrencyOffer.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(DefaultMonthlyEventPopupEventCurrencyOffer) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::MonthlyEvent
