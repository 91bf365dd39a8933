/*
 * Writes the time left on a label when enabled, then in late update whenever the number of seconds
 * has changed.
 */
#include "Sources/game/UI/Utils/ResetTimerUIBase.h"

#include "Sources/Common/Update/UpdateLayersManager.h"
#include "engine/core/Format.h"

namespace Ortavia::Velodash {

void ResetTimerUIBase::Enable() {
  Show(TimeLeftToAvailableLevelsReset());
  AddToUpdate(EUpdateLayer::LateUpdate, this);
}
void ResetTimerUIBase::Disable() { RemoveFromUpdate(EUpdateLayer::LateUpdate, this); }

void ResetTimerUIBase::UpdateObject(float) {
  const int64_t left = TimeLeftToAvailableLevelsReset();
  if (left != currentlyDisplayedTime) Show(left);
}
void ResetTimerUIBase::Show(int64_t seconds) {
  // Kept before it is raised to 0, because UpdateObject compares it with the raw number.
  currentlyDisplayedTime = seconds;
  seconds = std::max<int64_t>(seconds, 0);  // it is about to begin
  // Hours don't wrap into days: 93784 seconds read 26:03:04.
  resetTimerTextField->SetValue(
      engine::Format("{0}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

}  // namespace Ortavia::Velodash
