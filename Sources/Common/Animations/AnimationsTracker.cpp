/*
 * Counts running animations and calls those who wait once the count falls to 0.
 */
#include "Sources/Common/Animations/AnimationsTracker.h"

namespace Ortavia::Animations {

void AnimationsTracker::OnAnimationCompleted() {
  // A completion without a start, as may come after Reset, is ignored, so the count stays at 0 or
  // above. From 2 it takes two completions to go on.
  if (activeAnimationsCount < 1 || --activeAnimationsCount > 0) return;
  // The list is emptied before the call, so actions added meanwhile go into a fresh one.
  std::exchange(onAllAnimationsCompleted, {})();
}

void AnimationsTracker::CallActionWhenAllAnimationsCompleted(const engine::Action<>& action) {
  if (activeAnimationsCount < 1) {
    action();
  } else {
    onAllAnimationsCompleted += action;
  }
}

void AnimationsTracker::Reset() {
  activeAnimationsCount = 0;
  onAllAnimationsCompleted = {};
}

void RegisterableToAnimationsTrackerExtensions::RegisterAnimationToAnimationsTracker(
    IRegisterableToAnimationsTracker& registerableObject) {
  if (registerableObject.IsRegisteredToAnimationsTracker()) return;
  registerableObject.SetIsRegisteredToAnimationsTracker(true);
  AnimationsTracker::Instance()->OnAnimationStarted();
}
void RegisterableToAnimationsTrackerExtensions::UngregiserAnimationFromTracker(
    IRegisterableToAnimationsTracker& registerableObject) {
  if (!registerableObject.IsRegisteredToAnimationsTracker()) return;
  // Cleared before the tracker is told, so an action that runs now can register the object again.
  registerableObject.SetIsRegisteredToAnimationsTracker(false);
  AnimationsTracker::Instance()->OnAnimationCompleted();
}

}  // namespace Ortavia::Animations
