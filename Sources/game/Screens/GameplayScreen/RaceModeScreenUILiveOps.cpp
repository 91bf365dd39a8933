/*
 * Adds the booster widgets and their name hint to the race screen, switching both on after the
 * base screen is enabled and off before it is disabled.
 */
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUILiveOps.h"

#include "Sources/game/Boosters/UI/UIBoosterNameHint.h"
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"

namespace Ortavia::Velodash {

REFLECT(RaceModeScreenUILiveOps) {
  BASE(RaceModeScreenUI);
  FIELD(_uiWidgetsList);
  FIELD(_uiBoosterNameHint);
}

void RaceModeScreenUILiveOps::OnEnable() {
  RaceModeScreenUI::OnEnable();
  // Asked again at each enabling, so the boosters stay hidden if the service is off by then.
  SetBoostersShown(HasLiveOps());
}
void RaceModeScreenUILiveOps::OnDisable() {
  SetBoostersShown(false);
  RaceModeScreenUI::OnDisable();
}
void RaceModeScreenUILiveOps::SetBoostersShown(bool shown) {
  _uiWidgetsList->SetEnabled(shown);
  _uiBoosterNameHint->SetEnabled(shown);
}

}  // namespace Ortavia::Velodash
