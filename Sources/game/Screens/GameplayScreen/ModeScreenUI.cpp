/*
 * Shows the speed of the player's car as a number and a fill for as long as the screen is enabled,
 * fed by PlayerCarSpeedChanged.
 */
#include "Sources/game/Screens/GameplayScreen/ModeScreenUI.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Boosters/UI/UIBoosterNameHint.h"
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/Screens/GameplayScreen/LapIndicatorUI.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(ModeScreenUI) {
  BASE(UIScreenWithoutWayBack);
  FIELD(carSpeedLabel);
  FIELD(carSpeedFillImg);
}

void ModeScreenUI::OnEnable() {
  UIScreen::OnEnable();
  // Clears what an earlier race left on display, before the first event arrives.
  OnPlayerCarSpeedChanged(0, 0);
  listens_.To<&ModeScreenUI::OnPlayerCarSpeedChanged>(The::RaceEvents()->PlayerCarSpeedChanged, this);
}
void ModeScreenUI::OnDisable() {
  listens_.Clear();
  UIScreen::OnDisable();
}
void ModeScreenUI::OnPlayerCarSpeedChanged(float speed, float normalizedSpeed) {
  // 87.2 and 87.9 both give 87, so the text isn't rebuilt between them. The initial minimum of int
  // makes the first call write the label.
  if (int whole = engine::FloorToInt(speed); std::exchange(_lastCarSpeed, whole) != whole) {
    carSpeedLabel->SetValue(std::to_string(whole));
  }
  // Set on each call, so the fill moves smoothly even while the number stands still.
  carSpeedFillImg->fillAmount = normalizedSpeed;
}

}  // namespace Ortavia::Velodash
