/*
 * Registers the popup with reflection as a kind of UIPopupWindowBase.
 */
#include "Sources/game/MonthlyEvent/Implementation/DefaultMonthlyEvent/UI/SeasonInfoPopupUI.h"

namespace Ortavia::Velodash::MonthlyEvent {

REFLECT(SeasonInfoPopupUI) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::MonthlyEvent
