// How many animations run that somebody waits for.
#pragma once

#include "Sources/Common/Singleton/Singleton.h"
#include "engine/core/Callback.h"

namespace Ortavia::Animations {

class AnimationsTracker : public ::Singleton<AnimationsTracker> {
 public:
  void OnAnimationStarted() { ++activeAnimationsCount; }
  void OnAnimationCompleted();
  /// At once when none runs.
  void CallActionWhenAllAnimationsCompleted(const engine::Action<>& action);
  bool IsAnyAnimationPlaying() const { return activeAnimationsCount > 0; }
  int ActiveAnimationsCount() const { return activeAnimationsCount; }
  /// Forgets them, and who waits.
  void Reset();

 private:
  int activeAnimationsCount = 0;
  engine::Action<> onAllAnimationsCompleted;
};

}  // namespace Ortavia::Animations
