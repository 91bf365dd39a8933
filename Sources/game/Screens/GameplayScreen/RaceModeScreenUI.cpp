/*
 * Runs the overlay of a race, which shows either a lap counter or a smoothed progress bar,
 * depending on the number of laps. InitInternal builds the damper that moves the bar, so it has to
 * run before OnEnable, which resets the damper and starts listening to the race events. Those
 * events then feed the damper and the lap counter until OnDisable stops both.
 */
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUI.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "Sources/game/Boosters/UI/UIBoosterNameHint.h"
#include "Sources/game/Boosters/UI/UIBoostersWidgetsList.h"
#include "Sources/game/LiveOpsEvents/Core/LiveOpsEventsService.h"
#include "Sources/game/Screens/GameplayScreen/LapIndicatorUI.h"
#include "Sources/game/Screens/GameplayScreen/ModeScreenUI.h"
#include "Sources/game/Screens/GameplayScreen/RaceModeScreenUILiveOps.h"
#include "Sources/game/Services/Events/RaceEvents.h"
#include "Sources/game/UI/Utils/Progress.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"

namespace Ortavia::Velodash {

REFLECT(RaceModeScreenUI) {
  BASE(ModeScreenUI);
  FIELD(levelNumberIndicator);
  FIELD(levelProgressBarUI);
  FIELD(valueSmoothingTime);
  FIELD(nitroActivationButton);
  FIELD(lapNumberIndicator);
  FIELD(carsNumberLabel);
}

bool RaceModeScreenUI::HasLiveOps() {
  auto service = The::LiveOpsEventsService();
  return service && service->IsEnabled();
}
// The choice is made anew at each call: a missing service counts the same as a disabled one and
// gives the plain screen.
const engine::TypeInfo& RaceModeScreenUI::TypeNow() {
  return HasLiveOps() ? engine::TypeOf<RaceModeScreenUILiveOps>() : engine::TypeOf<RaceModeScreenUI>();
}

void RaceModeScreenUI::InitInternal() {
  ModeScreenUI::InitInternal();
  progressBarWidgetValueDamper =
      engine::New<UI::ProgressBarWidgetValueDamper>(levelProgressBarUI, valueSmoothingTime, 1);
}

void RaceModeScreenUI::OnEnable() {
  ModeScreenUI::OnEnable();
  nitroActivationButton->SetActive(true);
  // The window stays loaded when hidden, so the damper still holds the value of the last race. It
  // is reset before it joins the updates, or the bar would slide back from there.
  progressBarWidgetValueDamper->Reset(0);
  IRegisterableExtensions::AddToUpdate(progressBarWidgetValueDamper, EUpdateLayer::LateUpdate);
  levelProgressBarUI->SetNormalizedValue(0);
  RaceEvents& events = *The::RaceEvents();
  listens_.To<&RaceModeScreenUI::OnLevelProgressChanged>(events.LevelProgressChanged, this);
  listens_.To<&RaceModeScreenUI::OnLapCompletedByPlayer>(events.LapCompletedByPlayer, this);
}
void RaceModeScreenUI::OnDisable() {
  // Has to name the same layer as the adding in OnEnable.
  IRegisterableExtensions::RemoveFromUpdate(progressBarWidgetValueDamper, EUpdateLayer::LateUpdate);
  listens_.Clear();
  ModeScreenUI::OnDisable();
}

void RaceModeScreenUI::ApplyWindowParameters(const engine::Ref<UIWindowParameters>& parameters) {
  ModeScreenUI::ApplyWindowParameters(parameters);
  auto race = engine::As<Parameters>(parameters);
  if (!race) throw engine::ArgumentError("the race screen needs the parameters of a race");
  totalLapsNumber_ = race->totalLapsNumber;
  // One lap gives the bar, two or more give the counter, which starts at lap 1 without the
  // animated change.
  const bool hasLaps = totalLapsNumber_ >= 2;
  lapNumberIndicator->SetActive(hasLaps);
  levelProgressBarUI->sceneObject().SetActive(!hasLaps);
  if (hasLaps) lapNumberIndicator->SetValue(1, totalLapsNumber_, false);
  levelNumberIndicator->SetActive(race->showLevelNumberIndicator);
  if (carsNumberLabel) carsNumberLabel->SetValue("/" + std::to_string(race->totalCarsNumber));
}

void RaceModeScreenUI::OnLevelProgressChanged(float progress) {
  progressBarWidgetValueDamper->SetTargetValue(progress);
}
void RaceModeScreenUI::OnLapCompletedByPlayer(int lapsCompleted) {
  // The counter shows the lap being driven: of 3 laps, completing the first shows 2 of 3.
  // Completing the third changes nothing, else it would read 4 of 3.
  if (lapsCompleted < totalLapsNumber_)
    lapNumberIndicator->SetValue(lapsCompleted + 1, totalLapsNumber_, true);
}

}  // namespace Ortavia::Velodash
