/*
 * Makes the currency offer for a chest known to reflection as a popup window.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/EventCurrencyOffer/MonthlyEventPopupEventCurrencyOfferLootbox.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupEventCurrencyOfferLootbox) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::MonthlyEvent
