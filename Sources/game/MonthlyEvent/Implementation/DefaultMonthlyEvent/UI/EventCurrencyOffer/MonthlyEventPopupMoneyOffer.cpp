/*
 * Makes the offer for missing money known to reflection as a popup window.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupMoneyOffer.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupMoneyOffer) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::MonthlyEvent
