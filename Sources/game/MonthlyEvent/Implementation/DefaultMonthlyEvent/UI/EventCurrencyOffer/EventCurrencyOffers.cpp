/*
 * Makes the three offers for missing money or seasonal currency known to reflection, each derived
 * from the common popup base.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/EventCurrencyOffer/EventCurrencyOffers.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(MonthlyEventPopupMoneyOffer) { BASE(UIPopupWindowBase); }
REFLECT(DefaultMonthlyEventPopupEventCurrencyOffer) { BASE(UIPopupWindowBase); }
REFLECT(MonthlyEventPopupEventCurrencyOfferLootbox) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::MonthlyEvent
