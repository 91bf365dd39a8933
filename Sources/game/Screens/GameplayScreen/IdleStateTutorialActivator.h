// Shows how to drive: to who hasn't done it yet, and to who stands still.
#pragma once

#include "engine/core/Subscriptions.h"

namespace Ortavia {
class BaseTimer;
}

namespace Ortavia::Velodash {

/// Made for a drive. At first the tutorial comes soon, and stays until the player has held his finger down
/// and slid it. Later it comes when he has let go for a while, and ends when he holds again.
class IdleStateTutorialActivator final : public engine::Object {
 public:
  IdleStateTutorialActivator();
  /// When the drive has ended.
  void Stop();

 private:
  void OnRaceStarted();
  void OnInputStateChanged(bool isHeld);
  void OnInputMove(float aside);
  void ShowIn(float seconds);
  void Show();
  void Hide();

  engine::Ref<BaseTimer> idleStateTimer;
  engine::Subscriptions listens_;
  float slid_ = 0;  // metres, to both sides
  bool isInputActive = false, isActive = false, canDrive_ = false;
};

}  // namespace Ortavia::Velodash
