/*
 * Gives the car bonus tutorial popup UIPopupWindowBase as its reflected base.
 */
#include "Sources/game/LiveOpsEvents/CarBonus/UI/UILiveOpsPopupCarBonusTutorial.h"

namespace Ortavia::Velodash::LiveOpsEvents {

REFLECT(UILiveOpsPopupCarBonusTutorial) { BASE(UIPopupWindowBase); }

}  // namespace Ortavia::Velodash::LiveOpsEvents
