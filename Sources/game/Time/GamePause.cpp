/*
 * Pausing stops the updates and then the clock; resuming undoes both in reverse order. Listeners
 * are told last, when `IsEnabled()` already gives the new answer, and a repeated call returns
 * before it changes anything.
 */
#include "Sources/game/Time/GamePause.h"

#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Services/Events/ApplicationEvents.h"
#include "Sources/game/Time/TimeScaleUtility.h"

namespace Ortavia::Velodash {

void GamePause::Enable() {
  if (isEnabled_) return;
  UpdatesSystem::Instance()->Pause();
  // Read before the 0 goes in: a race at 0.5 goes on at 0.5.
  savedTimeScale = TimeScaleUtility::TimeScale();
  TimeScaleUtility::SetTimeScale(0);
  isEnabled_ = true;
  The::ApplicationEvents()->GamePauseStateChanged.Invoke(true);
}

void GamePause::Disable() {
  if (!isEnabled_) return;
  TimeScaleUtility::SetTimeScale(savedTimeScale);
  UpdatesSystem::Instance()->Resume();
  isEnabled_ = false;
  The::ApplicationEvents()->GamePauseStateChanged.Invoke(false);
}

engine::Ref<GamePause> The::GamePause() { return Velodash::GamePause::Instance(); }

}  // namespace Ortavia::Velodash
