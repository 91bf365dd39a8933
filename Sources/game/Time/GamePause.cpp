#include "Sources/game/Time/GamePause.h"

#include "Sources/Common/Update/UpdatesSystem.h"
#include "Sources/game/Services/EventManager.h"
#include "Sources/game/Time/TimeScaleUtility.h"

namespace Ortavia::Velodash {

void GamePause::Enable() {
  if (isEnabled_) return;
  UpdatesSystem::Instance()->Pause();
  savedTimeScale = TimeScaleUtility::TimeScale();
  TimeScaleUtility::SetTimeScale(0);
  isEnabled_ = true;
  The::EventManager()->GamePauseStateChanged.Invoke(true);
}

void GamePause::Disable() {
  if (!isEnabled_) return;
  TimeScaleUtility::SetTimeScale(savedTimeScale);
  UpdatesSystem::Instance()->Resume();
  isEnabled_ = false;
  The::EventManager()->GamePauseStateChanged.Invoke(false);
}

engine::Ref<GamePause> The::GamePause() { return Velodash::GamePause::Instance(); }

}  // namespace Ortavia::Velodash
