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

/// For other things that somebody waits for like for an animation. Each counts once.
class IRegisterableToAnimationsTracker {
 public:
  virtual bool IsRegisteredToAnimationsTracker() const = 0;
  virtual void SetIsRegisteredToAnimationsTracker(bool registered) = 0;

 protected:
  ~IRegisterableToAnimationsTracker() = default;
};

struct RegisterableToAnimationsTrackerExtensions {
  static void RegisterAnimationToAnimationsTracker(IRegisterableToAnimationsTracker& registerableObject);
  static void UngregiserAnimationFromTracker(IRegisterableToAnimationsTracker& registerableObject);
};

}  // namespace Ortavia::Animations
