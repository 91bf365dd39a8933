// Shows who hasn't driven yet how to do it.
#pragma once

#include "engine/core/Subscriptions.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

/// Made for a race. The tutorial comes when nobody steers for a moment, and for the last time when the player
/// has held his finger down and slid it.
class IdleStateTutorialActivator final : public engine::Object {
 public:
  IdleStateTutorialActivator();
  /// Hides it.
  void Stop();

 private:
  void OnRaceStarted();
  void OnInputStateChanged(bool isHeld) { isInputActive = isHeld; }
  void OnInputMove(float aside);

  engine::Ref<BaseTimer> idleStateTimer;
  engine::Subscriptions listens_;
  float slid_ = 0;  // metres, to both sides
  bool isInputActive = false, isActive = false;
};

}  // namespace Ortavia::Velodash
